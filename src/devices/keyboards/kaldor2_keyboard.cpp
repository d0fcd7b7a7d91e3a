#include "devices/keyboards/kaldor2_keyboard.h"

#include "contracts/effect_setting.h"
#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "devices/keyboards/pro_transfer.h"
#include "devices/keyboards/recorded_macro.h"
#include "foundation/log.h"
#include "persistence/macro_sync.h"

using enum pro_keyboard_model::record;
using enum pro_keyboard_model::kaldor2_kind;

namespace
{
constexpr const char *recording_name = "Live Record ";

bool send_smart_lights(device_link &device, const QByteArray &report)
{
    report_rules rules = pro_transfer::rules;
    rules.status_delay = 20;
    device.set_feature(report, rules);
    return true;
}

QByteArray smart_report_of_max(const QVector<smart_key_panel::light> &lights)
{
    QByteArray report = QByteArray("\x14\x80").leftJustified(128, 0);
    for (int slot = 0; slot < lights.size(); ++slot) {
        report[4 + 4 * slot] = lights[slot].is_active;
        put_color(report, 5 + 4 * slot, lights[slot].color);
    }
    return report;
}

QByteArray smart_report_of_mini(const QVector<smart_key_panel::light> &lights)
{
    QByteArray report = QByteArray("\x13\x7B\x1E").leftJustified(123, 0);
    for (int slot = 0; slot < lights.size(); ++slot) {
        report[3 + 4 * slot] = char(lights[slot].is_active ? 0xA0 + slot : 0);
        put_color(report, 4 + 4 * slot, lights[slot].color);
    }
    return report;
}
} // namespace

kaldor2_keyboard_c::kaldor2_keyboard_c(const pro_keyboard_model &model)
    : pro_keyboard_c(model)
    , device_face<msg_observer_i>(this, model.kaldor2 == kaldor2_max)
    , m_smart_lights(m_worker, {.gap = 50, .send = send_smart_lights})
{
    if (is_mini())
        m_light.face().set_counts(model.cells.size(), 3);
    if (!is_max())
        return;
    for (QByteArray &colors : m_tables[smart_colors])
        colors.replace(3, 2, "\x1E\x1E");
    connect(this, &monitor_device_c::leaving, this, [this] {
        if (message_center())
            message_center()->remove_observer_all(this);
    });
}

bool kaldor2_keyboard_c::is_max() const
{
    return m_model.kaldor2 == kaldor2_max;
}

bool kaldor2_keyboard_c::is_mini() const
{
    return m_model.kaldor2 == kaldor2_mini;
}

message_center_i *kaldor2_keyboard_c::message_center()
{
    auto *owner = query<message_center_owner_i>(kernel());
    return owner ? owner->get_message_center() : nullptr;
}

// --- reading and writing ---

// Lists that lack keys were written for another keyboard.
void kaldor2_keyboard_c::load_settings()
{
    const auto before = m_key_colors;
    pro_keyboard_c::load_settings();
    if (!is_mini() && m_key_colors.first().value(0).size() < m_model.cells.lastKey())
        m_key_colors = before;
}

void kaldor2_keyboard_c::after_read_device_info()
{
    name_recordings();
    refresh_smart_records();
    pro_keyboard_c::after_read_device_info();
    write_smart_record(smart_colors, 0);
    if (!is_max() || !message_center())
        return;
    message_center()->remove_observer_all(this); // a reset reads once more
    message_center()->add_observer(window_has_closed, this); // users change smart functions in it
    write_log("[max]add_observer success", false);
}

bool kaldor2_keyboard_c::read_state(record_reader &in)
{
    if (!pro_keyboard_c::read_state(in))
        return false;
    for (int profile = 0; const QByteArray &light : std::as_const(m_tables[backlight]))
        m_own_themes[profile++] =
            light[m_model.effect_at] == char(page_effect::fully_lit) ? light[m_model.common_state_at] : 0;
    refresh_smart_records();
    return true;
}

// An apply brings the Max the colours of all profiles, changed or not.
void kaldor2_keyboard_c::write_changes()
{
    pro_keyboard_c::write_changes();
    for (int profile = 0; is_max() && is_busy() && profile < profile_count; ++profile)
        m_worker.run(set_features(
            {m_model.tables[smart_colors].block.sealed(m_tables[smart_colors][profile], profile)}));
}

