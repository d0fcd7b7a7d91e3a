#include "monitor/input/dinput_controller.h"

#include "foundation/log.h"
#include "foundation/system_helpers.h"

#include <QFile>

dinput_controller_c::dinput_controller_c(listener_mgr_i *keys)
    : m_key_source(keys)
{
    m_install_timer.setSingleShot(true);
    m_install_timer.callOnTimeout(this, [this] {
        write_log("Xinput install timer, prepare to check ScpVBus driver status", false);
        plug_in();
    });
    connect(&m_vibration_timer, &QTimer::timeout, this, &dinput_controller_c::on_vibration_timer);
    if (m_key_source)
        m_key_source->attach_listener(this);
}

dinput_controller_c::~dinput_controller_c()
{
    if (m_key_source)
        m_key_source->detach_listener(this);
}

// --- devices ---

void dinput_controller_c::add_device(dinput_device_i *device)
{
    if (!device || m_sources.contains(device))
        return;
    m_sources.insert(device, {});
    refresh_device(device);
}

void dinput_controller_c::remove_device(dinput_device_i *device)
{
    if (m_sources.remove(device))
        follow_devices();
}

void dinput_controller_c::refresh_device(dinput_device_i *device)
{
    if (!m_sources.contains(device))
        return;
    m_sources[device].is_enabled = device->has_gamepad_functions();
    follow_devices();
}

void dinput_controller_c::follow_devices()
{
    if (std::ranges::none_of(m_sources, &source::is_enabled)) {
        m_install_timer.stop();
        m_vibration_timer.stop();
        m_held_usages.clear();
        m_pad.reset();
    } else if (m_pad) {
        send_state();
    } else if (!m_install_timer.isActive()) {
        plug_in();
    }
}

// --- the pad ---

void dinput_controller_c::plug_in()
{
    const QString path = get_app_dir() + native_file_name("VexlorXInput.dll");
    if (!QFile::exists(path))
        return write_log(QString("Can't find VexlorXInput.dll : %1").arg(path));
    if (!m_library)
        m_library.emplace(path, QStringList("create_vexlor_xinput"));
    if (!m_library->is_complete())
        return write_log(QString("Load %1 failed").arg(path));

    component_ptr<vexlor_xinput_i> pad(m_library->function<vexlor_xinput_i *()>("create_vexlor_xinput")());
    if (!pad)
        return write_log("Can't find create vexlor_xinput object");
    if (!pad->init(L"")) {
        write_log("Vexlor Xinput initial failed");
        return wait_for_driver();
    }
    write_log("Vexlor Xinput initial success", false);
    write_log("Prepare to plugin Vexlor Xinput device.", false);
    if (!pad->plug_in()) {
        write_log("Plugin Vexlor Xinput device failed");
        return wait_for_driver();
    }
    write_log("Plugin Vexlor Xinput device success", false);
    m_pad = std::move(pad);
    m_keys.load_key_map();
    m_vibration_timer.start(real_ms(100));
}

void dinput_controller_c::wait_for_driver()
{
    write_log("Release Vexlor Xinput", false);
    write_log("check_and_request_install_ScpVBus_driver", false);
    if (m_driver.request_install())
        m_tries_left = 60; // the user has a password to type
    if (m_tries_left == 0 || m_driver.is_refused())
        return m_driver.tell_user();
    --m_tries_left;
    write_log("Wait 1s for restart install timer.", false);
    m_install_timer.start(real_ms(1000));
}

void dinput_controller_c::on_vibration_timer()
{
    std::pair<short, short> now;
    if (m_pad->get_vibration(&now.first, &now.second) && std::exchange(m_vibration, now) != now)
        emit vibration_changed(now.first, now.second);
}

// --- input ---

void dinput_controller_c::on_device_report(dinput_device_i *device, const void *report, int length)
{
    if (!m_pad || length != sizeof(gamepad_state::report) || !m_sources.contains(device))
        return;
    memcpy(m_sources[device].report.data(), report, length);
    send_state();
}

void dinput_controller_c::on_key_down(int usage)
{
    if (!m_pad || m_keys.controls_of(usage).isEmpty())
        return;
    m_held_usages.insert(usage);
    send_state();
}

void dinput_controller_c::on_key_up(int usage)
{
    if (m_held_usages.remove(usage))
        send_state();
}

void dinput_controller_c::send_state()
{
    gamepad_state state;
    for (const source &source : std::as_const(m_sources))
        if (source.is_enabled)
            state.add_report(source.report);
    for (const int usage : std::as_const(m_held_usages))
        for (const int control : m_keys.controls_of(usage))
            state.add_control(control);
    state.send_to(*m_pad);
}
