#include "monitor/chip_headset.h"

#include "devices/base/updating_device.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "hid/cmedia_flash_tool.h"
#include "kit/requests.h"
#include "monitor/services/monitor_text.h"
#include "platform/hid_bus.h"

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
    if (m_warning && m_warning->isVisible())
        return;
    m_warning = std::make_unique<request_fm_c>();
    m_warning->setWindowFlag(Qt::WindowStaysOnTopHint);
    m_warning->request(get_monitor_text("Warning"), {}, {}, get_monitor_text("Headset information"),
        get_monitor_text("Please unplug one headset device before firmware update."), true);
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
