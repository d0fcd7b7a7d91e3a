#include "monitor/chip_headset.h"

#include "contracts/agent_request.h"
#include "devices/base/updating_device.h"
#include "foundation/chip_headsets.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "hid/cmedia_flash_tool.h"
#include "kit/requests.h"
#include "monitor/services/monitor_text.h"
#include "persistence/product_notes.h"
#include "platform/hid_bus.h"
#include "platform/system_setup.h"

using namespace product;

namespace
{
int ask_chip()
{
    for (const hid_collection &collection :
        hid_collections(chip_headset::ids.vendor_id, chip_headset::ids.product_id)) {
        cmedia_flash_tool_c chip;
        if (const auto is_ixu = chip.open_device(collection.path) ? chip.read_model_bit() : std::nullopt)
            return *is_ixu ? ixu_usb : tobu_orva;
    }
    return none;
}

// A guess could bring the wrong firmware into the headset.
int find_type(device_link &thread)
{
    int type = ask_chip();
    for (int tries = 1; type == none && tries < 5 && thread.pause(1000); ++tries)
        type = ask_chip();
    return type;
}

chip_headset::object make_headset(int type)
{
    if (type == none)
        return nullptr;
    const quint16 id = type == ixu_usb ? global_func_c::get_updating_pid(type) : global_func_c::get_pid(type);
    return chip_headset::object(new updating_device_c(type, maker_vendor_id, id));
}

bool has_update_driver(system_setup &system)
{
    write_log("Checking CMEDIA fw update driver exist or not.");
    const QVector<system_setup::driver> drivers = system.find_drivers(R"(USB\VID_0D8C&PID_0018)");
    const bool is_there = std::ranges::count(drivers, "C-MEDIA", &system_setup::driver::manufacturer) > 0;
    if (!is_there)
        write_log(drivers.isEmpty() ? "CMEDIA device nodes didn't exist."
                                    : "CMEDIA fw update driver didn't exist.");
    return is_there;
}
} // namespace

chip_headset::chip_headset() = default;

chip_headset::~chip_headset() = default;

void chip_headset::ask(std::function<void(object)> then)
{
    if (!m_worker)
        m_worker = std::make_unique<device_worker>();
    m_worker->run(find_type, [then](int type) { then(make_headset(type)); });
}

void chip_headset::warn_of_second()
{
    tell("Warning", "Please unplug one headset device before firmware update.");
}

bool chip_headset::remove_update_driver(system_setup &system)
{
    if (!has_update_driver(system))
        return false;
    if (std::ranges::any_of(chip_headsets(), is_product_under_updating)) {
        write_log("Device is under updating, ignore this detection.");
        return false;
    }
    tell("Information",
        "In order to improve Vexlor headset features,\nPlexa will update Vexlor audio driver.");
    if (ask_agent(PK_REMOVE_CMEDIA_FWU_DRIVER))
        return true;
    write_agent_request(PK_NONE);
    write_log("User refuse to uninstall CMedia fw update driver.");
    return false;
}

void chip_headset::tell(const char *title, const char *text)
{
    if (m_warning && m_warning->isVisible())
        return;
    m_warning = std::make_unique<request_fm_c>();
    m_warning->setWindowFlag(Qt::WindowStaysOnTopHint);
    m_warning->request(get_monitor_text(title), {}, {}, get_monitor_text("Headset information"),
        get_monitor_text(text), true);
}

void chip_headset::close_warning()
{
    m_warning.reset();
}

void chip_headset::forget()
{
    m_worker.reset();
    close_warning();
}
