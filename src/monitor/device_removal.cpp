#include "devices/base/product_table.h"
#include "foundation/firmware_guard.h"
#include "foundation/log.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "monitor/device_arrival.h"
#include "persistence/product_notes.h"
#include "platform/clock.h"

using namespace product;

// How devices go, and who takes their place.

void device_arrival::on_detached(const attached_device &device)
{
    const bool was_waiting = m_waiting.remove(device.path) > 0;
    m_refused.remove(device.path);
    m_awaiting_mouse.remove(device.path);
    const device_identity identity = identity_of(device);
    end_layout_check(device.path);
    if (identity == chip_headset::ids)
        m_chip_headset.close_warning();
    tell_links();
    if (m_updaters.contains(identity.any_type())) {
        write_log("Device is updating, ignore this disconnect event.");
        return;
    }
    monitor_device_i *object = find_object(device.path);
    // After an update the window asks the user to replug, also a device that is not served, or not yet.
    if (identity.type())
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
bool device_arrival::cancel(int type, const condition &is_meant)
{
    bool is_cancelled = false;
    for (const attached_device &device : find_all_attached(type)) {
        if (is_meant && !is_meant(identity_of(device)))
            continue;
        is_cancelled |= m_waiting.remove(device.path) > 0;
        end_layout_check(device.path);
        if (monitor_device_i *object = find_object(device.path)) {
            remove(object);
            is_cancelled = true;
        }
    }
    return is_cancelled;
}

// Firmware updates

// The updater writes one of them or both, and a mouse is asked through its receiver.
void device_arrival::on_firmware_update_start(int type, int updater)
{
    m_updaters[type] = updater;
    m_starts.remove(type);
    if (const std::optional<attached_device> device = find_attached(type))
        count_start(identity_of(*device)); // a failed update may have left it in its boot loader
    if (possible_types(chip_headset::ids).contains(type))
        m_chip_headset.forget();
    let_go(type);
}

void device_arrival::give_up_updates(int updater)
{
    for (const int type : m_updaters.keys(updater))
        on_firmware_update_finish(type);
}

void device_arrival::on_firmware_update_finish(int type)
{
    m_updaters.remove(type);
    let_go(type); // an object from before the update knows another firmware
    take_back(type);
    const int starts = m_starts.take(type);
    const bool is_in_his_hand = starts == 1 && !find_attached(type);
    if (starts > 1 || is_in_his_hand) // the user has unplugged it since it was written
        ask_for_no_replug(type);
}

void device_arrival::count_start(const device_identity &device)
{
    if (!device.type())
        m_starts[device.updating_type()] = 0;
    else if (m_starts.contains(device.type())) // some boot loaders cannot be told from their product
        ++m_starts[device.type()];
}

void device_arrival::let_go(int type)
{
    for (const int member : {type, get_partner(type)}) {
        cancel(member);
        const QVector<monitor_device_i *> served = m_devices.all();
        for (monitor_device_i *device : served)
            if (device->product_type() == member) // also one without HID
                remove(device);
    }
}

// Who was told to be done or gone, may still be writing, or somebody else may have gone on. A mark that stays
// is a crash's, and would keep the device away.
void device_arrival::take_back(int type)
{
    constexpr int next_look = 1000, longest_restart = 1000; // ms
    const int partner = get_partner(type);
    const QVector<int> written = products_being_written();
    if (written.contains(type) || written.contains(partner)) {
        call_after(next_look, this, [this, type] { take_back(type); });
        return;
    }
    forget_updating(type);
    if (partner)
        forget_updating(partner);
    look_again([=](const device_identity &device) {
        const QVector<int> types = possible_types(device);
        return types.contains(type) || (partner && types.contains(partner));
    });
    call_after(longest_restart, this, [this, type] {
        if (!find_attached(type)) // unplugged before the user was asked to
            ask_for_no_replug(type);
    });
}

// After an update the window asks until the monitor has seen the device go.
void device_arrival::ask_for_no_replug(int type)
{
    product_notes device(type);
    if (device.get(notes::firmware_update_result) == FIRMWARE_UPDATED)
        device.set_later(notes::firmware_update_result, FIRMWARE_NOT_UPDATED);
}
