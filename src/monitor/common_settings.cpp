#include "monitor/common_settings.h"

#include "contracts/lighting.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/system_helpers.h"
#include "monitor/base/service_host.h"
#include "persistence/macro_files.h"
#include "persistence/settings.h"
#include "persistence/suite_settings.h"
#include "platform/clock.h"
#include "platform/keys.h"

#include <QDir>

namespace
{
// Double-click speeds go in steps.
constexpr double slowest_double_click = 900;
constexpr double fastest_double_click = 200;
constexpr double double_click_step = (slowest_double_click - fastest_double_click) / 11; // from 1 to 12

constexpr double a_page = 4294967295;

common_data_t read_desktop_settings(common_data_t data)
{
    const double wheel_lines = get_mouse_param(MP_WHEEL_LINES);
    mouse_common_data_t &mouse = data.mouse;
    mouse.pointer_acceleration = get_mouse_param(MP_ACCELERATION) != 0;
    mouse.pointer_trails = get_mouse_param(MP_TRAILS) != 0;
    mouse.scroll_by_page = wheel_lines == a_page;
    mouse.vertical_scroll = mouse.scroll_by_page ? 0 : quint8(quint32(wheel_lines));
    mouse.horizontal_tilt = quint8(get_mouse_param(MP_WHEEL_CHARACTERS));
    const double faster = slowest_double_click - get_mouse_param(MP_DOUBLE_CLICK);
    mouse.double_click = quint8(std::clamp(faster / double_click_step + 1, 1.0, 12.0));
    mouse.pointer_speed = quint8(int(get_mouse_param(MP_SPEED) * 0.5 - 5));

    data.keyboard.repeat_delay = quint8(get_keyboard_param(KP_DELAY));
    data.keyboard.repeat_rate = quint8(get_keyboard_param(KP_SPEED));
    const int blink = caret_blink_times.indexOf(int(get_keyboard_param(KP_CARET_BLINK)));
    if (blink >= 0)
        data.keyboard.caret_blink = quint8(blink);
    return data;
}

// The steps are coarse: a value that nobody changed stays as the desktop has it.
void write_desktop_settings(const common_data_t &now, const common_data_t &before)
{
    write_log("Apply system parameters.");
    const mouse_common_data_t &mouse = now.mouse;
    if (mouse.horizontal_tilt != before.mouse.horizontal_tilt)
        set_mouse_param(MP_WHEEL_CHARACTERS, mouse.horizontal_tilt);
    if (mouse.double_click != before.mouse.double_click)
        set_mouse_param(MP_DOUBLE_CLICK, slowest_double_click - double_click_step * (mouse.double_click - 1));
    if (mouse.pointer_speed != before.mouse.pointer_speed)
        set_mouse_param(MP_SPEED, 2 * qint8(mouse.pointer_speed) + 10);
    if (mouse.pointer_acceleration != before.mouse.pointer_acceleration)
        set_mouse_param(MP_ACCELERATION, mouse.pointer_acceleration);
    if (mouse.pointer_trails != before.mouse.pointer_trails)
        set_mouse_param(MP_TRAILS, mouse.pointer_trails);
    if (mouse.scroll_by_page != before.mouse.scroll_by_page
        || mouse.vertical_scroll != before.mouse.vertical_scroll)
        set_mouse_param(MP_WHEEL_LINES, mouse.scroll_by_page ? a_page : mouse.vertical_scroll);

    const kernel_kb_common_data_t &keyboard = now.keyboard;
    if (keyboard.repeat_delay != before.keyboard.repeat_delay)
        set_keyboard_param(KP_DELAY, keyboard.repeat_delay);
    if (keyboard.repeat_rate != before.keyboard.repeat_rate)
        set_keyboard_param(KP_SPEED, keyboard.repeat_rate);
    if (keyboard.caret_blink != before.keyboard.caret_blink
        && keyboard.caret_blink < caret_blink_times.size())
        set_keyboard_param(KP_CARET_BLINK, caret_blink_times[keyboard.caret_blink]);
    write_log("Apply system parameters finish.");
}

// They name the keys of an American keyboard: Ctrl+Z is to be Ctrl+Z on the user's, too.
QVector<macro_group_t> load_delivered_macros()
{
    QVector<macro_group_t> groups;
    load_macro_dat(get_default_file("macro_list.dat"), groups);
    const QMap<quint8, quint8> letters = find_letter_keys();
    for (macro_group_t &group : groups)
        for (macro_record_t &macro : group.macros)
            for (macro_key_info_t &key : macro.keys)
                key.key_map = letters.value(key.key_map, key.key_map);
    return groups;
}
} // namespace

