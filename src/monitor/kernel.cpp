#include "monitor/kernel.h"

#include "contracts/gamepad.h"
#include "contracts/ipc.h"
#include "contracts/monitor_services.h"
#include "devices/base/product_table.h"
#include "foundation/custom_event.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/siblings.h"
#include "foundation/system_helpers.h"
#include "monitor/services.h"
#include "persistence/product_notes.h"
#include "platform/clock.h"
#include "platform/library.h"

#include <QCoreApplication>

namespace
{
constexpr int unlock_delay = 2000;
constexpr int caller_monitor = 2; // for the lighting module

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
    : m_host(*this)
    , m_common(m_host)
    , m_arrival(m_host.devices, *this)
    , m_sync(*this)
    , m_successor(*this)
{
    connect(&m_arrival, &device_arrival::device_added, this, &monitor_kernel_c::on_device_added);
    connect(&m_arrival, &device_arrival::device_removed, this, &monitor_kernel_c::on_device_removed);
    follow_clients();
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
    add_services(*this, m_services);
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
    m_host.listeners.release(this);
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
    if (void *own = find_interface<monitor_kernel_i, device_start_observer_i, listener_mgr_i,
            language_listener_mgr_i, message_center_owner_i>(this, id))
        return own;
    for (const auto &service : m_services)
        if (void *face = service->query_interface(id))
            return face;
    return nullptr;
}

// Devices

monitor_device_i *monitor_kernel_c::find_device(quint16 vendor, quint16 product)
{
    return m_host.devices.find(vendor, product);
}

monitor_device_i *monitor_kernel_c::find_device_by_type(quint16 vendor, int product_type)
{
    if (monitor_device_i *device = m_host.devices.find_by_type(vendor, product_type))
        return device;
    for (monitor_device_i *device : m_host.devices.all())
        if (device->vendor_id() == vendor && is_like(device->product_type(), {product_type}))
            return device;
    return nullptr;
}

bool monitor_kernel_c::needs_audio_driver() const
{
    const auto needs_it = [](monitor_device_i *device) {
        return get_product_traits(device->product_type()).needs_audio_driver;
    };
    return std::ranges::any_of(m_host.devices.all(), needs_it)
        || m_arrival.is_attached(audio_driver_check::concerns);
}

void monitor_kernel_c::on_device_added(monitor_device_i *device)
{
    sync_device_list();
    m_sync.send_device(device);
    emit m_host.device_added(device);
}

void monitor_kernel_c::on_device_removed(int type, quint16, quint16 product)
{
    product_notes(type).set_later(notes::firmware_update_result, FIRMWARE_NOT_UPDATED);
    m_values.remove(uint(type));
    m_sync.send_removed(product);
    sync_device_list();
    emit m_host.device_removed(type, product);
}

void monitor_kernel_c::after_device_apply(monitor_device_i *device)
{
    if (!device)
        return;
    send_device_parl_info(device);
    send_data(IPC_GUI, MSC_PLEXA_UNLOCK, {});
}

// Clients

void monitor_kernel_c::follow_clients()
{
    CIPC_Server &clients = m_host.clients;
    connect(&clients, &CIPC_Server::client_joined, this, [this](int channel) {
        if (channel == IPC_GUI)
            on_gui_connected();
    });
    connect(&clients, &CIPC_Server::client_left, this, [this](int channel) {
        if (channel == IPC_GUI)
            m_message_center.notify_observers(window_has_closed, {});
    });
    for (const int channel : {IPC_QUIT, IPC_QUIT_TOO})
        clients.on_command(channel, CIPC_Server::other_commands, this, [](const client_request &) {
            write_log("A program asks the monitor to end");
            QCoreApplication::quit();
        });
    clients.on_command(IPC_GUI, CSC_GET_ALL_DATA, this, [this](const client_request &) {
        sync_device_list(); // the window could not read it, or what follows
        m_common.send();
    });
    clients.on_command(IPC_GUI, CSC_CHANGE_LANGUAGE, this, [this](const client_request &request) {
        set_language(request.number());
        send_language(m_language);
    });
}

// What all products share comes before their own states.
void monitor_kernel_c::on_gui_connected()
{
    sync_device_list();
    emit m_host.gui_connected();

    write_log("begin monitor_kernel_c::send_datas_to_plexa");
    m_common.read_desktop(); // here and not in open_plexa: users also start the program themselves
    m_common.send([this] {
        m_host.clients.share_with_gui(
            IPC_PARL, MSC_VEXLOR_PARL_DEVICE_ADD, write_all(m_sync.partner_devices()));
        ipc_data_s request;
        request.command = CSC_SOCKET_CONNECTED; // a device that is ready sends its state
        m_host.devices.notify(&monitor_device_i::on_receiving_cmd, request);
        write_log(QString("end monitor_kernel_c::send_datas_to_plexa, cmd=%1").arg(request.command));
    });
}

// The connected products, those with the right firmware, their values, and their ids.
void monitor_kernel_c::sync_device_list()
{
    if (!m_host.clients.is_gui_connected())
        return;
    write_log("Prepare synchronize connected devices list to PLEXA");
    QSet<int> types;
    QMap<int, QPoint> ids;
    for (monitor_device_i *device : m_host.devices.all()) {
        types.insert(device->product_type());
        ids[device->product_type()] = QPoint(device->vendor_id(), device->product_id());
    }
    m_host.clients.share_with_gui(
        IPC_GUI, MSC_DEVICES_CONNECTED_INFO, write_all(types, m_fw_ok_products, m_values, ids));
    emit m_host.device_list_sent();
    write_log("Connected devices list transmitted.");
}

void monitor_kernel_c::send_data(int channel, int command, const QString &text)
{
    m_host.clients.send_data(channel, IPC_Command_Info{command, text});
}

void monitor_kernel_c::send_language(int language)
{
    m_host.clients.send_data(IPC_FIRMWARE, write_all(qint32(MSF_CHANGE_LANGUANGE), qint32(language)));
}

void monitor_kernel_c::send_cursor_rect(bool enable, const QRect &rect)
{
    m_host.clients.send_data(IPC_DEVICE_SERVICE, write_all(qint32(MSC_MAGIC_STICK), rect, enable));
}

// Lighting

int monitor_kernel_c::broadcast_brightness(monitor_device_i *caller)
{
    if (!m_effects)
        return 0;
    m_host.devices.for_each<orva_device_listener_i>(
        [&](orva_device_listener_i *effect, monitor_device_i *device) {
            if (device != caller)
                effect->set_brightness(m_effects->brightness());
        });
    return m_host.devices.size();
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

void monitor_kernel_c::on_os_power_status(int state)
{
    m_host.devices.for_each<os_power_status_listener_i>(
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
    emit m_host.language_changed();
    m_host.listeners.notify(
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
    const auto found = std::find_if(m_common.data.timers.begin(), m_common.data.timers.end(),
        [id](const timer_data_t &timer) { return timer.id == id; });
    return found == m_common.data.timers.end() ? nullptr : &*found;
}

void monitor_kernel_c::open_plexa()
{
    start_program("Vexlor_Plexa");
}
