#include "tests/fuzz/readers.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "fwflash/updaters/hex_records.h"
#include "fwflash/updaters/image_cipher.h"
#include "key_view/layout_file.h"
#include "keydeck/core/function_storage.h"
#include "lighting/sound/color_ranges.h"
#include "lighting/spatial/layout_file.h"
#include "monitor/updates/update_reply.h"
#include "persistence/color_themes.h"
#include "persistence/macro_files.h"
#include "platform/report_descriptor.h"
#include "products/all/product_states.h"
#include "products/base/key_access.h"
#include "products/base/product_light.h"
#include "products/base/state_profiles.h"
#include "simulated/model.h"
#include "simulated/web_service/trial_installation.h"
#include "updates/package.h"

#include <QBuffer>

QByteArray content_of(const QString &path)
{
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        qFatal("%s is missing", qPrintable(path));
    return file.readAll();
}

namespace
{
QString as_file(const QByteArray &bytes, const QString &path = QDir::temp().filePath("outside"))
{
    QFile file(path);
    if (!file.open(QFile::WriteOnly) || file.write(bytes) != bytes.size())
        qFatal("%s cannot be written", qPrintable(path));
    return path;
}

auto these(QByteArrayList samples)
{
    return [=] { return samples; };
}

auto delivered(const QString &path)
{
    return [=] { return QByteArrayList{content_of(path)}; };
}

// Large and mostly empty: behind a zero stands how many more follow, so that damage hits what matters.
QByteArray pack(const QByteArray &bytes)
{
    QByteArray packed;
    for (int at = 0; at < bytes.size(); ++at) {
        packed += bytes[at];
        if (bytes[at])
            continue;
        const int first = at;
        while (at + 1 < bytes.size() && !bytes[at + 1] && at - first < 0xFFFF)
            ++at;
        packed += char(at - first), packed += char((at - first) >> 8);
    }
    return packed;
}

QByteArray unpack(const QByteArray &packed)
{
    constexpr int largest = 4'000'000;
    static QByteArray bytes;
    bytes.reserve(largest + 0x10000);
    bytes.resize(0);
    for (int at = 0; at < packed.size() && bytes.size() < largest; ++at) {
        bytes.append(packed[at]);
        if (!packed[at] && at + 2 < packed.size()) {
            bytes.append(quint8(packed[at + 1]) | quint8(packed[at + 2]) << 8, '\0');
            at += 2;
        }
    }
    return QByteArray(bytes.constData(), bytes.size()); // without room behind its end
}

// --- what belongs to a product begins with its type ---

QByteArrayList of_every_product(const std::function<QByteArray(product_state &)> &sample)
{
    QByteArrayList samples;
    for (int type = 0; type < 128; ++type)
        if (const auto state = make_product_state(type))
            samples += char(type) + pack(sample(*state));
    return samples;
}

// What the pages ask of a state.
void show(product_state &state)
{
    const int profile = state.profile();
    for (const panel_row &panel : state.panels())
        for (const plain_row &row : panel.box.rows)
            if (const product_value *value = state.find_value(row.name))
                value->get(profile);
    if (auto *light = state.ability<product_light>())
        light->set(profile, light->get(profile));
    if (auto *keys = state.ability<key_access>()) {
        keys->layout();
        for (const key_row &key : keys->table().keys)
            for (const auto &entry : {key.primary, key.second})
                if (entry)
                    keys->function(profile, *entry), keys->macro_name(profile, *entry);
    }
    get_profile(state, profile);
    state.write_answer();
}

QByteArray exported_profile(product_state &state)
{
    const profile_layout *layout = find_profile_layout(state.type());
    return layout ? write_profile(*layout, get_profile(state, 0)) : QByteArray();
}

void import_profile(const QByteArray &bytes)
{
    const auto state = make_product_state(bytes.isEmpty() ? 0 : bytes[0]);
    QBuffer file;
    file.setData(unpack(bytes.mid(1)));
    file.open(QIODevice::ReadOnly);
    if (const auto profile = state ? read_profile_file(state->type(), file) : std::nullopt) {
        QVector<macro_group_t> macros;
        set_profile(*state, 0, *profile);
        state->join_macros(0, macros);
        show(*state);
    }
}

void read_state(const QByteArray &bytes)
{
    const auto state = make_product_state(bytes.isEmpty() ? 0 : bytes[0]);
    if (state && state->read(unpack(bytes.mid(1))))
        show(*state);
}

// --- the rest ---

QByteArrayList macro_samples()
{
    macro_record_t macro;
    macro.set_name("Hi");
    macro.keys = {{11, macro_key_info_t::press, 0, 10}, {11, macro_key_info_t::release, 0, 10}};
    const QString path = as_file({});
    save_macro_dat(path, {{"Greetings", {macro, macro}}, {"None", {}}});
    const QByteArray list = content_of(path);
    return {pack(list), pack(list.mid(8))}; // without its mark it is read as the older format
}

void read_macros(const QByteArray &bytes)
{
    QVector<macro_group_t> groups;
    load_macro_dat(as_file(unpack(bytes)), groups);
}

void read_color_range(const QByteArray &bytes)
{
    const color_ranges ranges;
    as_file(bytes,
        QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation) + "/Vexlor/Plexa/config/own");
    ranges.read("own");
}

