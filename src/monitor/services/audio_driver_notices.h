#pragma once

#include "contracts/audio_driver.h"
#include "contracts/audio_parameters.h"
#include "foundation/listener.h"

#include <QPointer>
#include <QPushButton>

// The pop-ups that lead the user through installing the audio driver, and to a sound device that is off.
class audio_driver_notices final : public QObject,
                                   public audio_driver_notice_i,
                                   public listener_i,
                                   public waves_driver_installer_listener_i
{
public:
    explicit audio_driver_notices(waves_control_i &program)
        : m_program(program)
    {
    }
    ~audio_driver_notices() override;

    void *query_interface(const guid &id) override
    {
        return find_interface<audio_driver_notice_i, waves_driver_installer_listener_i>(this, id);
    }
    void release() override { delete this; }
    void on_mgr_released(listener_mgr_i *) override { m_reports = nullptr; }

    void show_install() override;
    void show_update() override;
    void show_reboot() override;
    void show_disabled(const QString &headset, bool speaker, bool microphone, const QString &title,
        const QString &text) override;
    void on_install_report(int code) override;

private:
    enum class step { install, uninstall, reboot };
    void show_step(step next, const char *button, const char *text);
    void take_step();

    waves_control_i &m_program;
    listener_mgr_i *m_reports = nullptr;
    step m_step = step::install;
    QPointer<QWidget> m_driver_form, m_device_form;
};
