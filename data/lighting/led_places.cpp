#include "led_places.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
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

// Devices with a few LEDs. The grid shows them as # from above; they are counted row by row, as the device's
// own grid of cells counts them. Words in the name choose how the device fills the picture when it is alone:
// see src/lighting/spatial/projector.cpp.
const struct {
    const char *name;
    const kind &is;
    const char *grid;
    QVector<int> types;
} lit_devices[] = {
    {"Vask Orva", mouse, "..#../.#.#./##.##/.#.#./.#.#.", {vask_orva, vask_orva_16k}},
    {"Vask XP", mouse, "###########/####.#.####", {vask_xp, vask_xp_air, vask_xp_air_dongle}},
    {"Vask Pro", mouse, "##", {vask_pro, vask_pro_air, vask_pro_dongle}},
    {"Zinth", mouse, "#/#/#/#", {zinth_pro_air, zinth_pro_air_dongle}},
    {"Wheel and logo", mouse, "#/#",
        {halm_orva_black, halm_orva_gray, halm_orva_white, vask_nuvo_ultra, vask_nuvo_ultra_icafe, melo_100,
            melo_120, melo_200, melo_200_dongle, rt100, rt200, nuvo_sel, nuvo_air, nuvo_air_dongle}},
    {"Vambo", striped_keyboard, "######", {vambo_orva}},
    {"Solen", striped_keyboard, "#####", {solen, solen_mini}},
    {"Tobu", headset, "#", {tobu_orva, ixu_usb, hb300_receiver, hb300_headset, wicka_microphone}},
    {"Qir", headset, "#.#/###", {qir_max_air, qir_max_air_dock, qir_pro_air, qir_pro_air_dongle}},
    {"Pad", pad, "##", {orva_pad, orva_pad_wide}},
    {"Dock", dock, "##/##", {vask_xp_air_dock}},
};

// Keyboards with an LED in every key.
const struct {
    const char *name;
    keyboard_form form;
    QVector<int> types;
    QVector<int> further_pids = {};
} lit_keyboards[] = {
    {"Kaldor", {.has_knobs = true, .has_macro_keys = true},
        {kaldor, kaldor_100_orva, kaldor_orva, kaldor_pro, teskor, kaldor2_mk},
        {0xFF00, 0xFF01}}, // the demo boards
    {"Kaldor Max", {.has_knobs = true, .has_macro_keys = true}, {kaldor2_max}},
    {"Kaldor TKL", {.size = keyboard_size::tenkeyless},
        {kaldor_tkl, kaldor_tkl_pro, kaldor_tkl_pro_2, kaldor2_tkl}},
    {"Kaldor Mini", {.size = keyboard_size::mini}, {kaldor2_mini, kaldor2_mini_air, kaldor2_mini_air_dongle}},
};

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

QJsonObject entry_of(const char *name, const kind &is, const QVector<led> &leds, int pid)
{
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
    const auto add = [&](const char *name, const kind &is, const QVector<led> &leds,
                         const QVector<int> &types, QVector<int> pids) {
        for (const int type : types)
            pids.append(global_func_c::get_pid(type));
        for (const int pid : pids)
            devices[QString::number(pid, 16).toUpper()] = entry_of(name, is, leds, pid);
    };
    for (const auto &[name, is, grid, types] : lit_devices)
        add(name, is, leds_of(grid), types, {});
    for (const auto &[name, form, types, further_pids] : lit_keyboards)
        add(name, keyboard, leds_of(form), types, further_pids);
    return QJsonDocument(QJsonObject{{"Devices", devices}}).toJson(QJsonDocument::Compact);
}