constexpr char key_layout_sample[] = R"(<LAYOUT><STYLE><HOVER count="1" hover0="00A1FF66"/></STYLE>
<REGION value="0" key_count="2"><KEY index="1" x="0" y="0" w="10" h="10" hover="0"/>
<KEY index="2" x="10" y="0" w="10" h="10" regular_polygon="0" polygon="3">
<POLYGON x1="10" y1="0" x2="20" y2="0" x3="20" y3="10"/></KEY></REGION></LAYOUT>)";

void read_key_layout(const QByteArray &bytes)
{
    layout_style style;
    read_layout_file(as_file(bytes), 0, {1.5, 1.5}, style);
}

void read_image(const QByteArray &bytes)
{
    parse_intel_hex(bytes, 16);
    parse_flash_text(bytes);
    decode_firmware_image(bytes);
}

const trial_installation &installation()
{
    static const trial_installation trial = [] {
        trial_installation made(QDir::temp().filePath("trial"));
        QDir().mkpath(made.folder());
        made.trust("http://127.0.0.1:1");
        return made;
    }();
    return trial;
}

QByteArrayList package_samples()
{
    return {content_of(
        installation().make_package("plexa", 194, {{"run", "#!/bin/sh"}, {"a/link", "-> ../run"}}))};
}

void read_package(const QByteArray &bytes)
{
    const QTemporaryDir folder;
    unpack_package({as_file(bytes), "plexa", 194, installation().folder()}, folder.path() + '/');
}

constexpr char offer_sample[] =
    R"({"plexa": {"version": 2.5, "release": "2020-01-02", "size": 7, "file": "http://a/b",
"changelog": "New"}, "hardware": {"2C48": {"version": "1.99", "size": "7", "file": "x"}}, "software": {"2713": {}}})";

void read_offers(const QByteArray &bytes)
{
    const QJsonDocument reply = QJsonDocument::fromJson(bytes);
    describe_reply(reply, false);
    take_update_offers(reply.object(), {}, 0);
}

QByteArrayList descriptor_samples()
{
    QByteArrayList samples;
    for (const char *model : {"vizor", "kaldor_pro", "ostra"})
        for (const simulated_interface &interface : find_simulated_model(model)->interfaces)
            samples += report_descriptor_of(interface);
    return samples;
}

// The first byte says for which function.
QByteArrayList smart_key_samples()
{
    QByteArrayList samples;
    for (const smart_key_row &row : smart_key_rows()) {
        QByteArray bytes;
        QDataStream out(&bytes, QIODevice::WriteOnly);
        out << quint8(samples.size());
        write_settings(row, load_settings(row, QSettings(as_file({}), QSettings::IniFormat)), out);
        samples += bytes;
    }
    return samples;
}

void read_smart_key(const QByteArray &bytes)
{
    QDataStream in(bytes);
    quint8 index = 0;
    in >> index;
    function_settings settings;
    read_settings(smart_key_rows()[index % smart_key_rows().size()], settings, in);
}

reader running(const char *name)
{
    return {name, device_samples, [=](const QByteArray &bytes) { read_from_device(name, bytes); }};
}
} // namespace

const std::vector<reader> &readers()
{
    load_products();
    static const std::vector<reader> all = {
        {"profile", [] { return of_every_product(exported_profile); }, import_profile},
        {"state", [] { return of_every_product(&product_state::write); }, read_state},
        {"macros", macro_samples, read_macros},
        {"themes", delivered(SUITE_FOLDER "/data/plexa/orva_color_theme.dat"),
            [](const QByteArray &bytes) { read_color_themes(as_file(bytes)); }},
        {"color_range", these({"255|0|0|\r\n0|255|0|\r\n"}), read_color_range},
        {"led_places", delivered(":/resource/VEKDevices.json"),
            [](const QByteArray &bytes) { read_layout_file(as_file(bytes)); }},
        {"key_layout", these({key_layout_sample}), read_key_layout},
        {"image", these({":020000040001F9\n:0400100001020304E2\n:00000001FF\n", ":020000100000ABCD\n"}),
            read_image},
        {"package", package_samples, read_package},
        {"offers", these({offer_sample}), read_offers},
        {"descriptor", descriptor_samples, read_report_descriptor},
        {"smart_key", smart_key_samples, read_smart_key},
        {"new_device", new_device_samples, read_from_new_device},
        running("vizor"),
        running("melo_200_dongle"),
        running("vask_pro_dongle"),
        running("vambo"),
        running("pelto"),
        running("kaldor_pro"),
    };
    return all;
}
