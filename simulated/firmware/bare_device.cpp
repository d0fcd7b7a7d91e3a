#include "simulated/firmware/bare_device.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "simulated/firmware/loaders.h"

namespace
{
using namespace product;
using wire::hex;

struct place {
    int interface;
    quint16 usage_page;
    quint16 usage;
    quint8 input_id = 0;
};

enum answer_way { stands_ready, as_feature, as_input, as_event };

// In an answer these stand for the version, 105 in the examples:
//     N  69     H L  01 05     h l  the same in BCD     D  01 00 05     T  "105"
struct bare_row {
    std::vector<int> types;
    place control, events;
    answer_way way;
    const char *question; // how it begins; ?? is any byte
    const char *answer;
};

constexpr place old_control = {0, 0x000B, 0}, old_events = {0, 0x000A, 0, 3};
constexpr place headset = {0, 0xFF00, 1};

const bare_row rows[] = {
    {{brel_black, brel_white, halm_gray, halm_white, halm_black, vask_emp, ostra, ostra_stand,
         vask_nuvo_vizor, halm_orva_black, halm_orva_gray, halm_orva_white, pesk, vask_orva, vask_orva_16k},
        old_control, old_events, stands_ready, "", "09 08 N 01"},
    {{fenk_mk_fx, lidu_membrane, lidu_mechanical, marqen, tavo_plus, tavo_plus_force, vambo, vambo_orva,
         kaldor, kaldor_100_orva, kaldor_orva, kaldor_tkl},
        old_control, old_events, stands_ready, "", "0F 08 N 01"},
    {{vask_nuvo_ultra_icafe, vask_nuvo_ultra, melo_100, melo_120, rt100, rt200, vask_pro, vask_xp},
        {3, 0xFF01, 1}, {2, 0xFF02, 1, 3}, stands_ready, "", "09 09 N 01"},
    {{kaldor_tkl_pro, kaldor_pro, teskor, solen, kaldor_tkl_pro_2, kaldor2_mini, kaldor2_max, kaldor2_mk,
         solen_mini},
        {1, 0xFF01, 1}, {1, 0xFF02, 1, 3}, stands_ready, "", "09 09 N 01"},
    {{kaldor2_tkl}, {1, 0xFF01, 1}, {1, 0xFF02, 1, 3}, stands_ready, "", ""}, // nobody asks it
    {{vask_air}, {2, 0xFF01, 1}, {1, 0xFF02, 1, 3}, stands_ready, "", "09 09 N 01"},
    {{orva_pad, orva_pad_wide}, {0, 0xFF01, 1}, old_events, stands_ready, "", "01 h l"},
    {{vask_xp_air_dock}, {0, 0xFF01, 1}, {2, 0xFF02, 1, 3}, stands_ready, "", "01 h l"},
    {{pelto}, {2, 0xFF01, 1}, old_events, as_feature, "00 80", "00 80 H L"},
    {{pelto_fx}, {3, 0xFF01, 1}, old_events, as_feature, "00 80", "00 80 H L"},
    {{vask_nuvo_se, vask_nuvo_sel}, {3, 0xFF01, 1}, {3, 0xFF01, 1}, as_feature, "00 80", "00 80 h l"},
    {{nuvo_air, nuvo_air_dongle}, {1, 0xFF00, 1}, {2, 0xFF02, 1, 3}, as_feature, "03 ?? 82",
        "03 82 00 0B 00 l h"},
    {{hb300_receiver}, headset, headset, as_input, "00 82 03 01", "00 82 83 01 00 00 00 D"},
    {{hb300_headset}, headset, headset, as_input, "00 82 04 06", "00 82 84 06 00 00 00 D"},
    {{qir_max_air, qir_pro_air}, headset, headset, stands_ready, "", ""}, // likewise
    {{qir_max_air_dock, qir_pro_air_dongle}, headset, headset, as_input, "00 82 04 06",
        "00 82 84 06 00 00 00 T"},
    {{nuvo_sel}, {2, 0xFF01, 1}, {2, 0xFF01, 1}, as_input, "00 12 09 07", "00 12 09 07 00 l 00 h"},
    {{ixu_usb}, {3, 0x000C, 1, 0xA1}, old_events, as_feature, "A1 01 01", "A1 01 01 00 h l"},
    {{tobu_orva}, {3, 0x000C, 1, 1}, old_events, stands_ready, "", ""}, // its release number
};

const bare_row &row_of(int type)
{
    return *std::find_if(std::begin(rows), std::end(rows),
        [type](const bare_row &row) { return std::count(row.types.begin(), row.types.end(), type); });
}

QByteArray with_version(const char *answer, int version)
{
    const auto bcd = [](int number) { return wire::number(number / 10 * 16 + number % 10, 1); };
    const QMap<QByteArray, QByteArray> forms = {{"N", wire::number(version, 1)},
        {"H", wire::number(version / 100, 1)}, {"L", wire::number(version % 100, 1)},
        {"h", bcd(version / 100)}, {"l", bcd(version % 100)},
        {"D", wire::number(version / 100, 1) + char(version / 10 % 10) + char(version % 10)},
        {"T", QByteArray::number(version)}};
    QByteArray bytes;
    for (const QByteArray &word : QByteArray(answer).split(' '))
        bytes += forms.value(word, QByteArray::fromHex(word));
    return bytes;
}

bool begins_like(const QByteArray &report, const char *question)
{
    int at = 0;
    for (const QByteArray &word : QByteArray(question).split(' '))
        if (const QByteArray byte = report.mid(at++, 1); word != "??" && byte != QByteArray::fromHex(word))
            return false;
    return true;
}

std::vector<simulated_interface> interfaces_of(const bare_row &row)
{
    std::vector<simulated_interface> interfaces(
        qMax(qMax(row.control.interface, row.events.interface), 1) + 1);
    const auto add = [&](const place &at, bool has_input) {
        simulated_collection collection = {
            at.usage_page, at.usage, {{report_kind::feature, at.input_id, 65}}};
        if (has_input)
            collection.reports.push_back({report_kind::input, at.input_id, 65});
        interfaces[at.interface].push_back(collection);
    };
    const bool is_one = row.control.usage_page == row.events.usage_page;
    add(row.control, is_one);
    if (!is_one)
        add(row.events, true);
    return interfaces;
}
} // namespace

