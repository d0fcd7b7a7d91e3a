#include "devices/base/firmware_version.h"

#include "contracts/monitor_device.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "hid/hid_requests.h"

#include <QDebug>

using answer_t = std::optional<QByteArray>;

namespace
{
int byte_at(const QByteArray &answer, int at)
{
    return at < answer.size() ? quint8(answer[at]) : 0;
}

int word_at(const QByteArray &answer, int at)
{
    return byte_at(answer, at) | byte_at(answer, at + 1) << 8;
}

int bcd_at(const QByteArray &answer, int at)
{
    const int value = byte_at(answer, at);
    return std::min(value / 16 * 10 + value % 16, 99);
}

// How the numbers are written.
using decoder = int (*)(const QByteArray &answer);

template <int At> int plain(const QByteArray &answer)
{
    return byte_at(answer, At);
}
template <int At> int two_bytes(const QByteArray &a)
{
    return byte_at(a, At) * 100 + byte_at(a, At + 1);
}
template <int At, int Then = At + 1> int bcd(const QByteArray &a)
{
    return bcd_at(a, At) * 100 + bcd_at(a, Then);
}
template <int At> int hex_word(const QByteArray &a)
{
    return QString::number(word_at(a, At), 16).toInt();
}
template <int At> int digits(const QByteArray &a) // as numbers or as characters
{
    int number = 0;
    for (int i = At; i < At + 3; ++i)
        number = number * 10 + byte_at(a, i) % 16;
    return number;
}

int mouse_behind_receiver(const QByteArray &answer)
{
    constexpr int no_mouse = 0x39;
    return word_at(answer, 2) == no_mouse ? 0 : two_bytes<5>(answer);
}

int radio_mouse(const QByteArray &a)
{
    return byte_at(a, 11) * 1000 + word_at(a, 12) * 10 + byte_at(a, 14);
}

struct version_query {
    std::vector<int> types;
    answer_t (*ask)(device_link &device, const version_query &query);
    QByteArray request; // zeros follow, up to the size
    int size;
    decoder version;
    decoder dfu = nullptr; // null when the device does not tell
    int region_at = 0; // likewise 0

