#include "monitor/kernel.h"

#include "contracts/gamepad.h"
#include "contracts/ipc.h"
#include "contracts/monitor_services.h"
#include "devices/base/product_table.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"
#include "monitor/services.h"
#include "persistence/settings.h"
#include "platform/clock.h"
#include "platform/library.h"

#include <QCoreApplication>

namespace
{
constexpr int save_macros_delay = 500;
constexpr int unlock_delay = 2000;
constexpr int caller_monitor = 2; // for the lighting module

enum device_kind { mouse_kind = 0, keyboard_kind = 1, headset_kind = 2 };
constexpr keydeck_func_id_e battery_functions[] = {
    SKF_MOUSE_BATTERY, SKF_KEYBOARD_BATTERY, SKF_HEADSET_BATTERY};

int battery_value(int level, bool is_charging)
{
    return is_charging ? int(SKB_CHARGING) : level;
}

// An object that a module makes and takes back. The module stays loaded as long as the object.
template <class Interface, class... Arguments>
std::unique_ptr<Interface, std::function<void(Interface *)>> load_module(
    const QString &name, const char *create, const char *release, Arguments... arguments)
{
    auto library = std::make_shared<loaded_library>(native_file_name(get_app_dir() + name + ".dll"));
    auto *make = library->function<Interface *(Arguments...)>(create);
    if (!library->is_complete() || !make) {
        write_log(QFileInfo(name).fileName() + " dll load failed!");
        return {};
    }
    return {make(arguments...), [library, release](Interface *) {
                if (auto *take_back = library->function<void()>(release))
                    take_back();
            }};
}
} // namespace

monitor_kernel_c::monitor_kernel_c()
    : m_arrival(m_devices, *this)
    , m_automatic_dpi([this](bool add_dpi) {
        m_listeners.notify(&automatic_dpi_listener_i::on_dpi_automatic_calibrate_finish, add_dpi);
    })
    , m_keyboard(input_watcher::keys)
    , m_server(*this)
    , m_device_service(m_devices, m_server)
    , m_sync(*this)
    , m_successor(*this)
{
    connect(&m_arrival, &device_arrival::device_added, this, &monitor_kernel_c::on_device_added);
    connect(&m_arrival, &device_arrival::device_removed, this, &monitor_kernel_c::on_device_removed);
    m_update_timer.setSingleShot(true);
    connect(&m_update_timer, &QTimer::timeout, this, &monitor_kernel_c::search_updates);
    m_save_macros_timer.setSingleShot(true);
    connect(&m_save_macros_timer, &QTimer::timeout, this, [this] {
        m_common.save_macros();
        send_common_data();
    });
    follow_keyboard();
    m_unlock_timer.setSingleShot(true);
    connect(&m_unlock_timer, &QTimer::timeout, this, &monitor_kernel_c::restore_devices);

    m_language = detect_language();
    load_translation();
    write_log("Start Plexa Monitor 5");
    m_effects = load_module<orva_effect_controller_i>(
        "orva", "create_orva_effect_ctrl", "release_orva_effect_ctrl", caller_monitor);
    write_log("Start Plexa Monitor 6");
    const QString keydeck = "keydeck";
    if (QFile::exists(native_file_name(get_app_dir() + keydeck + ".dll")))
        m_keydeck = load_module<keydeck_mgr_i>(keydeck, "create_monitor_keydeck_mgr",
            "release_monitor_keydeck_mgr", static_cast<monitor_kernel_i *>(this));
    write_log("Start Plexa Monitor 7");
    m_services = make_services(*this);
}

void monitor_kernel_c::init()
{
    write_log("Monitor initialize");
    m_common.load();
    write_log("Monitor prepare initial HID detector.");
    m_arrival.start();
    write_log("Monitor initial HID detector finish.");
    write_log("Monitor initialize finish");
}

// Everything that looks at devices goes after them.
monitor_kernel_c::~monitor_kernel_c()
{
    write_log("Start Monitor Releasing");
    if (m_effects)
        m_effects->release_engine_devices();
    m_sync.say_goodbye();
    write_log("Notify vexlor parl plexa device removed finish");
    m_arrival.pause();
    write_log("Release all devices finish");
    m_listeners.release(this);
    write_log("Remove listeners finish");
    while (!m_services.empty())
        m_services.pop_back();
    m_keydeck.reset();
    m_effects.reset();
    write_log("Unload orva dll finish");
    write_log("End Plexa Monitor");
}

void *monitor_kernel_c::query_interface(const guid &id)
{
    if (void *own =
            find_interface<monitor_kernel_i, device_start_observer_i, listener_mgr_i, language_listener_mgr_i,
                message_center_owner_i, battery_status_observer_i, vol_change_client_i>(this, id))
        return own;
    for (const auto &service : m_services)
        if (void *face = service->query_interface(id))
            return face;
    return nullptr;
}

// Devices