common_settings::common_settings(service_host &host)
    : m_host(host)
    , m_macros(data.macros, [this](const QVector<macro_group_t> &file) {
        if (m_macros.take_over(file))
            send();
    })
{
    m_thread.setMaxThreadCount(1); // one after the other
    m_joined_timer.setSingleShot(true);
    connect(&m_joined_timer, &QTimer::timeout, this, [this] {
        m_macros.save();
        send();
    });
    m_expiry_timer.setSingleShot(true);
    connect(&m_expiry_timer, &QTimer::timeout, this,
        [this] { m_thread.start([this] { m_pool.drop_expired(now_ms()); }); });
    connect(&host, &service_host::gui_connected, this, [this] { m_told.reset(); });
    connect(&host.clients, &CIPC_Server::client_left, this, [](int channel) {
        if (channel == IPC_GUI)
            take_back_tried_settings(); // the window may have crashed
    });
    host.clients.on_command(IPC_GUI, CSC_APPLY_SETTINGS, this,
        [this](const client_request &request) { take_over(request.record.text()); });
    host.clients.on_command(
        IPC_GUI, CSC_UPDATE_MACRO_LIST, this, [this](const client_request &) { m_macros.save(); });
}

void common_settings::on_macros_joined()
{
    constexpr int delay = 500; // ms; several devices may come at once
    m_joined_timer.start(real_ms(delay));
}

template <class Work, class Then> void common_settings::run_beside(Work work, Then then)
{
    m_thread.start([this, work, then]() mutable {
        const auto result = work();
        QMetaObject::invokeMethod(
            this, [then, result] { then(result); }, Qt::QueuedConnection);
    });
}

void common_settings::load()
{
    read_setting(suite_settings_path(), "TimerDatas", data.timers);
    take_back_tried_settings();
    m_keeper = std::make_unique<input_settings_keeper>();
    read_desktop();

    const QString path = user_macro_path();
    QDir().mkpath(global_func_c::get_macro_path());
    QFile::remove(global_func_c::get_macro_path() + "macro_history.dat"); // of earlier versions
    if (!QFile::exists(path)) {
        write_log("Create default macro file : " + path);
        save_macro_dat(path, load_delivered_macros());
    }
    write_log("Loading macro file version");
    const bool is_read = open_macro_list(path, data.macros);
    write_log(is_read ? "Load macro dat success." : "Load macro dat failed.");
    if (!is_read) // the delivered ones are better than none
        data.macros = load_delivered_macros();
    m_macros.known = data.macros;
}

void common_settings::read_desktop()
{
    data.desktop = read_desktop_settings(data.desktop);
    save();
}

void common_settings::save() const
{
    settings_file file(suite_settings_path());
    file.write("MouseCommonData", data.desktop.mouse);
    file.write("KBCommonData", data.desktop.keyboard);
    file.write("TimerDatas", data.timers);
    file.save_later();
}

void common_settings::send(std::function<void()> then)
{
    if (!m_host.clients.is_gui_connected())
        return;
    run_beside([this, data = data] { return m_pool.share("MONITOR", write_common_data(data)); },
        [this, then, sent = data](const QString &key) {
            if (sent != data) // they would undo what the window has just applied
                return send(then);
            if (!m_told && !key.isEmpty())
                m_told = sent;
            m_host.kernel.send_data(IPC_GUI, MSC_GET_ALL_DATA, key);
            m_expiry_timer.start(real_ms(61000));
            if (then)
                then();
        });
}

// What the window has changed is saved, and the desktop is set to what differs; damaged data change nothing.
void common_settings::take_over(const QString &key)
{
    write_log("(CIPC_Server)only monitor apply");
    if (orva_effect_controller_i *effects = m_host.kernel.effect_controller())
        effects->load_brightness();
    run_beside([key] { return read_common_data(read_share_memory(key)); },
        [this](const std::optional<common_data_set> &sent) {
            const auto unlock = [this] { m_host.kernel.send_data(IPC_GUI, MSC_PLEXA_UNLOCK, {}); };
            if (!sent || !m_told) {
                write_log("The common settings cannot be taken over, nothing is changed");
                return unlock();
            }
            const common_data_t before = data.desktop;
            data = merge_common_data(*m_told, *sent, data);
            m_told = sent;
            save();
            m_macros.save();
            write_desktop_settings(data.desktop, before);
            send(unlock); // which first tells how things are now
        });
}
