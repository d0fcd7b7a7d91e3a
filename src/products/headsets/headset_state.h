#pragma once

#include "products/base/wireless_rows.h"
#include "products/headsets/headset_on_cable.h"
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
    void add_recorder();
    bool is_on_cable() const { return is_headset_on_cable(type()); } // and takes only a few settings
    QVector<plain_row> at_once(QVector<plain_row> rows) const;

    bool m_has_audio_software = false;
    quint32 m_live_command = 0; // with which the headset takes sound at once; 0: it waits for an apply
};
