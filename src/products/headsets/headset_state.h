#pragma once

#include "products/base/product_state.h"
#include "products/headsets/headset_texts.h"
#include "products/headsets/record_number.h"

// The words in which a headset describes its pages. Each row also names its value, whose factory setting is
// what the record holds at that moment.
class headset_state : public product_state
{
protected:
    using product_state::product_state;
    using options = QVector<plain_row::option>;

    static product_value value_of(QVector<QByteArray> &records, record_number number); // in each profile
    static product_value value_of(QByteArray &record, record_number number); // for all

    plain_row toggle(const QByteArray &name, product_value value, int text = headset_text::on);
    plain_row slider(const QByteArray &name, product_value value, int text, int lowest, int highest,
        const QString &unit = {});
    plain_row choice(const QByteArray &name, product_value value, int text, const options &offered);
    plain_row battery(std::function<int()> percent);
    QVector<plain_row> bands(const QByteArray &name, QVector<QByteArray> &records, record_number first,
        int highest, std::function<void(int profile)> on_edit = {});

    void add_box(int page, int title, const QVector<plain_row> &rows);
    void add_sound_box(int page, int title, const QVector<plain_row> &rows); // needs the audio software

    bool m_has_audio_software = false;

private:
    plain_row named(plain_row row, product_value value);
};
