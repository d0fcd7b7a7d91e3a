#pragma once

#include <QtGlobal>

namespace block_mouse_reports
{
enum report_id : quint8 {
    request_report = 4,
    profile_report = 5,
    settings_report = 6,
    buttons_report = 7,
    side_buttons_report = 10,
    macro_report = 8,
    version_report = 9,
    calibration_report = 15,
    partner_report = 16,
    debounce_report = 17,
};
constexpr quint8 macro_part = 0x10; // for the first part, twice that for the second
constexpr int macro_part_size = 1026;
constexpr int macro_size = 1043;
} // namespace block_mouse_reports
