#include "keydeck/core/smart_function.h"

#include "foundation/ui_text.h"
#include "keydeck/core/function_storage.h"
#include "keydeck/core/manager.h"
#include "persistence/stream.h"
#include "platform/clock.h"

smart_function::smart_function(const smart_key_row &row, keydeck_mgr_c &manager)
    : m_manager(manager)
    , m_row(row)
    , m_settings(row.defaults)
{
    m_send_timer.setSingleShot(true);
    connect(&m_send_timer, &QTimer::timeout, this, &smart_function::send_settings);
}

QString smart_function::segment_name() const
{
    const QString word =
        m_row.source == function_source::load ? m_row.group : QString(m_row.group).remove('_');
    return word + (m_manager.get_side() == SK_PLEXA ? "Plexa" : "Monitor");
}

QString smart_function::get_name()
{
    if (m_row.source == function_source::update)
        return "Plexa";
    const QString text = get_ui_text(m_row.name);
    if (m_row.source == function_source::profile)
        return text + ' ' + QString::number(m_row.id);
    return (m_row.source == function_source::battery ? "Vexlor " : "")
        + (text.isEmpty() ? segment_name() : text);
}

QString smart_function::get_detail()
{
    return m_row.id == SKF_GPU_USAGE
        ? " (" + get_ui_text(1030).replace("%1", "AMD").replace("%2", "Nvidia") + ")"
        : QString();
}

// Settings

void smart_function::reset_to_default()
{
    edit({m_row.defaults.levels, m_row.defaults.app, m_settings.reading});
}

void smart_function::edit(const function_settings &settings)
{
    constexpr int pause_after_edits = 300;
    if (settings == m_settings)
        return;
    take_over(settings);
    m_row.sends_at_once ? send_settings() : m_send_timer.start(real_ms(pause_after_edits));
}

void smart_function::take_over(const function_settings &settings)
{
    const QColor color = settings.levels.first().color;
    const bool has_new_color = color != std::exchange(m_settings, settings).levels.first().color;
    emit settings_changed();
    refresh();
    if (has_new_color && m_row.source == function_source::profile)
        for (keydeck_listener_i *keyboard : QVector(m_keyboards))
            keyboard->on_skf_color_setting_changed(m_row.id, color);
}

void smart_function::send_waiting_edit()
{
    if (m_send_timer.isActive())
        send_settings();
}

void smart_function::send_settings()
{
    m_send_timer.stop();
    QByteArray data;
    QDataStream out(&data, QIODevice::WriteOnly);
    out.setVersion(record_stream_version);
    write_settings(m_row, m_settings, out);
    send_to_twin(SKM_SETTINGS, data);
}

void smart_function::send_to_twin(keydeck_msg_type_e type, const QByteArray &data)
{
    if (m_manager.has_twin())
        m_manager.send(quint16(m_row.id), type, m_pool.share(segment_name(), data));
}

void smart_function::on_message(quint32 type, QDataStream &data)
{
    if (function_settings read = m_settings; type == SKM_SETTINGS && read_settings(m_row, read, data))
        take_over(read);
    else if (type == SKM_FUNC_STATE)
        on_twin_state(data);
}

// Keys

void smart_function::add_listener(keydeck_listener_i *keyboard)
{
    if (m_keyboards.contains(keyboard))
        return;
    m_keyboards.append(keyboard);
    on_bound(keyboard);
    if (m_manager.get_side() == SK_MONITOR && !std::exchange(m_is_running, true))
        start_function();
    refresh();
}

void smart_function::remove_listener(keydeck_listener_i *keyboard)
{
    m_keyboards.removeOne(keyboard);
    m_manager.animator().forget({m_row.id, keyboard});
    if (!m_keyboards.isEmpty() || !std::exchange(m_is_running, false))
        return;
    stop_function();
    m_manager.set_function_active(m_row.id, false);
}

void smart_function::remove_listeners()
{
    while (!m_keyboards.isEmpty())
        remove_listener(m_keyboards.last());
}

void smart_function::set_value(int value, keydeck_listener_i *)
{
    QTimer::singleShot(0, this, [this, value] {
        for (keydeck_listener_i *keyboard : QVector(m_keyboards))
            if (m_keyboards.contains(keyboard))
                keyboard->on_skf_value_changed(m_row.id, value);
    });
}

void smart_function::refresh()
{
    if (!m_is_running)
        return;
    m_manager.set_function_active(m_row.id, is_active());
    for (keydeck_listener_i *keyboard : std::as_const(m_keyboards))
        if (is_lit(keyboard))
            m_manager.animator().show({m_row.id, keyboard}, look(keyboard));
        else
            m_manager.animator().darken({m_row.id, keyboard});
}
