#include "fwflash/dialog/cable_watch.h"

#include "foundation/chip_headsets.h"
#include "fwflash/updaters/routes.h"
#include "platform/clock.h"

cable_watch::cable_watch(int type)
    : m_updated({type})
{
    if (const std::optional<device_pair> pair = find_pair(type))
        m_updated.push_back(pair->partner_of(type).type);

    constexpr int longest_restart = 3000;
    m_patience.setSingleShot(true);
    m_patience.setInterval(real_ms(longest_restart));
    connect(&m_patience, &QTimer::timeout, this, [this] {
        m_unplugged = find_missing();
        emit unplugged(m_unplugged);
    });
    connect(&m_devices, &device_watcher::device_attached, this, &cable_watch::look);
    connect(&m_devices, &device_watcher::device_detached, this, &cable_watch::look);
    look();
}

void cable_watch::look()
{
    const bool is_missing = find_missing();
    if (!is_missing)
        m_patience.stop();
    else if (!m_unplugged && !m_patience.isActive())
        m_patience.start();
    if (!is_missing && m_unplugged)
        emit plugged_again(std::exchange(m_unplugged, 0));
}

int cable_watch::find_missing() const
{
    for (const int type : m_updated)
        if (!is_there(type))
            return type;
    return 0;
}

bool cable_watch::is_there(int type) const
{
    return std::ranges::any_of(m_devices.devices(), [type](const attached_device &device) {
        const usb_address address = {device.vendor_id, device.product_id};
        return address == audio_chip_address // busy, it cannot say whose it is
            ? is_chip_headset(type)
            : identify(address).type == type;
    });
}