void kaldor2_keyboard_c::after_driver_reset()
{
    pro_keyboard_c::after_driver_reset();
    refresh_smart_records();
    if (is_max())
        write_smart_record(smart_colors, 0);
}

void kaldor2_keyboard_c::on_recviving_flipshift(char key_state)
{
    if (!is_max())
        write_log(QString("void kaldor2_%1_device_c::on_recviving_flipshift(char f_key_active) %2")
                      .arg(is_mini() ? "mini" : "mk")
                      .arg(int(key_state)),
            false);
    pro_keyboard_c::on_recviving_flipshift(key_state);
}

// --- what the user does on the keyboard ---

void kaldor2_keyboard_c::on_hid_report(const QByteArray &bytes)
{
    constexpr int report_id = 3;
    if (bytes.size() != function_report_size || (is_mini() && bytes[0] != char(report_id)))
        return;
    const function_report report{bytes, 0};
    switch (report.function()) {
    case 0x04:
        if (is_max() && report.at(5) == recording_done)
            read_recording(report.at(3), report.at(4));
        return;
    case 0xF3:
        if (is_mini())
            write_log(QString("status:%1").arg(report.at(6)), false);
        if (!m_model.smart_keys.isEmpty())
            m_smart_keys.on_key(report.value(), report.at(6), report.at(6) == (is_max() ? 1 : 0));
        return;
    }
    pro_keyboard_c::on_hid_report(bytes);
}

void kaldor2_keyboard_c::on_effect_report(quint8 effect, quint8 theme)
{
    constexpr int users_theme = 11;
    if (effect == mode() && theme == light_value(m_model.common_state_at))
        return;
    if (const qint8 own = m_own_themes[current_profile()]; theme == users_theme && own)
        theme = quint8(own);
    if (m_model.kaldor2 != kaldor2_mk || effect == page_effect::fully_lit)
        follow_light(m_model.common_state_at, theme);
    follow_light(m_model.effect_at, effect);
    send_to_gui(MSC_GET_BACK_EFFECT, write_all(light_record()));
    m_light.apply();
}

// --- macros that were recorded on the keyboard ---

// A recorded macro that could not be read has no keys, and gets no name.
void kaldor2_keyboard_c::name_recordings()
{
    for (int profile = 0; is_max() && profile < profile_count; ++profile)
        visit_macros(profile, [](const key_entry &entry, kaldor_macro_t &macro, char) {
            if (entry.record != macro_keys || macro.member_name[0] || (!macro.units[0] && !macro.units[1]))
                return;
            kb_macro_layout.set_name(recording_name, &macro);
            write_log(QString("[max]copy_macro_list key:%1 name:%2").arg(macro.key_index).arg(recording_name),
                false);
        });
}

void kaldor2_keyboard_c::read_recording(int wire, int layer)
{
    const key_entry *entry = m_model.macro_key(wire, layer);
    if (!entry)
        return;
    m_worker.run(
        [&model = m_model, profile = current_profile(), entry](
            device_link &device) { return pro_transfer::read_macro(device, model, profile, *entry); },
        [this, profile = current_profile(), entry](
            const kaldor_macro_t &macro) { keep_recording(profile, *entry, macro); });
}

void kaldor2_keyboard_c::keep_recording(int profile, const key_entry &entry, const kaldor_macro_t &recorded)
{
    take_recording(profile, entry, recorded);
    kaldor_macro_t &macro = m_macros[profile][entry.macro_slot()];
    QVector<macro_group_t> *list = kernel() ? kernel()->macro_list() : nullptr;
    if (!macro.units[0] && !macro.units[1]) // the keyboard still has it
        return write_log("The recorded macro cannot be read");
    kb_macro_layout.set_name(recording_name, &macro);
    if (!list)
        return;
    if (sync_kb_macro_to_database(*list, macro, 0))
        write_changes();
    kernel()->on_macros_joined(this);
    write_log(QString("[max]on_live_recording_end read Macro group: %1, name: %2")
                  .arg(kb_macro_layout.group(&macro), kb_macro_layout.name(&macro)),
        false);
    send_to_gui(MSC_MACRO_LIVE_RECORD, write_all(macro));
}

