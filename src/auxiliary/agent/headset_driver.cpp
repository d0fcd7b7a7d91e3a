#include "auxiliary/agent/headset_driver.h"

#include "auxiliary/common/suite_programs.h"
#include "contracts/agent_request.h"
#include "foundation/chip_headsets.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "foundation/ui_text.h"
#include "hid/hid_requests.h"
#include "kit/popup_frame.h"
#include "platform/clock.h"
#include "platform/device_watcher.h"
#include "platform/system_setup.h"
#include "ui_driver_request.h"

#include <QtConcurrent>

namespace
{
enum text : int {
    window_title = 3640,
    explanation = 3642,
    installing = 3643,
    please_reboot = 3644,
    tool_missing = 3645,
    driver_missing = 3646,
    has_failed = 3647,
};

// The Tobu Orva has a mode for game consoles, with another id, in which the driver does not find it.
bool leave_console_mode(int type)
{
    const QString name = global_func_c::get_disp_name(type);
    const quint16 console_id = global_func_c::get_updating_pid(type);
    hid_device *headset = attached_devices(maker_vendor_id, console_id).isEmpty()
        ? nullptr
        : open_handle(maker_vendor_id, console_id, 0x01, 0x0C, 3);
    if (!headset)
        return true;
    write_log(QString("%1 is on PS4 mode, try to switch to PC mode.").arg(name));
    const unsigned char to_computer[16] = {0x01, 0x41, 0x43};
    const bool is_sent = hid_write(headset, to_computer, sizeof to_computer) >= 0;
    if (is_sent)
        sleep_ms(1000);
    close_hid_handle(headset);
    if (!is_sent) {
        write_log(QString("Send cmd to %1 turn-PC-mode failed.").arg(name));
        return false;
    }
    for (int probe = 0; probe < 20; ++probe, sleep_ms(200))
        if (hid_device *again = open_control_handle(maker_vendor_id, global_func_c::get_pid(type))) {
            close_hid_handle(again);
            sleep_ms(1000);
            return true;
        }
    write_log(QString("%1 turn to PC mode failed.").arg(name));
    return false;
}
} // namespace

int install_headset_driver(int type, system_setup &system)
{
    const bool is_wireless = is_like(type, {product::ixu_air_dongle});
    const QString package =
        global_func_c::get_product_data_path(type) + "Driver/" + (is_wireless ? "IXU71AIR.Inf" : "ZYRAK.inf");
    if (!system.has_driver_packages()) {
        write_log("devcon is not exist, this system has no driver packages");
        return tool_missing;
    }
    if (!QFile::exists(package)) {
        write_log("Cmedia driver is not exist, " + package);
        return driver_missing;
    }
    stop_suite_processes();
    sleep_ms(1000);
    write_log("Start install CMedia driver");
    if (is_tobu_orva(type) && !leave_console_mode(type))
        return has_failed;
    const QString id = QString::asprintf(
        R"(USB\VID_%04X&PID_%x&MI_%02d)", maker_vendor_id, global_func_c::get_pid(type), int(is_wireless));
    const bool is_installed = system.install_driver(package, id);
    write_log(QString("install output 1 : %1").arg(is_installed));
    return is_installed ? please_reboot : has_failed;
}

void offer_headset_driver(int type, system_setup &system)
{
    const QString name = global_func_c::get_disp_name(type);
    popup_frame frame;
    frame.set_buttons(false, false);
    auto *content = new QWidget(&frame);
    Ui::driver_request form;
    form.setupUi(content);
    frame.apply_language(detect_language());
    const auto tell = [&](int text) { form.lb_comment->setText(get_ui_text(text).replace("%1", name)); };
    tell(explanation);

    QFutureWatcher<int> installation;
    QObject::connect(form.btn_install, &QPushButton::clicked, [&] {
        form.btn_install->hide();
        tell(installing);
        installation.setFuture(QtConcurrent::run([&] { return install_headset_driver(type, system); }));
    });
    QObject::connect(&installation, &QFutureWatcherBase::finished, [&] {
        tell(installation.result());
        write_agent_request(PK_NONE); // the monitor may serve the headset again
    });
    frame.run(content, get_ui_text(window_title).arg(name));
    installation.waitForFinished();
}
