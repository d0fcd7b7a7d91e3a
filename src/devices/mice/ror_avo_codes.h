#pragma once

#include "persistence/macro_layouts.h"

// Settings, buttons and macros as the Vask Ror Avo keeps them.
namespace ror_avo
{
// The settings are a record of the suite, laid out by ror_avo_setting. What is decoded is a whole answer.
QByteArray encode_sensor(const QByteArray &settings);
void decode_sensor(const QByteArray &told, QByteArray &settings);
QByteArray encode_light(const QByteArray &settings);
bool decode_light(const QByteArray &told, QByteArray &settings); // true when the mouse has other colours
QByteArray stage_values(const QByteArray &settings); // to the mouse a stage with a value is switched on
char from_percent(int percent); // the level of a light, which the suite counts to 255

struct button {
    quint8 code = 0;
    quint8 play = 0; // of a macro: how often, or FD while it is held, FE until it is stopped
    QByteArray parameters = QByteArray(3, 0);
};

// The mouse has room for the macros of one profile: 1 to 12, and 0 for the wheel, which has none.
constexpr int macro_slot(int button)
{
    return button % 8 < 6 ? button % 8 + button / 8 * 6 + 1 : 0;
}

// The entry is the four bytes of the suite's record.
button encode_button(const char *entry, int number, const macro_data_t &macro);
void decode_button(const button &held, int number, char *entry);

QByteArray macro_head(int slot, const macro_data_t &macro); // with its names
QByteArray macro_events(const macro_data_t &macro);
void decode_macro(const QByteArray &head_and_events, quint8 play, macro_data_t &macro);
bool is_same_macro(const macro_data_t &one, const macro_data_t &other); // as far as the mouse can tell
} // namespace ror_avo
