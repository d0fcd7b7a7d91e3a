#include "monitor/device_arrival.h"

#include "devices/base/product_table.h"
#include "foundation/chip_headsets.h"
#include "foundation/firmware_guard.h"
#include "foundation/firmware_package.h"
#include "foundation/log.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "foundation/siblings.h"
#include "monitor/mini_air_question.h"
#include "monitor/services/keyboard_layout_check.h"
#include "persistence/product_notes.h"
#include "platform/clock.h"
#include "platform/serial_ports.h"
#include "platform/system_setup.h"

using namespace product;

namespace
{
// The maker's devices, and those that show up under their chip's ids while they are updated.
constexpr quint16 served_vendors[] = {maker_vendor_id, 0x04D9, 0x0D8C, 0x0E6A, 0x04CA};

constexpr int restart_delay = 5000; // ms
constexpr int chip_delay = 2000;

QString hex(quint16 id)
{
    return QString::number(id, 16);
}

// A boot loader without HID is reached through its serial port, or not at all.
bool is_reachable(const attached_device &device)
{
    if (device.mode == device_mode::hid || !serial_ports(device.vendor_id, device.product_id).isEmpty())
        return true;
    write_log(QString("Detecting %1 is not in normal HID mode.").arg(identity_of(device).name()));
    return false;
}

// Devices in update mode follow the rules of their product only where the table says so.
int ruling_type(const device_identity &identity)
{
    const int updating = identity.updating_type();
    return get_product_traits(updating).update_id_too ? updating : identity.type();
}

// A half in its boot loader keeps its place beside one that is not, or else nobody could finish its update.
device_arrival::condition takes_turns_with(const device_identity &device)
{
    return
        [is_updating = !device.type()](const device_identity &other) { return !other.type() == is_updating; };
}

// These receivers are updated together with their mouse, which has to be on its cable for that.
bool awaits_mouse(monitor_device_i &receiver)
{
    const int type = receiver.product_type();
    return is_like(type, {zinth_pro_air_dongle, nuvo_air_dongle})
        && receiver.mcu_version() < global_func_c::get_firmware_ini_version(type)
        && is_firmware_package_present(type);
}
} // namespace

QVector<int> possible_types(const device_identity &device)
{
    return device == chip_headset::ids ? chip_headsets() : QVector<int>{device.any_type()};
}

device_arrival::device_arrival(served_devices &devices, monitor_kernel_i &kernel)
    : m_devices(devices)
    , m_kernel(kernel)
    , m_audio_driver(kernel)
{
    connect(&m_audio_driver, &audio_driver_check::status_changed, this,
        [this] { look_again(audio_driver_check::concerns); });
}

device_arrival::~device_arrival()
{
    for (monitor_device_i *device : m_checking)
        release_device(device);
}

void device_arrival::start()
{
    m_watcher = std::make_unique<device_watcher>();
    connect(m_watcher.get(), &device_watcher::device_attached, this,
        [this](const attached_device &device) { on_attached(device, true); });
    connect(m_watcher.get(), &device_watcher::device_detached, this, &device_arrival::on_detached);
    look_again();
    for (const int type : products_being_written()) // nobody will tell us if that fails
        take_back(type);
}

void device_arrival::look_again(const condition &is_meant)
{
    if (!m_watcher)
        return;
    const QVector<attached_device> now = m_watcher->devices();
    for (const attached_device &device : now)
        if ((!is_meant || is_meant(identity_of(device))) && !find_object(device.path)
            && !m_waiting.contains(device.path))
            on_attached(device, false);
}

bool device_arrival::is_attached(const condition &is_meant) const
{
    const QVector<attached_device> now = m_watcher ? m_watcher->devices() : QVector<attached_device>();
    return std::any_of(
        now.begin(), now.end(), [&](const attached_device &device) { return is_meant(identity_of(device)); });
}

void device_arrival::pause()
{
    m_is_paused = true;
    m_waiting.clear();
    m_questions.clear();
    end_layout_check(m_layout_path);
    m_chip_headset.forget();
    for (monitor_device_i *device : std::exchange(m_checking, {}))
        release_device(device);
    for (monitor_device_i *device : m_devices.all())
        ask_for_no_replug(device->product_type()); // from now on nobody would see it
    m_devices.release_all();
}

void device_arrival::resume()
{
    m_is_paused = false;
    look_again();
}

// Coming

void device_arrival::on_attached(const attached_device &device, bool is_new)
{
    const device_identity identity = identity_of(device);
    if (is_new)
        count_start(identity);
    if (m_is_paused || !is_wanted(device) || m_audio_driver.has_to_wait(identity))
        return;
    const int type = identity.type();
    tell_links();
    if (is_like(type, {vask_air_bluetooth}))
        write_log("VASK AIR IN BT mode.");
    else if (is_like(type, {kaldor2_mini_air}))
        serve_the_one_that_answers(is_like(type, {kaldor2_mini_air_dongle}) ? get_partner(type) : type);
    else if (identity == chip_headset::ids)
        serve_later(device, chip_delay);
    else
        serve_one_of_two(device, is_new);
}

