#include "monitor/input/virtual_hid_link.h"

#include "foundation/log.h"
#include "foundation/system_helpers.h"

namespace
{
constexpr int patience = 20000; // ms: for the device to appear, or for the user to answer the agent
constexpr int first_pause = 20;
constexpr int longest_pause = 1000;
} // namespace

virtual_hid_link::virtual_hid_link()
    : m_client([](const QString &text) { write_log("virtual_hid_tool_c::" + text, false); })
{
    m_program.setProgram(get_app_dir() + "synthhid");
    m_program.setProcessChannelMode(QProcess::ForwardedChannels);
    m_retry.setSingleShot(true);
    connect(&m_retry, &QTimer::timeout, this, &virtual_hid_link::try_to_connect);
    connect(&m_program, &QProcess::stateChanged, this, [this](QProcess::ProcessState state) {
        if (state == QProcess::NotRunning)
            on_program_ended();
    });
}

void virtual_hid_link::open()
{
    if (m_is_open || m_retry.isActive())
        return;
    write_log("Checking Virtual HID driver install status", false);
    m_patience.setRemainingTime(patience);
    m_pause = first_pause;
    try_to_connect();
}

void virtual_hid_link::close()
{
    m_retry.stop();
    m_client.close();
    if (std::exchange(m_is_open, false))
        write_log("Virtual HID driver disconnected", false);
    const QSignalBlocker expected(m_program);
    m_program.kill(); // the system lets go of all keys of a device that leaves
    m_program.waitForFinished();
}

void virtual_hid_link::tell_user_if_hopeless()
{
    if (m_has_failed)
        m_driver.tell_user();
}

void virtual_hid_link::try_to_connect()
{
    m_is_open = m_client.open();
    if (m_is_open) {
        m_has_failed = false;
        return write_log("Virtual HID driver connect success", false);
    }
    if (m_patience.hasExpired())
        return give_up();
    m_retry.start(m_pause);
    m_pause = qMin(2 * m_pause, longest_pause);
    if (m_program.state() == QProcess::NotRunning)
        m_program.start();
}

// By itself synthhid ends only when it may not make its device.
void virtual_hid_link::on_program_ended()
{
    if (std::exchange(m_is_open, false))
        return m_client.close();
    if (m_driver.request_install()) {
        write_log("Virtual HID driver installing", false);
        m_is_installing = true;
    }
    if (m_driver.is_refused())
        write_log(m_is_installing ? "User refuse install Virtual HID driver."
                                  : "User already refuse install Virtual HID driver.",
            false);
    if (!m_is_installing || m_driver.is_refused())
        give_up();
}

void virtual_hid_link::give_up()
{
    write_log("Virtual HID driver connect failed", false);
    m_retry.stop();
    m_is_installing = false;
    m_has_failed = true;
}
