#include "devices/base/product_rows.h"
#include "foundation/bytes.h"
#include "foundation/chip_headsets.h"
#include "foundation/product_registry.h"
#include "hid/hid_requests.h"

#include <QDebug>

using namespace product;
using namespace version_queries;

namespace
{
constexpr auto served = updating_mode::served;

template <int At> int digits(const QByteArray &a) // as numbers or as characters
{
    int number = 0;
    for (int i = At; i < At + 3; ++i)
        number = number * 10 + byte_at(a, i) % 16;
    return number;
}

answer_t output_with_header(device_link &device, const version_query &query)
{
    const QByteArray report = query.report();
    const QByteArray header{QByteArray(1, report[1]) + char(report[2] | 0x80) + report[3]};
    return device.exchange(
        device.control(), [&] { return device.write(report); },
        [&](const QByteArray &answer) { return answer.startsWith(header); }, 300);
}

answer_t control_channel(device_link &device, const version_query &query)
{
    const QByteArray report = query.report();
    QByteArray answer = query.head().left(1).leftJustified(query.size, 0);
    const auto *bytes = unsigned_data(report);
    if (!device.control() || hid_set_output_report(device.control(), bytes, report.size()) < 0)
        return {};
    device.pause(10);
    return get_input_report_logged(device.control(), answer.data(), answer.size()) ? answer_t(answer)
                                                                                   : std::nullopt;
}

answer_t release_number(device_link &, const version_query &)
{
    hid_enum_info *const all = hid_enumerate(maker_vendor_id, 0);
    const hid_enum_info *found = all;
    while (found && !is_tobu_orva(global_func_c::get_product_type(found->product_id)))
        found = found->next;
    answer_t answer;
    if (found)
        answer = QByteArray(1, char(found->release_number)) + char(found->release_number >> 8);
    hid_free_enumeration(all);
    return answer;
}

answer_t nothing(device_link &, const version_query &)
{
    qDebug() << "firmware_WICKA";
    return QByteArray();
}
} // namespace

std::vector<product_traits> headset_rows()
{
    return {
        // The audio SDK
        {.types = {tobu_orva},
            .version = {release_number, "", 0, hex_word<0>},
            .has_input = false,
            .delay = 6000,
            .updating = served},
        {.types = {ixu_usb},
            .version = {control_channel, "A1 01 01", 16, bcd<4>},
            .has_input = false,
            .delay = 6000},
        {.types = {ixu_air_headset},
            .version = {output_with_header, "00 82 03 01", 65, digits<6>},
            .firmware = firmware_rule::or_newer,
            .shares_settings = true,
            .delay = 6000,
            .partner_delay = 1000,
            .updating = served},
        {.types = {ixu_air_dongle},
            .version = {output_with_header, "00 82 04 06", 65, digits<6>},
            .firmware = firmware_rule::or_newer,
            .delay = 6000,
            .partner_delay = 1000,
            .updating = served},

        // Qir
        {.types = {qir_max_air},
            .version = {output, "00 0B 11", 65, digits<2>},
            .shares_settings = true,
            .delay = 2000,
            .partner_delay = 2000,
            .updating = served},
        {.types = {qir_max_air_dock},
            .version = {output, "00 82 04 06", 65, digits<6>},
            .partner_delay = 2000,
            .updating = served,
            .needs_audio_driver = true},

        // Only a light
        {.types = {orva_pad},
            .version = {read_short_or_long, "01", 3, bcd<1>, nullptr, 5},
            .reset_report = padded_report("05 AA 55", 3),
            .has_input = false,
            .updating = served},
        {.types = {wicka_microphone}, .version = {nothing}},
    };
}