monitor_device_i *monitor_kernel_c::find_device(quint16 vendor, quint16 product)
{
    return m_devices.find(vendor, product);
}

monitor_device_i *monitor_kernel_c::find_device_by_type(quint16 vendor, int product_type)
{
    return m_devices.find_by_type(vendor, product_type);
}

bool monitor_kernel_c::is_any_listed_device_present() const
{
    const auto is_listed = [](monitor_device_i *device) {
        return get_product_traits(device->product_type()).needs_audio_driver;
    };
    return std::any_of(m_devices.all().begin(), m_devices.all().end(), is_listed)
        || m_arrival.is_attached(audio_driver_check::concerns);
}

QList<quint16> monitor_kernel_c::successor_product_ids() const
{
    QList<quint16> ids;
    for (monitor_device_i *device : m_devices.all())
        if (global_func_c::is_plexa2_product(device->product_type()))
            ids.append(device->product_id());
    return ids;
}

void monitor_kernel_c::on_device_added(monitor_device_i *device)
{
    sync_device_list();
    m_sync.send_device(device);
    m_device_service.follow_devices();
}

void monitor_kernel_c::on_device_removed(int type, quint16, quint16 product)
{
    settings_file settings(global_func_c::get_product_setting_name(type));
    settings.write("firmware_update_result", qint8(0));
    settings.save_later();
    m_values.remove(uint(type));
    m_sync.send_removed(product);
    sync_device_list();
    m_device_service.follow_devices();
    choose_battery_owner(product);
}

void monitor_kernel_c::on_device_info_read(monitor_device_i *)
{
    m_save_macros_timer.start(real_ms(save_macros_delay)); // their macros have joined the list
}

void monitor_kernel_c::on_device_service_event(const device_service_event_t &event)
{
    if (event.kind == DSE_MOVE)
        m_automatic_dpi.on_pointer_move(event.x, event.y);
    if (event.kind == DSE_BUTTON && event.pressed)
        m_automatic_dpi.on_button_down(event.x, event.y);
    if (!m_effects)
        return;
    m_devices.for_each<orva_device_listener_i>([&](orva_device_listener_i *effect, monitor_device_i *device) {
        if (global_func_c::get_device_type(device->product_id()) != mouse_kind)
            return;
        if (event.kind == DSE_BUTTON)
            effect->on_button_event(event.pressed, event.value);
        else if (event.kind == DSE_WHEEL)
            effect->on_step_event(event.value);
        else if (event.kind == DSE_MOVE)
            effect->on_mouse_move(event.x, event.y);
    });
}

// The smart keys show the battery of one device of each kind: the first that reported, while it is there.

void monitor_kernel_c::on_battery_status(monitor_device_i *device, int level, bool charging)
{
    const int kind = device ? global_func_c::get_device_type(device->product_id()) : -1;
    if (!m_keydeck || kind < 0)
        return;
    const quint16 owner = m_battery_owners.value(kind);
    if (owner && owner != device->product_id() && find_device(maker_vendor_id, owner))
        return;
    m_battery_owners[kind] = device->product_id();
    if (kind <= headset_kind)
        m_keydeck->set_function_value(battery_functions[kind], battery_value(level, charging), nullptr);
}

void monitor_kernel_c::choose_battery_owner(quint16 gone_product)
{
    const int kind = global_func_c::get_device_type(gone_product);
    if (!m_keydeck || m_battery_owners.value(kind) != gone_product)
        return;
    m_battery_owners.remove(kind);
    if (kind > headset_kind)
        return;
    int value = SKB_GONE;
    m_devices.for_each<wireless_device_i>([&](wireless_device_i *wireless, monitor_device_i *device) {
        if (m_battery_owners.contains(kind) || global_func_c::get_device_type(device->product_id()) != kind)
            return;
        m_battery_owners[kind] = device->product_id();
        value = battery_value(wireless->battery_level(), wireless->is_charging());
    });
    m_keydeck->set_function_value(battery_functions[kind], value, nullptr);
}

// Lighting

int monitor_kernel_c::broadcast_brightness(monitor_device_i *caller)
{
    if (!m_effects)
        return 0;
    m_devices.for_each<orva_device_listener_i>([&](orva_device_listener_i *effect, monitor_device_i *device) {
        if (device != caller)
            effect->set_brightness(m_effects->brightness());
    });
    return m_devices.size();
}

void monitor_kernel_c::set_global_brightness(const QString &key)
{
    qint32 brightness = 0;
    if (!m_effects || !read_all(read_share_memory(key), brightness))
        return;
    m_effects->set_brightness(brightness);
    m_effects->save_brightness();
    m_effects->load_brightness();
}

// Sound

void monitor_kernel_c::on_vol_device_changed(vol_type_e type)
{
    if (auto *control = service<volume_control_i>())
        on_vol_mute(type, control->is_muted(type));
}

