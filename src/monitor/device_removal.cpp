#include "devices/base/product_table.h"
#include "foundation/log.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "monitor/device_arrival.h"
#include "monitor/services/keyboard_layout.h"
#include "persistence/product_notes.h"

using namespace product;

// How devices go, and who takes their place.

void device_arrival::on_detached(const attached_device &device)
{
    const bool was_waiting = m_waiting.remove(device.path) > 0;
    m_refused.remove(device.path);
    const device_identity identity = identity_of(device);
    if (device.path == m_layout_path) {
        m_layout_check.reset();
        m_layout_path.clear();
    }
    if (identity == chip_headset::ids)
        m_chip_headset.close_warning();
    tell_links();
    if (get_product_traits(identity.any_type()).stays_while_updating
        && is_product_under_updating(identity.any_type())) {
        write_log("Device is updating, ignore this disconnect event.");
        return;
    }
    monitor_device_i *object = find_object(device.path);
    // After an update the window asks the user to replug. He may be quicker than the device's arrival.
    if (identity.type() && (was_waiting || m_checking.contains(object)))
        product_notes(identity.type()).set_later(notes::firmware_update_result, FIRMWARE_NOT_UPDATED);
    if (object)
        remove(object);
    if (object || was_waiting)
        serve_those_behind(identity);
}

void device_arrival::remove(monitor_device_i *device)
{
    const device_identity identity = {device->vendor_id(), device->product_id()};
    const int type = device->product_type();
    write_log(QString("On device unplugging, Device:%1 VID:%2 PID:%3")
                  .arg(global_func_c::get_disp_name(type), QString::number(identity.vendor_id, 16),
                      QString::number(identity.product_id, 16)));
    if (m_checking.removeOne(device)) {
        release_device(device);
        return;
    }
    m_devices.release(device);
    emit device_removed(type, identity.vendor_id, identity.product_id);
}

void device_arrival::replug(monitor_device_i *device)
{
    const QString path = device->device_path();
    remove(device);
    for (const attached_device &attached : m_watcher->devices())
        if (attached.path == path)
            serve_later(attached, get_product_traits(none).delay);
}

// When a device has gone, its partner or another one of its kind may take the free place.
void device_arrival::serve_those_behind(const device_identity &gone)
{
    if (gone == chip_headset::ids) {
        look_again([&gone](const device_identity &device) { return device == gone; });
        return;
    }
    const int type = gone.any_type();
    const product_traits &rules = get_product_traits(type);
    if (!type || m_is_paused)
        return;
    const auto same = find_unserved(type);
    const auto partner = rules.partner_delay ? find_unserved(get_rival(type)) : std::nullopt;
    // The settings of what has gone may just be on their way to the disk: they are read only when need be.
    if ((!same && !partner) || is_product_under_updating(type))
        return;
    if (same)
        serve_later(*same, rules.delay);
    if (partner)
        serve_later(*partner, rules.partner_delay);
}

// None when one of the type is served, or will be.
std::optional<attached_device> device_arrival::find_unserved(int type) const
{
    for (const attached_device &device : m_watcher->devices())
        if (identity_of(device).any_type() == type && device.mode == device_mode::hid
            && !m_refused.contains(device.path)) {
            const bool is_settled = m_waiting.contains(device.path) || find_object(device.path);
            return is_settled ? std::nullopt : std::optional(device);
        }
    return std::nullopt;
}

// Of several that are alike, any may be the one that is served.
bool device_arrival::cancel(int type)
{
    bool is_cancelled = false;
    for (const attached_device &device : find_all_attached(type)) {
        is_cancelled |= m_waiting.remove(device.path) > 0;
        if (monitor_device_i *object = find_object(device.path)) {
            remove(object);
            is_cancelled = true;
        }
    }
    return is_cancelled;
}

// Firmware updates

void device_arrival::on_firmware_update_start(int type)
{
    if (m_updates.contains(type))
        return;
    m_updates.insert(type);
    monitor_device_i *device = m_devices.find_by_type(maker_vendor_id, type);
    if (device && get_product_traits(type).leaves_to_updater)
        remove(device);
}

void device_arrival::give_up_updates()
{
    for (const int type : std::exchange(m_updates, {}))
        on_firmware_update_finish(type);
}

// A mark that the updater left would keep the device away until the monitor starts anew. Halves of a pair are
// marked together.
void device_arrival::on_firmware_update_finish(int type)
{
    m_updates.remove(type);
    forget_updating(type);
    if (const int partner = get_partner(type))
        forget_updating(partner);
    QSet<int> returning = {type};
    if (get_product_traits(type).stays_while_updating) {
        returning += get_rival(type);
        for (const int member : returning)
            if (monitor_device_i *device = m_devices.find_by_type(maker_vendor_id, member))
                remove(device);
    }
    look_again([&](const device_identity &device) { return returning.contains(device.any_type()); });
}