bool device_arrival::is_wanted(const attached_device &device) const
{
    write_log(QString("void monitor_kernel_c::on_device_connect VID:%1,PID:%2 ")
                  .arg(device.vendor_id)
                  .arg(device.product_id));
    if (std::count(std::begin(served_vendors), std::end(served_vendors), device.vendor_id) == 0)
        return false;
    const device_identity identity = identity_of(device);
    if (identity.type() && !is_reachable(device)) // a boot loader gets its serial port a moment later
        return false;
    if (is_with_updater(identity)) {
        write_log(QString("%1 is under fw updating").arg(identity.name()));
        return false;
    }
    for (const quint16 product : m_others_products)
        if (identity.any_type()
            && device_identity{maker_vendor_id, product}.any_type() == identity.any_type()) {
            write_log(
                QString("Detect %1 plugin, this product now is under Plexa2 control.").arg(identity.name()));
            return false;
        }
    return true;
}

bool device_arrival::is_with_updater(const device_identity &device) const
{
    const auto is_updated = [this](int type) {
        return type && (m_updaters.contains(type) || is_product_under_updating(type));
    };
    const QVector<int> types = possible_types(device);
    return std::any_of(types.begin(), types.end(),
        [&](int type) { return is_updated(type) || is_updated(get_partner(type)); });
}

void device_arrival::serve_one_of_two(const attached_device &device, bool is_new)
{
    const device_identity identity = identity_of(device);
    const int type = ruling_type(identity), rival = get_rival(type);
    const product_traits &rules = get_product_traits(type);
    const condition takes_turns = takes_turns_with(identity);
    const bool is_preferred = is_preferred_to_rival(type);
    const auto keeps_its_place = [&](const attached_device &other) {
        return is_preferred ? m_awaiting_mouse.contains(other.path)
                            : takes_turns(identity_of(other)) && !m_refused.contains(other.path);
    };
    if (!m_awaiting_mouse.contains(device.path)
        && std::ranges::any_of(find_all_attached(rival), keeps_its_place))
        return;
    if (is_preferred)
        cancel(rival, takes_turns);
    serve_later(device, is_new && rules.live_delay ? rules.live_delay : rules.delay);
}

// This keyboard and its receiver are both there when the keyboard charges. Only asking tells which of them
// has the keys.
void device_arrival::serve_the_one_that_answers(int keyboard)
{
    const auto question = std::make_shared<device_worker>();
    m_questions[keyboard] = question;
    ask_mini_air(*question, keyboard, find_attached(keyboard).has_value(), [this, keyboard](int type) {
        // Its thread and its handles go as soon as this answer is through.
        call_after(0, this, [answered = m_questions.take(keyboard)] {});
        const std::optional<attached_device> answering = find_attached(type);
        if (!type || !answering)
            return;
        cancel(get_rival(type));
        if (!find_object(answering->path))
            serve_later(*answering, get_product_traits(type).delay);
    });
}

void device_arrival::serve_later(const attached_device &device, int delay)
{
    const int appointment = ++m_last_appointment;
    m_waiting[device.path] = appointment;
    call_after(delay, this, [this, device, appointment] {
        if (m_waiting.value(device.path) != appointment)
            return;
        const device_identity identity = identity_of(device);
        if (!is_reachable(device)) {
            m_waiting.remove(device.path);
        } else if (is_like(identity.type(), {kaldor_tkl})) {
            serve_with_layout(device);
        } else if (identity == chip_headset::ids) {
            serve_behind_chip(device);
        } else {
            m_waiting.remove(device.path);
            serve(device);
        }
    });
}

// This keyboard may have to ask the user for its layout first, and starts anew then. A second one has
// its turn when the first has gone.
void device_arrival::serve_with_layout(const attached_device &device)
{
    if (!m_layout_path.isEmpty()) {
        write_log("Device is on pre checking device list, PID = " + hex(device.product_id));
        if (device.path != m_layout_path)
            m_waiting.remove(device.path);
        return;
    }
    m_layout_path = device.path;
    m_layout_check = std::make_unique<keyboard_layout_check>(
        identity_of(device).type(), [this, device](bool is_restarting) {
            m_layout_path.clear();
            if (!m_waiting.remove(device.path)) // handed to another program meanwhile
                return;
            if (is_restarting)
                serve_later(device, restart_delay);
            else
                serve(device);
        });
}

void device_arrival::end_layout_check(const QString &path)
{
    if (path != m_layout_path)
        return;
    m_layout_check.reset();
    m_layout_path.clear();
}

