#include "monitor/services/waves_driver_form.h"

#include "foundation/log.h"
#include "monitor/services/driver_reboot.h"
#include "platform/session.h"

namespace
{
constexpr char usual_title[] = "Audio Driver Update Process";

const struct {
    const char *button, *comment;
} texts_of_step[] = {
    {"INSTALL",
        "In order to use all of the headset features in PLEXA, please install the following Brisvane audio "
        "driver by clicking YES when prompted.\nPlease make sure the dock is connected to proceed."},
    {"START",
        "In order to use all of the headset features in PLEXA, it is required to update the currently "
        "installed Brisvane audio driver on an OS level. This will happen in 4 steps:\n1. The current and "
        "outdated driver will be uninstalled.\n2. The PC has to reboot to finish removal of the old audio "
        "driver.\n3. The new version of the audio driver will be installed.\n4. The PC has to reboot to "
        "finish installation of the new audio driver."},
    {"Reboot PC", "In order to use all of the headset features in PLEXA, Please reboot the PC now."},
};
} // namespace

waves_driver_fm_c::waves_driver_fm_c(waves_driver_i &program, step first)
    : notice_form("waves_driver_fm_c")
    , m_program(program)
    , m_step(first)
    , m_button(add_button("btn_install", ""))
{
    connect(m_button, &QPushButton::clicked, this, &waves_driver_fm_c::take_step);
    offer(usual_title, translated(texts_of_step[int(first)].comment));
    open_notice();
}

waves_driver_fm_c::~waves_driver_fm_c()
{
    detach_listener_from(&m_program, static_cast<listener_i *>(this));
}

void waves_driver_fm_c::offer(const char *title, const QString &comment)
{
    set_texts(translated(title), comment);
    m_button->setText(translated(texts_of_step[int(m_step)].button));
    m_button->setEnabled(true);
}

void waves_driver_fm_c::take_step()
{
    m_button->setEnabled(false);
    if (m_step == step::reboot)
        return restart_computer();
    attach_listener_to(&m_program, static_cast<listener_i *>(this));
    m_button->setText(translated(m_step == step::install ? "INSTALLING" : "UNINSTALLING"));
    m_step == step::install ? m_program.request_install() : m_program.request_uninstall();
}

void waves_driver_fm_c::on_install_report(int code)
{
    enum { done = 1, refused = 6, done_too = 7 };
    const char *what = m_step == step::install ? "install" : "uninstall";
    if (code != done && code != done_too) {
        write_log(code == refused ? QString("%1 waves driver failed due to the customer refuse.").arg(what)
                                  : QString("%1 waves driver failed, return code : %2.").arg(what).arg(code));
        return offer(usual_title, translated("The audio driver was not changed. Please try again."));
    }
    const QString comment =
        translated("The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.")
            .arg(translated(what));
    write_log(comment);
    set_driver_reboot_mark();
    m_step = step::reboot;
    offer("Reboot the PC", comment);
}
