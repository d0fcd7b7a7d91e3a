#pragma once

#include "persistence/fields.h"

class product_state;

// What the Vask Air has beside the blocks of a wired mouse.
struct battery_records {
    enum { popup_at, icon_at }; // in the wishes
    static constexpr int level_at = 7; // in the status

    void add_fields(field_list &fields);
    void add_box(product_state &page);
    void take_news(quint32 command, const QByteArray &data);

    int level() const { return std::min<int>(quint8(status[level_at]), 100); }

    QByteArray wishes = QByteArray(2, 0);
    QByteArray status = QByteArray("\x09\x09").leftJustified(9, 0); // feature report 9
    bool is_on_bluetooth = false;
};

int vask_air_minutes_left(int percent);
