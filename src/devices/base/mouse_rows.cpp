#include "contracts/monitor_device.h"
#include "devices/base/product_rows.h"
#include "foundation/log.h"
#include "hid/hid_requests.h"

#include <QDebug>

using namespace product;
using namespace version_queries;

namespace
{
constexpr auto served = updating_mode::served;
constexpr auto if_alien = updating_mode::served_if_alien;

int mouse_behind_receiver(const QByteArray &answer)
{
    constexpr int no_mouse = 0x39;
    return word_at(answer, 2) == no_mouse ? 0 : two_bytes<5>(answer);
}

int radio_mouse(const QByteArray &a)
{
    return byte_at(a, 11) * 1000 + word_at(a, 12) * 10 + byte_at(a, 14);
}

answer_t command(device_link &device, const version_query &query)
{
    QByteArray report = query.report();
    return device.send_feature(report) && device.get_feature(report) ? answer_t(report) : std::nullopt;
}

answer_t command_until_done(device_link &device, const version_query &query)
{
    QByteArray report = query.report();
    if (!device.send_feature(report))
        return {};
    for (int tried = 0; tried < 100 && device.pause(tried ? 10 : 1); ++tried) {
        QByteArray answer = report;
        if (device.get_feature(answer) && answer[3])
            return answer;
    }
    return {};
}

answer_t output_and_status(device_link &device, const version_query &query)
{
    const QByteArray report = query.report();
    answer_t answer;
    for (int tried = 0; tried < 2; ++tried) {
        answer = device.exchange(
            device.control(), [&] { return device.write(report) && device.pause(10); },
            [&](const QByteArray &read) { return read.startsWith(QByteArray("\x90\0", 2)); }, 4000);
        if (!answer || word_at(*answer, 2) != report_busy)
            return answer;
    }
    return answer;
}

// Feature request, answer among the input reports: first an acknowledgement, then the version.
answer_t acknowledged(device_link &device, const version_query &query)
{
    constexpr char refused = char(0xE0);
    QByteArray report = query.report();
    report[4] = char(report[0] ^ report[1] ^ report[2] ^ report[3]);
    const auto is_answer = [&](const QByteArray &read) {
        return read.size() > 5 && read[0] == 7 && read.mid(2, 2) == report.mid(2, 2);
    };
    for (int left = 4; left >= 0; --left) {
        const answer_t first = device.exchange(
            device.input(), [&] { return device.send_feature(report); }, is_answer, 100);
        if (!first)
            continue;
        if ((*first)[4] != refused)
            return device.exchange(
                device.input(), [] { return true; }, is_answer, 100);
        qDebug() << "Device command status = fail, retry = " << left;
    }
    return {};
}

// Two packets: the first opens the exchange, the second brings the data. The receiver wants an opening and
// a closing word around them.
template <bool is_receiver> answer_t packets(device_link &device, const version_query &)
{
    const auto send = [&](const char *name, const QByteArray &content) -> answer_t {
        QByteArray packet = content.leftJustified(64, 0);
        packet[1] = char(byte_sum(packet.constData() + 2, 62));
        if (!device.send_feature(packet)) {
            write_log(QString("[nuvo]%1 packet set feature failed: %2").arg(name).arg(-1));
            return {};
        }
        device.pause(10);
        if (!device.get_feature(packet)) {
            write_log(QString("[nuvo]%1 packet get feature failed: %2").arg(name).arg(0));
            return {};
        }
        device.pause(10);
        if (packet.mid(1, 2) == QByteArray("\x82\0", 2))
            return packet;
        write_log(QString("[nuvo]%1 packet return not meet").arg(name));
        return {};
    };

    if (is_receiver) {
        device.send_feature(QByteArray("\x03\x81\x80\0\0\1", 6).leftJustified(64, 0));
        device.pause(10);
    }
    answer_t answer = send("start", QByteArray("\x03\0\x82\x0B\0\0\x40\0\0\0\0\0\0\x0A", 14));
    if (answer)
        answer = send("data", QByteArray("\x03\0\x82\x3A\0\0\x80", 7));
    if (answer && is_receiver)
        device.send_feature(QByteArray("\x03\x82\x81\0\0\1", 6).leftJustified(64, 0));
    return answer;
}

// Mice that keep their settings in blocks tell their version in report 9.
constexpr version_query report_9(const char *request, int size, int region_at = 0)
{
    return {read_feature, request, size, plain<2>, plain<3>, region_at};
}

product_traits radio_receiver(int type, bool shares_settings)
{
    return {.types = {type},
        .version = {command_until_done, "06 00 13 07 02", 30, bcd<5>},
        .shares_settings = shares_settings,
        .delay = 2000,
        .partner_delay = 2000,
        .updating = served,
        .update_id_too = true};
}
} // namespace

