#pragma once

#include "products/base/wireless_rows.h"
#include "products/headsets/headset_texts.h"
#include "products/headsets/record_number.h"

// The words in which a headset describes its pages.
class headset_state : public product_state
{
protected:
    using product_state::product_state;
    using options = plain_options;

    static product_value value_of(QVector<QByteArray> &records, record_number number); // in each profile
    static product_value value_of(QByteArray &record, record_number number); // for all

    QVector<plain_row> bands(const QByteArray &name, QVector<QByteArray> &records, record_number first,
        int highest, std::function<void(int profile)> on_edit = {});

    void add_box(int page, int title, const QVector<plain_row> &rows);
    void add_sound_box(int page, int title, const QVector<plain_row> &rows); // needs the audio software

    bool m_has_audio_software = false;
};