// --- smart keys ---

smart_key_panel::rules kaldor2_keyboard_c::smart_key_rules()
{
    smart_key_panel::rules rules = {
        .function_keys = [this](int profile) { return m_tables[function_keys][profile]; },
        .on_change =
            [this] {
                show_smart_keys(false);
                m_light.compose_again(); // an effect that rests brings no frame
            }};
    if (!is_mini())
        return rules;
    rules.always_bound = {
        SKF_PROFILE1, SKF_PROFILE2, SKF_PROFILE3, SKF_PROFILE4, SKF_PROFILE5, SKF_CYCLE_PROFILE};
    rules.on_profile_color = [this](int profile, const QColor &color) {
        QByteArray &record = m_tables[smart_slots][profile];
        record = m_smart_keys.with_profile_color(record, profile, color);
        write_smart_record(smart_slots, profile);
    };
    return rules;
}

// The keyboard keeps colours for the time without the suite: the Mini those of all its smart keys, the Max
// those of the five profiles.
void kaldor2_keyboard_c::refresh_smart_records()
{
    constexpr int profile_colors_at = 24;
    for (int profile = 0; profile < profile_count; ++profile)
        if (is_mini())
            m_tables[smart_slots][profile] =
                m_smart_keys.with_functions(m_tables[smart_slots][profile], profile);
        else if (is_max() && m_smart_keys.manager())
            put_color(m_tables[smart_colors][0], profile_colors_at + 3 * profile,
                m_smart_keys.manager()->get_function_color(SKF_PROFILE1 + profile));
}

void kaldor2_keyboard_c::write_smart_record(pro_keyboard_model::record record, int profile)
{
    if (!m_tables[record].isEmpty())
        m_worker.run([block = m_model.tables[record].block, profile, bytes = m_tables[record][profile]](
                         device_link &device) { device.write_record(block, profile, bytes); });
}

void kaldor2_keyboard_c::on_msg_notify(uint id, QByteArray)
{
    write_log(QString("[max]on_msg_notify %1").arg(id), false);
    if (id != window_has_closed || !is_ready() || is_busy())
        return;
    refresh_smart_records();
    write_smart_record(smart_colors, 0);
}

void kaldor2_keyboard_c::show_smart_keys(bool even_if_shown)
{
    const bool is_own_effect = mode() == page_effect::fully_lit || mode() == page_effect::color_wave;
    if (is_own_effect && !m_model.smart_keys.isEmpty() && m_smart_keys.manager())
        m_smart_lights.show(
            (is_max() ? smart_report_of_max : smart_report_of_mini)(m_smart_keys.lights()), even_if_shown);
}

// --- light ---

light_plan kaldor2_keyboard_c::plan()
{
    const light_plan wanted = pro_keyboard_c::plan();
    // Effects take their colours from the upper row; the Mini has none, and gives those of the row of Tab.
    const auto [first, last] = is_mini() ? std::pair(45, 59) : std::pair(1, 16);
    const QMap<int, QColor> all = describe_keys().colors;
    QVector<QColor> colors;
    for (int key = first; key <= last; ++key)
        colors.append(all[key]);
    m_light.face().set_colors(colors);
    show_smart_keys(true);
    return wanted;
}

QByteArray kaldor2_keyboard_c::compose(const orva_device_base_c::zone_map &zones)
{
    QMap<int, QColor> colors = key_colors(zones);
    // The effects that go across devices know no palm rest: it shows the lowest key above each of its LEDs.
    for (const int light : mode() == page_effect::orva ? m_model.palm_lights : QVector<int>()) {
        const QPoint cell = m_model.cells[light];
        const int above = m_model.cells.key(cell - QPoint(0, 1), m_model.cells.key(cell - QPoint(0, 2)));
        colors[light] = colors.value(above, Qt::black);
    }
    QVector<QColor> leds = m_model.led_colors(colors);
    m_smart_keys.light_up(leds);
    return m_model.frame_of(leds);
}