std::vector<product_traits> mouse_rows()
{
    const QByteArray first_reset = padded_report("09 08 01", 8);
    const QByteArray second_reset = padded_report("09 08 01", 9);
    constexpr const char *ror_avo_request = "00 90 00 04 00 18 25 51 32";
    return {
        // Blocks
        {.types = {brel_black}, .version = report_9("09 06", 6), .reset_report = first_reset},
        {.types = {halm_gray, vask_emp, vask_nuvo_vizor, halm_orva_black},
            .version = report_9("09 08", 8),
            .reset_report = first_reset},
        {.types = {ostra},
            .version = report_9("09 08", 8),
            .reset_report = first_reset,
            .shares_settings = true,
            .updating = served},
        {.types = {pesk}, .version = report_9("09 07", 7), .reset_report = padded_report("09 06 01", 8)},
        {.types = {vask_orva}, .version = report_9("09 09", 9), .reset_report = second_reset},
        {.types = {vask_nuvo_ultra_icafe, melo_100, rt100, vask_pro, vask_xp},
            .version = report_9("09 09", 9),
            .reset_report = second_reset,
            .updating = if_alien},
        {.types = {vask_air},
            .version = report_9("09 09", 9, 4),
            .reset_report = padded_report("09 09 01", 9),
            .updating = served}, // its boot loader has the maker's vendor id

        // Commands
        {.types = {vask_nuvo_se},
            .version = {command, "00 80 00 00 00 00 00 00 7F", 9, bcd<2>},
            .firmware = firmware_rule::any,
            .updating = if_alien},
        {.types = {nuvo_sel}, .version = {output, "00 12 09 07", 65, bcd<6, 4>}, .updating = served},
        {.types = {melo_200},
            .version = {acknowledged, "08 03 52 00", 22, hex_word<4>},
            .partner_delay = 1000,
            .updating = served},
        {.types = {melo_200_dongle},
            .version = {acknowledged, "08 03 53 00", 22, hex_word<4>},
            .shares_settings = true,
            .partner_delay = 1000,
            .updating = served},
        {.types = {vask_pro_air},
            .version = {output_and_status, ror_avo_request, 65, two_bytes<5>},
            .delay = 2000,
            .partner_delay = 2000,
            .updating = served},
        {.types = {vask_pro_dongle},
            .version = {output_and_status, ror_avo_request, 65, two_bytes<30>, mouse_behind_receiver},
            .shares_settings = true,
            .delay = 2000,
            .updating = served},
        {.types = {nuvo_air},
            .version = {packets<false>, "", 64, bcd<6, 5>},
            .delay = 2000,
            .partner_delay = 2000},
        {.types = {nuvo_air_dongle},
            .version = {packets<true>, "", 64, bcd<6, 5>},
            .shares_settings = true,
            .delay = 2000,
            .partner_delay = 2000},

        // The radio library
        {.types = {zinth_pro_air, vask_xp_air},
            .version = {command_until_done, "06 00 35 07", 30, radio_mouse, plain<5>},
            .delay = 2000,
            .partner_delay = 2000,
            .updating = served,
            .update_id_too = true},
        radio_receiver(zinth_pro_air_dongle, true),
        radio_receiver(vask_xp_air_dongle, false),
        {.types = {vask_xp_air_dock},
            .version = {read_short_or_long, "01", 3, bcd<1>, nullptr, 5},
            .firmware = firmware_rule::or_newer,
            .updating = served},
    };
}