void add_bare_devices(std::vector<simulated_model> &models)
{
    static QByteArrayList names;
    for (const bare_row &row : rows)
        for (const int type : row.types) {
            if (std::any_of(models.begin(), models.end(),
                    [type](const simulated_model &model) { return model.type == type; }))
                continue;
            names += "bare_" + global_func_c::get_alias_name(type).toLower().toUtf8();
            models.push_back({.name = names.last().constData(),
                .type = type,
                .interfaces = interfaces_of(row),
                .release = 0,
                .make = [](const simulated_model &model) { return std::make_unique<bare_device>(model); }});
        }
}

void bare_device::hear(int interface, const QByteArray &report)
{
    const bare_row &row = row_of(model().type);
    m_answer.clear();
    if (row.way == stands_ready || !begins_like(report, row.question))
        return;
    const QByteArray answer = with_version(row.answer, firmware_version()).leftJustified(65, 0);
    if (row.way == as_feature)
        m_answer = answer;
    if (row.way != as_feature)
        send(answer, row.way == as_input ? interface : row.events.interface);
}

bool bare_device::on_set_feature(int interface, const QByteArray &report)
{
    hear(interface, report);
    return simulated_device::on_set_feature(interface, report);
}

bool bare_device::on_output(int interface, const QByteArray &report)
{
    hear(interface, report);
    return true;
}

QByteArray bare_device::on_get_feature(int interface, quint8 id, int size)
{
    const bare_row &row = row_of(model().type);
    const QByteArray answer =
        row.way == stands_ready ? with_version(row.answer, firmware_version()) : m_answer;
    return answer.startsWith(char(id)) ? answer.leftJustified(size, 0)
                                       : simulated_device::on_get_feature(interface, id, size);
}

QByteArray bare_device::on_get_input(int, quint8, int)
{
    return m_answer;
}
