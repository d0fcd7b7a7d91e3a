#include "devices/keyboards/smart_key_panel.h"

#include "contracts/monitor_kernel.h"
#include "contracts/volume.h"
#include "foundation/log.h"

namespace
{
constexpr int last_function = 29;
constexpr int profile_slot = 4; // whatever its function, the keyboard takes the profile's colour from there

constexpr int function_at(int slot)
{
    return 3 + 4 * slot;
}
} // namespace

void put_color(QByteArray &record, int at, const QColor &color)
{
    const char bytes[] = {char(color.red()), char(color.green()), char(color.blue())};
    record.replace(at, sizeof bytes, bytes, sizeof bytes);
}

smart_key_panel::smart_key_panel(monitor_device_c &device, const pro_keyboard_model &model, rules given)
    : device_face<keydeck_listener_i>(&device, false)
    , m_device(device)
    , m_model(model)
    , m_rules(std::move(given))
    , m_bound(model.smart_keys.size())
{
    if (model.smart_keys.isEmpty())
        return;
    QObject::connect(&device, &monitor_device_c::became_ready, &m_connections, [this] { bind(); });
    for (const auto change : {&monitor_device_c::apply_finished, &monitor_device_c::reset_finished,
             &monitor_device_c::profile_switched})
        QObject::connect(&device, change, &m_connections, [this] { bind(); });
    QObject::connect(&device, &monitor_device_c::leaving, &m_connections, [this] { unbind(); });
}

keydeck_mgr_i *smart_key_panel::manager() const
{
    return m_device.kernel() ? m_device.kernel()->keydeck_mgr() : nullptr;
}

QVector<int> smart_key_panel::functions(int profile) const
{
    const QByteArray record = m_rules.function_keys(profile);
    QVector<int> found;
    for (const int id : m_model.smart_keys) {
        const key_row *key = m_model.keys.find(id);
        const bool may_be_smart = key && key->second && key->second->takes_smart_function;
        const quint16 code = may_be_smart ? m_model.keys.read(record, *key->second).code : 0;
        found.append(function_code::type_of(code) == function_code::smart_key ? quint8(code) : 0);
    }
    return found;
}

void smart_key_panel::bind()
{
    unbind();
    if (!manager())
        return;
    const int profile = m_device.current_profile();
    m_bound = functions(profile);
    const QVector<int> wanted = m_bound + m_rules.always_bound;
    for (const int function : wanted)
        if (function > 0 && function <= last_function)
            manager()->add_key(function, this);
    for (int function = SKF_PROFILE1; function <= SKF_CYCLE_PROFILE; ++function)
        if (wanted.contains(function))
            manager()->set_function_value(
                function, function == SKF_CYCLE_PROFILE ? profile : function == SKF_PROFILE1 + profile, this);
    m_rules.on_change();
}

void smart_key_panel::unbind()
{
    if (manager())
        manager()->remove_key_from_all(this);
}

void smart_key_panel::on_key(int function, int state, bool is_click)
{
    if (!manager())
        return;
    auto *volume = query<volume_control_i>(m_device.kernel());
    if (function == SKF_VEXLOR && is_click)
        m_device.kernel()->open_plexa();
    else if (function == SKF_MUTE_MIC && is_click && volume)
        volume->set_muted(VT_MICROPHONE, !volume->is_muted(VT_MICROPHONE));
    else if (function == SKF_INSTANT_CALL || function == SKF_INSTANT_MSG || function == SKF_STREAMING)
        manager()->set_function_value(function, state, this);
}

// --- colours ---

void smart_key_panel::on_skf_color_changed(int function, QColor color)
{
    m_colors[function] = color;
    if (m_bound.contains(function))
        m_rules.on_change();
}

void smart_key_panel::on_skf_color_setting_changed(int function, QColor color)
{
    if (!m_rules.on_profile_color)
        return;
    write_log(QString("%1 on_skf_color_setting_changed function:%2, R:%3,G:%4,B:%5")
                  .arg(m_model.tag)
                  .arg(function)
                  .arg(color.red())
                  .arg(color.green())
                  .arg(color.blue()),
        false);
    if (function >= SKF_PROFILE1 && function <= SKF_PROFILE5)
        m_rules.on_profile_color(function - SKF_PROFILE1, color);
}

QVector<smart_key_panel::light> smart_key_panel::lights() const
{
    QMap<int, bool> active = manager() ? manager()->get_active_map() : QMap<int, bool>();
    for (int profile = 0; profile < profile_count; ++profile)
        active[SKF_PROFILE1 + profile] = profile == m_device.current_profile();
    active[SKF_CYCLE_PROFILE] = true;
    QVector<light> all;
    for (const int function : m_bound)
        all.append({active.value(function), m_colors.value(function, Qt::black)});
    return all;
}

void smart_key_panel::light_up(QVector<QColor> &leds) const
{
    for (int slot = 0; const light &own : lights()) {
        const int key = m_model.smart_keys[slot];
        leds[m_model.first_smart_led + slot++] = own.is_active ? own.color
            : key                                              ? leds.value(m_model.leds.indexOf(key))
                                                               : Qt::black;
    }
}

QByteArray smart_key_panel::with_functions(QByteArray slot_record, int profile) const
{
    for (int slot = 0; const int function : functions(profile)) {
        const int shown = slot == profile_slot ? SKF_PROFILE1 + profile : function;
        slot_record[function_at(slot)] = char(function);
        if (manager() && shown > 0 && shown <= last_function)
            if (const QColor color = manager()->get_function_color(shown); color.isValid())
                put_color(slot_record, function_at(slot) + 1, color);
        ++slot;
    }
    return slot_record;
}

QByteArray smart_key_panel::with_profile_color(QByteArray slot_record, int profile, const QColor &color) const
{
    for (int slot = 0; slot < m_model.smart_keys.size(); ++slot)
        if (slot == profile_slot || slot_record.at(function_at(slot)) == SKF_PROFILE1 + profile)
            put_color(slot_record, function_at(slot) + 1, color);
    return slot_record;
}
