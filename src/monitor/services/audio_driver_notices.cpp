#include "monitor/services/audio_driver_notices.h"

#include "foundation/log.h"
#include "kit/popup_frame.h"
#include "kit/style.h"
#include "monitor/services/driver_reboot.h"
#include "platform/audio.h"
#include "platform/processes.h"
#include "platform/session.h"

#include <QCoreApplication>
#include <QLabel>
#include <QTimer>
#include <QVBoxLayout>

namespace
{
QString translated(const char *english)
{
    return QCoreApplication::translate("waves_driver_fm_c", english);
}

// A text above a button. The form is shown once the caller has returned, and deleted when it is closed.
QWidget *open_form(
    const char *name, const QString &title, const QString &text, const char *button_name, const char *caption)
{
    auto *form = new QWidget;
    form->setObjectName(name);
    form->setMinimumWidth(560);
    auto *comment = new QLabel(text);
    comment->setObjectName("lb_comment");
    comment->setWordWrap(true);
    auto *button = new QPushButton(translated(caption));
    button->setObjectName(button_name);
    button->setMinimumWidth(120);
    set_look(button, "action");
    auto *layout = new QVBoxLayout(form);
    layout->setContentsMargins(24, 24, 24, 24);
    layout->setSpacing(24);
    layout->addWidget(comment);
    layout->addWidget(button, 0, Qt::AlignCenter);
    QTimer::singleShot(0, form, [form, title] {
        popup_frame frame;
        frame.set_buttons(false, false);
        frame.run(form, title);
        form->setParent(nullptr);
        form->deleteLater();
    });
    return form;
}

void open_sound_settings(bool of_speaker)
{
    if (!start_detached("pavucontrol", {of_speaker ? "--tab=3" : "--tab=4"})
        && !start_detached("gnome-control-center", {"sound"}))
        start_detached("systemsettings", {"kcm_pulseaudio"});
}
} // namespace

audio_driver_notices::~audio_driver_notices()
{
    if (m_reports)
        m_reports->detach_listener(this);
}

void audio_driver_notices::show_install()
{
    show_step(step::install, "INSTALL",
        "In order to use all of the headset features in PLEXA, please install the following Brisvane audio "
        "driver by clicking YES when prompted.\nPlease make sure the dock is connected to proceed.");
}

void audio_driver_notices::show_update()
{
    show_step(step::uninstall, "START",
        "In order to use all of the headset features in PLEXA, it is required to update the currently "
        "installed Brisvane audio driver on an OS level. This will happen in 4 steps:\n1. The current and "
        "outdated driver will be uninstalled.\n2. The PC has to reboot to finish removal of the old audio "
        "driver.\n3. The new version of the audio driver will be installed.\n4. The PC has to reboot to "
        "finish installation of the new audio driver.");
}

void audio_driver_notices::show_reboot()
{
    show_step(step::reboot, "Reboot PC",
        "In order to use all of the headset features in PLEXA, Please reboot the PC now.");
}

void audio_driver_notices::show_step(step next, const char *button, const char *text)
{
    if (m_driver_form)
        return;
    m_step = next;
    m_driver_form = open_form("waves_driver_fm_c", translated("Audio Driver Update Process"),
        translated(text), "btn_install", button);
    connect(m_driver_form->findChild<QPushButton *>(), &QPushButton::clicked, this,
        &audio_driver_notices::take_step);
}

void audio_driver_notices::take_step()
{
    auto *button = m_driver_form->findChild<QPushButton *>();
    button->setEnabled(false);
    if (m_step == step::reboot)
        return restart_computer();
    m_reports = query<listener_mgr_i>(&m_program);
    m_reports->attach_listener(this);
    button->setText(translated(m_step == step::install ? "INSTALLING" : "UNINSTALLING"));
    m_step == step::install ? m_program.request_install() : m_program.request_uninstall();
}

void audio_driver_notices::on_install_report(int code)
{
    const char *what = m_step == step::install ? "install" : "uninstall";
    if (code == 6)
        return write_log(QString("%1 waves driver failed due to the customer refuse.").arg(what));
    if (code != 1 && code != 7)
        return write_log(QString("%1 waves driver failed, return code : %2.").arg(what).arg(code));
    set_driver_reboot_mark();
    m_step = step::reboot;
    if (!m_driver_form)
        return;
    m_driver_form->findChild<QLabel *>()->setText(
        translated("The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.")
            .arg(translated(what)));
    auto *button = m_driver_form->findChild<QPushButton *>();
    button->setText(translated("Reboot PC"));
    button->setEnabled(true);
}

void audio_driver_notices::show_disabled(
    const QString &headset, bool speaker, bool, const QString &title, const QString &text)
{
    if (m_device_form)
        return;
    m_device_form = open_form("mic_enable_fm_c", title, text, "btn_open", "OPEN");
    auto *button = m_device_form->findChild<QPushButton *>();
    auto *audio = new audio_control(m_device_form);
    const auto is_mended = [audio, headset] {
        return std::ranges::none_of(
            audio->devices(audio_end::speaker) + audio->devices(audio_end::microphone),
            [&](const audio_device &device) {
                return !device.is_enabled && device.name.contains(headset, Qt::CaseInsensitive);
            });
    };
    connect(audio, &audio_control::device_changed, button,
        [=] { button->setText(translated(is_mended() ? "FINISH" : "OPEN")); });
    connect(button, &QPushButton::clicked,
        [=] { is_mended() ? void(button->window()->close()) : open_sound_settings(speaker); });
}
