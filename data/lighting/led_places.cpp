#include "led_places.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "keys/keyboard_layout.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace
{
using namespace product;

// Every device has a drawing of this size, and so has the desk.
constexpr QSize drawing(1920, 1080);

struct kind {
    const char *name;
    QRect on_desk;
    QRect led_area; // of the drawing
};

constexpr kind mouse{"mouse", {1280, 400, 640, 1080}, {720, 120, 481, 721}};
constexpr kind keyboard{"keyboard", {100, 400, 1280, 1080}, {40, 40, 1801, 481}};
constexpr kind striped_keyboard{"keyboard", {100, 400, 1280, 1080}, {80, 280, 1761, 1}};
constexpr kind headset{"headset", {360, 360, 640, 1080}, {480, 40, 961, 321}};
constexpr kind pad{"pad", {1279, 320, 640, 1440}, {80, 160, 1761, 1}};
constexpr kind dock{"dock", {400, 400, 640, 1080}, {720, 120, 481, 481}};

struct led {
    QPointF place; // in any unit
    int key = 0;
};

QVector<led> leds_of(const QByteArray &grid)
{
    QVector<led> leds;
    const QList<QByteArray> rows = grid.split('/');
    for (int y = 0; y < rows.size(); ++y)
        for (int x = 0; x < rows[y].size(); ++x)
            if (rows[y][x] == '#')
                leds.append({QPointF(x, y)});
    return leds;
}

// For these effects a keyboard counts the keys of all countries together, row by row.
QVector<led> leds_of(const keyboard_form &form)
{
    QMap<int, QPointF> places;
    for (const auto standard : {keyboard_standard::jis, keyboard_standard::iso, keyboard_standard::ansi})
        for (const layout_key &key : keyboard_layout(form, standard).keys)
            if (form.size != keyboard_size::mini || (key.id != 98 && key.id != 115))
                places[key.id] = key.place.center();
    for (const int id : {20, 84, 110, 113}) // counted, but on none of these layouts
        if (form.size == keyboard_size::full || id == 110 || (id == 113 && form.size != keyboard_size::mini))
            places[id] = places[id - 1];

    QVector<led> leds;
    for (const auto &[id, place] : places.toStdMap())
        leds.append({place, id});
    if (form.size == keyboard_size::mini) // the keys at its side have the ids of other rows
        std::ranges::stable_sort(
            leds, {}, [](const led &at) { return std::pair(int(at.place.y()), at.place.x()); });
    return leds;
}

// Words in the name choose how the device fills the picture when it is alone: see
// src/lighting/spatial/projector.cpp.
struct lit_device {
    const char *name;
    const kind &is;
    QVector<led> leds;
    QVector<int> types;
};

const std::vector<lit_device> &lit_devices()
{
    const keyboard_form with_knobs{.has_knobs = true, .has_macro_keys = true};
    static const std::vector<lit_device> rows = {
        // A few LEDs. The grid shows them as # from above; they are counted row by row, as the device's own
        // grid of cells counts them.
        {"Vask Orva", mouse, leds_of("..#../.#.#./##.##/.#.#./.#.#."), {vask_orva}},
        {"Vask XP", mouse, leds_of("###########/####.#.####"), {vask_xp, vask_xp_air}},
        {"Vask Pro", mouse, leds_of("##"), {vask_pro, vask_pro_air}},
        {"Zinth", mouse, leds_of("#/#/#/#"), {zinth_pro_air}},
        {"Wheel and logo", mouse, leds_of("#/#"),
            {halm_orva_black, vask_nuvo_ultra_icafe, melo_100, melo_200, rt100, nuvo_sel, nuvo_air}},
        {"Vambo", striped_keyboard, leds_of("######"), {vambo_orva}},
        {"Solen", striped_keyboard, leds_of("#####"), {solen}},
        {"Tobu", headset, leds_of("#"), {tobu_orva, ixu_air_headset, ixu_air_dongle, wicka_microphone}},
        {"Qir", headset, leds_of("#.#/###"), {qir_max_air}},
        {"Pad", pad, leds_of("##"), {orva_pad}},
        {"Dock", dock, leds_of("##/##"), {vask_xp_air_dock}},

        // An LED in every key
        {"Kaldor", keyboard, leds_of(with_knobs), {kaldor, kaldor_100_orva, kaldor_pro, teskor, kaldor2_mk}},
        {"Kaldor Max", keyboard, leds_of(with_knobs), {kaldor2_max}},
        {"Kaldor TKL", keyboard, leds_of({.size = keyboard_size::tenkeyless}),
            {kaldor_tkl, kaldor_tkl_pro, kaldor2_tkl}},
        {"Kaldor Mini", keyboard, leds_of({.size = keyboard_size::mini}), {kaldor2_mini, kaldor2_mini_air}},
    };
    return rows;
}

constexpr int demo_boards[] = {0xFF00, 0xFF01}; // lit as a Kaldor

QJsonObject entry_of(const lit_device &device, int pid)
{
    const auto &[name, is, leds, types] = device;
    QPolygonF all;
    for (const led &each : leds)
        all.append(each.place);
    const QRectF bounds = all.boundingRect();
    const auto stretch = [](double offset, double extent, int from, int to) {
        return qRound(from + (extent > 0 ? offset / extent : 0.5) * (to - from));
    };

    const bool counts_keys_from_0 = pid == global_func_c::get_pid(kaldor_100_orva);
    QJsonArray positions, numbers, keys;
    positions.append(QJsonArray{drawing.width(), drawing.height()});
    for (const led &each : leds) {
        const QPointF offset = each.place - bounds.topLeft();
        positions.append(
            QJsonArray{stretch(offset.x(), bounds.width(), is.led_area.left(), is.led_area.right()),
                stretch(offset.y(), bounds.height(), is.led_area.top(), is.led_area.bottom())});
        numbers.append(numbers.size());
        if (each.key)
            keys.append(each.key - counts_keys_from_0);
    }
    return {{"name", name}, {"type", is.name}, {"rgb", "rgb"},
        {"position", QJsonArray{is.on_desk.width(), is.on_desk.height(), is.on_desk.x(), is.on_desk.y()}},
        {"ledpositions", positions}, {"ledenumeration", numbers}, {"SendKeyMapping", keys}};
}
} // namespace

QByteArray make_layout_file()
{
    QJsonObject devices;
    const auto add = [&](int pid, int type) {
        if (const lit_device *device = find_row(lit_devices(), &lit_device::types, type))
            devices[QString::number(pid, 16).toUpper()] = entry_of(*device, pid);
    };
    for (const int type : global_func_c::get_alias_map().keys())
        add(global_func_c::get_pid(type), type);
    for (const int pid : demo_boards)
        add(pid, kaldor);
    return QJsonDocument(QJsonObject{{"Devices", devices}}).toJson(QJsonDocument::Compact);
}
