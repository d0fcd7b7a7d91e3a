#include "devices/base/product_rows.h"
#include "foundation/log.h"
#include "hid/hid_requests.h"

using namespace product;
using namespace version_queries;

namespace
{
constexpr auto served = updating_mode::served;
constexpr auto if_alien = updating_mode::served_if_alien;

answer_t read_keyboard(device_link &device, const version_query &query)
{
    answer_t answer = read_feature(device, query);
    if (!answer)
        return {};
    write_log("keyboard_get_firmware_version " + answer->toHex(' ') + ' ');
    const bool is_whole = answer->startsWith(query.head())
        && (byte_at(*answer, 7) == 0 || byte_at(*answer, 7) == (byte_sum(answer->constData(), 7) & 0xFF));
    if (!is_whole)
        answer->replace(2, 2, QByteArray(2, 0));
    return answer;
}

// The first answer tells the layout; it goes where the second one has room.
answer_t layout_and_version(device_link &device, const version_query &query)
{
    QByteArray layout = query.head().left(9);
    QByteArray version = query.head().mid(9);
    if (!device.send_feature(layout) || !device.get_feature(layout) || !device.send_feature(version)
        || !device.get_feature(version))
        return {};
    return version + layout;
}

answer_t command_then_read(device_link &device, const version_query &query)
{
    QByteArray report = query.report();
    device.pause(1);
    return device.send_feature(report) && device.pause(50) && device.get_feature(report) ? answer_t(report)
                                                                                         : std::nullopt;
}

answer_t notified(device_link &device, const version_query &query)
{
    const QByteArray report = query.report();
    device.pause(1);
    while (!device.read(device.input(), 0).isEmpty()) { } // stale answers
    const auto is_answer = [&](const QByteArray &read) {
        return read.mid(1, 3) == QByteArray("\x09\x52\x81", 3);
    };
    return device.exchange(
        device.input(), [&] { return device.send_feature(report); }, is_answer, 100);
}
} // namespace

std::vector<product_traits> keyboard_rows()
{
    constexpr version_query report_15 = {read_keyboard, "0F 08", 8, plain<2>, plain<3>, 6};
    constexpr version_query report_9 = {read_feature, "09 09", 9, plain<2>, plain<3>, 6};
    const QByteArray older_reset = padded_report("11 03 04", 8), newer_reset = padded_report("09 09 01", 9);
    return {
        // The older tables
        {.types = {fenk_mk_fx},
            .version = {read_feature, "0F 08", 8, plain<2>, plain<3>, 6, true},
            .reset_report = older_reset},
        {.types = {lidu_membrane}, .version = report_15, .reset_report = older_reset, .live_delay = 3000},
        {.types = {marqen, tavo_plus, tavo_plus_force, kaldor},
            .version = report_15,
            .reset_report = older_reset},
        {.types = {kaldor_100_orva},
            .version = report_15,
            .reset_report = older_reset,
            .has_japanese_keys = true},
        {.types = {vambo}, .version = report_15, .reset_report = older_reset, .delay = 3000},
        {.types = {vambo_orva}, .version = report_15, .reset_report = older_reset, .delay = 6000},
        {.types = {kaldor_tkl},
            .version = report_15,
            .reset_report = older_reset.left(3),
            .has_japanese_keys = true},

        // Unnumbered commands
        {.types = {pelto},
            .version = {layout_and_version, "00 85 00 00 00 00 00 00 0E  00 80 00 00 00 00 00 00 0B", 18,
                two_bytes<2>, nullptr, 11},
            .has_input = false,
            .firmware = firmware_rule::any,
            .updating = served},
        {.types = {pelto_fx},
            .version = {layout_and_version, "00 97 00 00 00 00 00 00 68  00 80 00 00 00 00 00 00 7F", 18,
                two_bytes<2>, nullptr, 11},
            .has_input = false,
            .firmware = firmware_rule::any,
            .updating = served},

        // The newer tables
        {.types = {kaldor_tkl_pro, teskor, kaldor2_max},
            .version = report_9,
            .reset_report = newer_reset,
            .updating = if_alien,
            .has_japanese_keys = true},
        {.types = {kaldor2_mini}, .version = report_9, .reset_report = newer_reset, .updating = if_alien},

        // Wireless; their boot loaders have the maker's vendor id
        {.types = {kaldor2_mini_air},
            .version = {notified, "07 03 52 81", 64, hex_word<4>},
            .partner_delay = 1000,
            .updating = served},
        {.types = {kaldor2_mini_air_dongle},
            .version = {command_then_read, "07 04 38 01 40", 64, hex_word<3>},
            .shares_settings = true,
            .partner_delay = 1000,
            .updating = served},
    };
}
