#pragma once

#include "contracts/audio_driver.h"
#include "foundation/listener.h"
#include "monitor/services/notice_form.h"

// Leads the user through one step towards a working audio driver, and on to the restart that follows it.
class waves_driver_fm_c final : public notice_form, public waves_driver_installer_listener_i
{
public:
    enum class step { install, uninstall, reboot };

    waves_driver_fm_c(waves_driver_i &program, step first);
    ~waves_driver_fm_c() override;

    void *query_interface(const guid &id) override
    {
        return id == waves_driver_installer_listener_i::iid
            ? static_cast<waves_driver_installer_listener_i *>(this)
            : notice_form::query_interface(id);
    }
    void release() override { }
    void on_install_report(int code) override;

private:
    void offer(const char *title, const QString &comment);
    void take_step();

    waves_driver_i &m_program;
    step m_step;
    QPushButton *const m_button;
};
