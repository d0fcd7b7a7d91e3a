#include "monitor/audio_driver_check.h"

#include "contracts/monitor_kernel.h"
#include "devices/base/product_table.h"
#include "foundation/log.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "monitor/services/driver_reboot.h"

audio_driver_check::~audio_driver_check()
{
    detach_listener_from(m_program, static_cast<listener_i *>(this));
}

bool audio_driver_check::concerns(const device_identity &device)
{
    return get_product_traits(device.any_type()).needs_audio_driver;
}

waves_driver_i *audio_driver_check::find_program()
{
    if (m_program)
        return m_program;
    m_program = query<waves_driver_i>(&m_kernel);
    attach_listener_to(m_program, static_cast<listener_i *>(this));
    return m_program;
}

bool audio_driver_check::has_to_wait(const device_identity &device)
{
    if (!device.type() || !concerns(device))
        return false;
    waves_driver_i *program = find_program();
    return program && !program->is_connected() && program->start_driver_app();
}

bool audio_driver_check::is_in_order(const device_identity &device)
{
    if (!device.type()) // a boot loader plays no sound, and only a new update gets it out of there
        return true;
    waves_driver_i *program = concerns(device) ? find_program() : nullptr;
    if (!program || !program->is_connected())
        return true;
    return check_status(program->driver_status(), device.type());
}

bool audio_driver_check::check_status(int status, int type)
{
    auto *notice = query<audio_driver_notice_i>(&m_kernel);
    const auto refuse = [notice](const char *reason, void (audio_driver_notice_i::*show)() = nullptr) {
        write_log(reason);
        if (notice && show)
            (notice->*show)();
        return false;
    };
    if (!is_driver_reboot_done())
        return refuse("Waves driver has been modified, need reboot PC.", &audio_driver_notice_i::show_reboot);
    switch (status) {
    case ADS_UP_TO_DATE:
        write_log("Waves driver is up to date.");
        return true;
    case ADS_OUTDATED:
        return refuse("Waves driver is not up to date.", &audio_driver_notice_i::show_update);
    case ADS_NOT_INSTALLED:
        if (notice) // the sound devices bear the name of the headset, not that of its dock or dongle
            notice->check_sound_devices(global_func_c::get_disp_name(get_partner(type)));
        return refuse("Waves driver is not installed.", &audio_driver_notice_i::show_install);
    case ADS_FILE_MISSING:
        return refuse("Waves driver file is missing!");
    default:
        return refuse("Waves driver status is unknown.");
    }
}