void device_arrival::serve_behind_chip(const attached_device &device)
{
    const auto is_second = [this] {
        const QVector<attached_device> now = m_watcher->devices();
        return std::any_of(now.begin(), now.end(), [this](const attached_device &other) {
            return identity_of(other) == chip_headset::ids && find_object(other.path);
        });
    };
    const auto serve_first = [this, device, is_second](chip_headset::object made) {
        if (!m_waiting.remove(device.path))
            return;
        if (is_second())
            m_chip_headset.warn_of_second();
        else
            serve_with(device, std::move(made));
    };
    if (system_setup system; m_chip_headset.remove_update_driver(system))
        m_waiting.remove(device.path);
    else if (is_second()) // the question might reach the first one, whose firmware is being written
        serve_first(nullptr);
    else
        m_chip_headset.ask(serve_first);
}

void device_arrival::serve(const attached_device &device)
{
    const device_identity identity = identity_of(device);
    const auto is_same = [&](monitor_device_i *object) {
        return object->vendor_id() == identity.vendor_id && object->product_id() == identity.product_id;
    };
    if (m_devices.find(identity.vendor_id, identity.product_id)
        || std::any_of(m_checking.begin(), m_checking.end(), is_same)) {
        write_log("Device is already exist, PID = " + hex(identity.product_id));
        return;
    }
    if (is_with_updater(identity)) {
        write_log("Device is updating, detect on trigger event step 1.");
        return;
    }
    if (!m_audio_driver.is_in_order(identity)) {
        refuse(device.path, identity);
        return;
    }
    if (const int type = ruling_type(identity); is_preferred_to_rival(type))
        cancel(get_rival(type), takes_turns_with(identity)); // it may have come meanwhile
    serve_with(device, make_device(identity));
}

void device_arrival::serve_with(const attached_device &device, component_ptr<monitor_device_i> made)
{
    const device_identity identity = identity_of(device);
    if (!made) {
        const bool is_news =
            identity.vendor_id == maker_vendor_id && !is_known_unsupported_pid(identity.product_id);
        write_log(QString(is_news ? "Monitor : Unsupport device plugging VID = %1, PID = %2 (2)"
                                  : "Monitor : On unknowing plugging VID = %1, PID = %2")
                      .arg(hex(identity.vendor_id), hex(identity.product_id)));
        return;
    }

    write_log(QString("On device plugging, Device:%1 VID:%2 PID:%3")
                  .arg(global_func_c::get_alias_name(made->product_type()), hex(identity.vendor_id),
                      hex(identity.product_id)));
    monitor_device_i *object = made.release();
    object->set_device_path(device.path);
    m_checking.append(object);
    object->init(&m_kernel);
    if (!identity.type() && m_checking.removeOne(object))
        keep(object); // in update mode there is nothing to check
}

// The device itself is calling: what becomes of it is settled when it has returned.
void device_arrival::on_device_checked(monitor_device_i *device)
{
    QMetaObject::invokeMethod(
        this, [this, device] { settle(device); }, Qt::QueuedConnection);
}

// A device that does not tell its firmware stays only if its family says so, or if it may be waiting in its
// boot loader.
void device_arrival::settle(monitor_device_i *device)
{
    if (!m_checking.removeOne(device))
        return;
    const device_identity identity = {device->vendor_id(), device->product_id()};
    const QString path = device->device_path();
    m_awaiting_mouse.remove(path); // the device may tell another firmware than before
    const bool has_other_boot_loader = !global_func_c::get_updating_product_type(identity.product_id);
    if (has_other_boot_loader && !device->is_firmware_version_ok()) {
        release_device(device);
        refuse(path, identity);
        return;
    }
    if (awaits_mouse(*device))
        m_awaiting_mouse.insert(path);
    keep(device);
}

void device_arrival::keep(monitor_device_i *device)
{
    m_refused.remove(device->device_path());
    m_devices.add(device);
    tell_links();
    emit device_added(device);
    write_log("After device plug-in event process.");
}

// In place of a refused device, its partner or another one of its kind may be served.
void device_arrival::refuse(const QString &path, const device_identity &identity)
{
    m_refused.insert(path);
    serve_those_behind(identity);
}

// Some devices want to know what else of theirs is connected.
void device_arrival::tell_links()
{
    m_devices.notify(
        &bluetooth_link_listener_i::set_bt_link_state, find_attached(vask_air_bluetooth).has_value());
    m_devices.notify(&hb300rx_plugin_listener_i::set_charging, find_attached(ixu_air_headset).has_value());
}

QVector<attached_device> device_arrival::find_all_attached(int type) const
{
    QVector<attached_device> found;
    if (type && m_watcher)
        for (const attached_device &device : m_watcher->devices())
            if (possible_types(identity_of(device)).contains(type) && device.mode == device_mode::hid)
                found.append(device);
    return found;
}

std::optional<attached_device> device_arrival::find_attached(int type) const
{
    const QVector<attached_device> found = find_all_attached(type);
    return found.isEmpty() ? std::nullopt : std::optional(found.first());
}

monitor_device_i *device_arrival::find_object(const QString &path) const
{
    for (monitor_device_i *device : m_checking)
        if (device->device_path() == path)
            return device;
    return m_devices.find_by_path(path);
}