void monitor_kernel_c::on_vol_change(vol_type_e type, int volume, int previous)
{
    volume = qMax(volume, 1);
    if (type == VT_SYSTEM)
        m_listeners.notify(&master_volume_listener_i::on_master_volume_changed, volume, previous);
    else
        m_listeners.notify(&master_volume_listener_i::on_microphone_volume_changed, volume, previous);
    m_devices.notify(&vol_change_client_i::on_vol_change, type, volume, previous);
}

void monitor_kernel_c::on_vol_mute(vol_type_e type, bool mute)
{
    if (type == VT_SYSTEM)
        m_devices.notify(&system_volume_listener_i::on_system_volume_changed, quint8(mute));
    m_devices.notify(&vol_change_client_i::on_vol_mute, type, mute);
}

// Session

// While the session is locked its devices belong to nobody. They come back a moment after it, when the
// desktop is there again.
void monitor_kernel_c::on_lock_status(int status)
{
    write_log(QString("Lock status %1.").arg(status));
    if (!status) {
        write_log("Monitor kernel : On window unlock, postpone restore devices.");
        m_unlock_timer.start(real_ms(unlock_delay));
        return;
    }
    write_log("Monitor kernel : On window lock, try to remove all devices.");
    m_unlock_timer.stop();
    if (m_effects)
        m_effects->release_engine_devices();
    write_log("Monitor kernel : On window lock, try to remove all devices Orva finish.");
    m_sync.say_goodbye();
    m_arrival.pause();
    write_log("Monitor kernel : On window lock, remove all devices finish.");
    sync_device_list();
}

void monitor_kernel_c::restore_devices()
{
    write_log("Monitor kernel : On window unlock, try to restore all devices.");
    m_arrival.resume();
    write_log("Monitor kernel : On window unlock, restore all devices finish.");
    sync_device_list();
}

void monitor_kernel_c::follow_keyboard()
{
    if (!m_keyboard.is_watching())
        write_log("Hook failed");
    connect(&m_keyboard, &input_watcher::key_pressed, this,
        [this](int usage) { m_listeners.notify(&hook_key_listener_i::on_key_down, usage); });
    connect(&m_keyboard, &input_watcher::key_released, this,
        [this](int usage) { m_listeners.notify(&hook_key_listener_i::on_key_up, usage); });
}

void monitor_kernel_c::on_os_power_status(int state)
{
    m_devices.for_each<os_power_status_listener_i>(
        [&](os_power_status_listener_i *listener, monitor_device_i *device) {
            if (is_fw_ok_product(device->product_type()))
                listener->on_os_power_status(state);
        });
}

// Language

void monitor_kernel_c::set_language(int language)
{
    const int previous = std::exchange(m_language, language);
    load_translation();
    if (auto *notice = service<update_notice_i>())
        notice->retranslate();
    if (auto *updates = service<update_searcher_i>())
        updates->start_auto_search(false);
    if (auto *faq = service<faq_searcher_i>())
        faq->start_delay_search();
    m_listeners.notify(
        &language_listener_i::on_language_changed, static_cast<language_listener_mgr_i *>(this), previous);
}

void monitor_kernel_c::load_translation()
{
    const QString file = global_func_c::get_translation_file(product::none, m_language);
    if (!QFile::exists(QFileInfo(file).path()))
        return;
    compile_translation(file);
    QCoreApplication::removeTranslator(&m_translator);
    if (m_translator.load(file))
        QCoreApplication::installTranslator(&m_translator);
}

void monitor_kernel_c::send_parl_device_info(quint16 product)
{
    m_sync.send_device(find_device(maker_vendor_id, product));
}

void monitor_kernel_c::flush_parl_data()
{
    parl_key_record_s key = {};
    if (!read_all(m_parl_data, key))
        return;
    m_sync.send_key(key);
    m_successor.forward_sync_record(key);
}

// Services

void monitor_kernel_c::search_updates()
{
    write_log("monitor_kernel_c::updater_timer_trigger");
    if (auto *updates = service<update_searcher_i>())
        updates->schedule_search();
    if (auto *faq = service<faq_searcher_i>())
        faq->start_delay_search();
    write_log("monitor_kernel_c::updater_timer_trigger finish.");
}

void monitor_kernel_c::show_update_notify()
{
    if (auto *notice = service<update_notice_i>())
        notice->show();
}

void monitor_kernel_c::show_value_indicator(int value, int maximum, int minimum, const QString &text)
{
    if (auto *indicator = service<value_indicator_i>())
        indicator->show(value, maximum, minimum, text);
}

dinput_controller_i *monitor_kernel_c::dinput_controller()
{
    return service<dinput_controller_i>();
}

timer_data_t *monitor_kernel_c::find_timer(int id)
{
    const auto found = std::find_if(m_common.timers.begin(), m_common.timers.end(),
        [id](const timer_data_t &timer) { return timer.id == id; });
    return found == m_common.timers.end() ? nullptr : &*found;
}

void monitor_kernel_c::open_plexa()
{
    start_program("Vexlor_Plexa");
}