    QByteArray report() const { return request.leftJustified(size, 0); }
};

// How the devices are asked.

answer_t read_feature(device_link &device, const version_query &query)
{
    QByteArray answer = query.report();
    return device.get_feature(answer) ? answer_t(answer) : std::nullopt;
}

// Older pads and docks answer with two bytes more; they count as a region of their own.
answer_t read_short_or_long(device_link &device, const version_query &query)
{
    for (const auto &[size, region] : {std::pair(3, 0), std::pair(5, 99)}) {
        QByteArray answer = query.request.leftJustified(size, 0);
        if (device.get_feature(answer))
            return answer.leftJustified(5, 0) + char(region);
    }
    return {};
}

answer_t read_keyboard(device_link &device, const version_query &query)
{
    answer_t answer = read_feature(device, query);
    if (!answer)
        return {};
    write_log("keyboard_get_firmware_version " + answer->toHex(' ') + ' ');
    const bool is_whole = answer->startsWith(query.request)
        && (byte_at(*answer, 7) == 0 || byte_at(*answer, 7) == (byte_sum(answer->constData(), 7) & 0xFF));
    if (!is_whole)
        answer->replace(2, 2, QByteArray(2, 0));
    return answer;
}

answer_t command(device_link &device, const version_query &query)
{
    QByteArray report = query.report();
    return device.send_feature(report) && device.get_feature(report) ? answer_t(report) : std::nullopt;
}

// The first answer tells the layout; it goes where the second one has room.
answer_t layout_and_version(device_link &device, const version_query &query)
{
    QByteArray layout = query.request.left(9);
    QByteArray version = query.request.mid(9);
    if (!device.send_feature(layout) || !device.get_feature(layout) || !device.send_feature(version)
        || !device.get_feature(version))
        return {};
    return version + layout;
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

answer_t command_then_read(device_link &device, const version_query &query)
{
    QByteArray report = query.report();
    device.pause(1);
    return device.send_feature(report) && device.pause(50) && device.get_feature(report) ? answer_t(report)
                                                                                         : std::nullopt;
}

answer_t output(device_link &device, const version_query &query)
{
    const QByteArray report = query.report();
    return device.exchange(
        device.control(), [&] { return device.write(report); }, [](const QByteArray &) { return true; });
}

answer_t output_with_header(device_link &device, const version_query &query)
{
    const QByteArray report = query.report();
    const QByteArray header{QByteArray(1, report[1]) + char(report[2] | 0x80) + report[3]};
    return device.exchange(
        device.control(), [&] { return device.write(report); },
        [&](const QByteArray &answer) { return answer.startsWith(header); }, 300);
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

answer_t control_channel(device_link &device, const version_query &query)
{
    const QByteArray report = query.report();
    QByteArray answer = query.request.left(1).leftJustified(query.size, 0);
    const auto *bytes = reinterpret_cast<const unsigned char *>(report.constData());
    if (!device.control() || hid_set_output_report(device.control(), bytes, report.size()) < 0)
        return {};
    device.pause(10);
    return get_input_report_logged(device.control(), answer.data(), answer.size()) ? answer_t(answer)
                                                                                   : std::nullopt;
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

// Two packets: the first opens the exchange, the second brings the data. The receiver wants an opening and
// a closing word around them.
answer_t packets(device_link &device, const version_query &query)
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

    const bool is_receiver = query.types.front() == product::nuvo_air_dongle;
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

answer_t release_number(device_link &, const version_query &query)
{
    hid_enum_info *found = hid_enumerate(maker_vendor_id, global_func_c::get_pid(query.types.front()));
    answer_t answer;
    if (found)
        answer = QByteArray(1, char(found->release_number)) + char(found->release_number >> 8);
    hid_free_enumeration(found);
    return answer;
}

answer_t nothing(device_link &, const version_query &)
{
    qDebug() << "firmware_WICKA";
    return QByteArray();
}

int none(const QByteArray &)
{
    return 0;
}

template <size_t Size> QByteArray hex(const char (&text)[Size])
{
    return QByteArray::fromHex(text);
}

using namespace product;

const version_query queries[] = {
    // Feature report 9 or 15: version, boot loader, keyboards also their layout.
    {{brel_black, brel_white}, read_feature, hex("09 06"), 6, plain<2>, plain<3>},
    {{halm_gray, halm_white, halm_black, vask_emp, ostra, ostra_stand, vask_nuvo_vizor, halm_orva_black,
         halm_orva_gray, halm_orva_white},
        read_feature, hex("09 08"), 8, plain<2>, plain<3>},
    {{pesk}, read_feature, hex("09 07"), 7, plain<2>, plain<3>},
    {{vask_orva, vask_orva_16k, vask_nuvo_ultra_icafe, vask_nuvo_ultra, melo_100, melo_120, rt100, rt200,
         vask_pro, vask_xp},
        read_feature, hex("09 09"), 9, plain<2>, plain<3>},
    {{vask_air}, read_feature, hex("09 09"), 9, plain<2>, plain<3>, 4},
    {{kaldor_tkl_pro, kaldor_pro, teskor, solen, kaldor_tkl_pro_2, kaldor2_mini, kaldor2_max, kaldor2_mk,
         solen_mini},
        read_feature, hex("09 09"), 9, plain<2>, plain<3>, 6},
    {{fenk_mk_fx}, read_feature, hex("0F 08"), 8, plain<2>, plain<3>, 6},
    {{lidu_membrane, lidu_mechanical, marqen, tavo_plus, tavo_plus_force, vambo, vambo_orva, kaldor,
         kaldor_100_orva, kaldor_orva, kaldor_tkl},
        read_keyboard, hex("0F 08"), 8, plain<2>, plain<3>, 6},

    // Unnumbered commands, answered in the same place.
    {{pelto}, layout_and_version, hex("00 85 00 00 00 00 00 00 0E  00 80 00 00 00 00 00 00 0B"), 18,
        two_bytes<2>, nullptr, 11},
    {{pelto_fx}, layout_and_version, hex("00 97 00 00 00 00 00 00 68  00 80 00 00 00 00 00 00 7F"), 18,
        two_bytes<2>, nullptr, 11},
    {{vask_nuvo_se, vask_nuvo_sel}, command, hex("00 80 00 00 00 00 00 00 7F"), 9, bcd<2>},

    // Numbered commands.
    {{zinth_pro_air, vask_xp_air}, command_until_done, hex("06 00 35 07"), 30, radio_mouse, plain<5>},
    {{zinth_pro_air_dongle, vask_xp_air_dongle}, command_until_done, hex("06 00 13 07 02"), 30, bcd<5>},
    {{kaldor2_mini_air_dongle}, command_then_read, hex("07 04 38 01 40"), 64, hex_word<3>},
    {{kaldor2_mini_air}, notified, hex("07 03 52 81"), 64, hex_word<4>},
    {{melo_200}, acknowledged, hex("08 03 52 00"), 22, hex_word<4>},
    {{melo_200_dongle}, acknowledged, hex("08 03 53 00"), 22, hex_word<4>},
    {{nuvo_air}, packets, {}, 64, bcd<6, 5>},
    {{nuvo_air_dongle}, packets, {}, 64, bcd<6, 5>},

    // Output reports, answered by an input report.
    {{hb300_receiver}, output_with_header, hex("00 82 03 01"), 65, digits<6>},
    {{hb300_headset}, output_with_header, hex("00 82 04 06"), 65, digits<6>},
    {{vask_pro_air}, output_and_status, hex("00 90 00 04 00 18 25 51 32"), 65, two_bytes<5>},
    {{vask_pro_dongle}, output_and_status, hex("00 90 00 04 00 18 25 51 32"), 65, two_bytes<30>,
        mouse_behind_receiver},
    {{qir_max_air, qir_pro_air}, output, hex("00 0B 11"), 65, digits<2>},
    {{qir_max_air_dock, qir_pro_air_dongle}, output, hex("00 82 04 06"), 65, digits<6>},
    {{nuvo_sel}, output, hex("00 12 09 07"), 65, bcd<6, 4>},
    {{ixu_usb}, control_channel, hex("A1 01 01"), 16, bcd<4>},

    {{orva_pad, orva_pad_wide, vask_xp_air_dock}, read_short_or_long, hex("01"), 3, bcd<1>, nullptr, 5},
    {{tobu_orva}, release_number, {}, 0, hex_word<0>},
    {{wicka_microphone}, nothing, {}, 0, none},
};

const version_query *find_query(int product_type)
{
    for (const version_query &query : queries)
        if (std::find(query.types.begin(), query.types.end(), product_type) != query.types.end())
            return &query;
    return nullptr;
}
} // namespace

bool get_firmware_version(device_link &device, int product_type, fw_info_t &info)
{
    const version_query *query = find_query(product_type);
    const answer_t answer = query && device.control() ? query->ask(device, *query) : std::nullopt;
    if (!answer)
        return false;
    info.mcu_ver = query->version(*answer);
    if (query->dfu)
        info.dfu_ver = query->dfu(*answer);
    if (query->region_at)
        info.language_region = quint8(byte_at(*answer, query->region_at));
    return true;
}

// This keyboard knows its layout only a while after its version.
static void wait_for_region(device_link &device, int product_type, fw_info_t &info)
{
    constexpr int not_known_yet = 255;
    device.pause(100);
    for (int tried = 0; tried < 20; ++tried) {
        write_log(QString("region : %1").arg(info.language_region));
        if (info.language_region != not_known_yet)
            return;
        get_firmware_version(device, product_type, info);
        device.pause(1000);
    }
}

bool wait_for_firmware_version(device_link &device, int product_type, fw_info_t &info)
{
    for (int tried = 0; tried < 10 && !device.is_leaving(); ++tried) {
        const bool has_answered = get_firmware_version(device, product_type, info);
        qDebug().nospace() << "monitor_device_fW_version: type=" << product_type
                           << " get_firmware_version_is_ok= " << has_answered
                           << "\nm_mcu_ver: " << info.mcu_ver << ", m_dfu_ver: " << info.dfu_ver
                           << ", m_language_region: " << info.language_region;
        if (has_answered && product_type == fenk_mk_fx)
            wait_for_region(device, product_type, info);
        if (has_answered && (info.mcu_ver || product_type == wicka_microphone))
            return true;
        device.pause(1000);
    }
    return false;
}
