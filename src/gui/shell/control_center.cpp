#include "gui/shell/control_center.h"

#include "audio_driver/waves_driver.h"
#include "contracts/lighting.h"
#include "contracts/product_modules.h"
#include "contracts/record_channel.h"
#include "foundation/log.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "foundation/run_guard.h"
#include "foundation/save_ini.h"
#include "gui/lighting/lighting_kernels.h"
#include "gui/shell/common_data.h"
#include "kit/host.h"
#include "persistence/suite_settings.h"
#include "platform/clock.h"

#include <QTimer>

// Whatever is missing is logged, and its functions are not offered.
static std::unique_ptr<loaded_module> load(const char *name, comp_creator_i *registry = nullptr)
{
    return std::make_unique<loaded_module>(global_func_c::get_dll_path(name, product::suite), registry);
}

control_center::control_center()
    : m_common_data(std::make_unique<common_data_mgr_c>(*this))
    , m_products(m_registry)
    , m_apply(*this, m_dark)
    , m_language(detect_language())
{
    connect(&m_dark, &dimming::changed, this, &control_center::dark_changed);
    connect(&m_apply, &settings_apply::finished, this, &control_center::applied);
    m_registry.set_host(static_cast<ctrl_center_kernel_i *>(this));
    set_component_registry(&m_registry);
    m_translator = load("translator", &m_registry);
    m_registry.set_late_module([this] { m_utility = load("utility", &m_registry); });
    m_texts = create_component<text_provider_i>(component::text_table);
    m_translations.attach_host(static_cast<ctrl_center_kernel_i *>(this));
    register_product_translations(&m_translations, product::suite);
    on_command(MSC_GET_ALL_DATA, this, [this](const QByteArray &data) {
        if (m_common_data->load(data))
            emit shared_settings_changed();
    });
    on_command(MSC_DEVICES_CONNECTED_INFO, this,
        [this](const QByteArray &data) { set_devices(read_device_list(data)); });
    on_command(MSC_PLEXA_UNLOCK, this, [this](const QByteArray &) { on_unlock(); });
}

// What a loaded module has made is taken back by its own function.
static void end_module(loaded_module *module, const QString &name, const char *function)
{
    if (!module || !module->is_loaded())
        return;
    write_log("Prepare unload " + name + " dll.");
    if (auto *end = module->function<void()>(function))
        end();
    write_log("Unload " + name + " dll finish.");
}

control_center::~control_center()
{
    write_log("Plexa Releasing");
    release_products();
    write_log("Releasing common data manager");
    m_common_data.reset();
    write_log("Disconnecting socket.");
    m_monitor.reset();
    write_log("Disconnecting socket finish.");
    end_module(m_lighting.get(), "orva", "release_orva_effect_ctrl");
    end_module(m_keydeck.get(), "keydeck", "release_plexa_keydeck_mgr");
    write_log("Prepare unload dlls.");
    m_texts.reset();
    m_utility.reset();
    m_translator.reset();
    write_log("Unload dlls finish.");
    m_listeners.release(this);
    set_component_registry(nullptr);
    write_log("End Plexa");
}

void *control_center::query_interface(const guid &id)
{
    return find_interface<ctrl_center_kernel_i, listener_mgr_i, language_listener_mgr_i,
        product_profile_listener_i, product_kernel_listener_i, listener_i, settings_mgr_i,
        waves_driver_owner_i, orva_effect_ctrl_listener_i, keydeck_mgr_owner_i,
        ctrl_center_loading_animation_owner_i, message_center_owner_i>(this, id);
}

void control_center::start()
{
    start_monitor();
    for (component_ptr<product_kernel_i> &kernel : make_lighting_kernels()) {
        const int type = kernel->get_product_type();
        add_product(type, std::move(kernel));
    }
    if (read_language_setting(-1) < 0) // the other programs speak what was found at the first start
        write_language_setting(m_language);
    m_audio_driver.reset(new waves_driver_c(waves_link::window));

    write_log("Prepare to connect monitor...");
    m_monitor = std::make_unique<record_channel>("vexlor_monitor");
    connect(m_monitor.get(), &record_channel::connected, this, [this] {
        write_log("Connect monitor process finish.");
        send_command(CSC_SOCKET_CONNECTED);
    });
    connect(m_monitor.get(), &record_channel::disconnected, this, [this] {
        const bool was_applying = m_apply.is_running();
        m_apply.give_up();
        emit monitor_lost(was_applying);
    });
    // Queued: a record may open a dialog, and others must arrive meanwhile.
    connect(
        m_monitor.get(), &record_channel::received, this, &control_center::on_record, Qt::QueuedConnection);

    // A monitor that cannot write has no way to say where it listens.
    const int time_to_answer = why_not_writable(global_func_c::get_setting_path()).isEmpty() ? 20000 : 2000;
    call_after(time_to_answer, this, [this] {
        m_waited_for_monitor = true;
        if (misses_monitor())
            emit devices_changed();
    });
}

bool control_center::has_monitor() const
{
    return m_monitor && m_monitor->is_connected();
}

bool control_center::misses_monitor() const
{
    return m_waited_for_monitor && !m_monitor->is_connected();
}

// A monitor that is about to end keeps the next from starting until it is gone.
void control_center::start_monitor()
{
    if (m_monitor && m_monitor->is_connected())
        return;
    if (RunGuard("VexlorPlexaMonitor").another_instance_runs())
        call_after(500, this, [this] { start_monitor(); });
    else
        start_program("Vexlor_Plexa_Monitor");
}

orva_effect_controller_i *control_center::get_effect_controller()
{
    if (m_lighting)
        return m_effects;
    m_lighting = load("orva");
    if (auto *create = m_lighting->function<orva_effect_controller_i *(int)>("create_orva_effect_ctrl"))
        m_effects = create(1);
    attach_listener_to(m_effects, static_cast<ctrl_center_kernel_i *>(this));
    if (!m_lighting->is_loaded())
        write_log("orva dll load failed!");
    return m_effects;
}

keydeck_mgr_i *control_center::keydeck_mgr()
{
    if (m_keydeck)
        return m_keydeck_mgr;
    m_keydeck = load("keydeck");
    if (auto *create = m_keydeck->function<keydeck_mgr_i *(comp_creator_i *)>("create_plexa_keydeck_mgr"))
        m_keydeck_mgr = create(&m_registry);
    return m_keydeck_mgr;
}

// Products

QList<int> control_center::known_products() const
{
    QList<int> types;
    for (const int type : global_func_c::get_alias_map().keys())
        if (get_product_component(type))
            types.append(type);
    return types;
}

void control_center::add_product(int type)
{
    release_leaving(type);
    if (!m_products.find(type))
        start_product(m_products.create(type));
}

void control_center::add_product(int type, component_ptr<product_kernel_i> kernel)
{
    release_leaving(type);
    start_product(m_products.add(type, std::move(kernel)));
}

void control_center::keep_changes(int type)
{
    auto *product = query<unapplied_changes_i>(m_products.find(type));
    if (!product)
        return;
    const unapplied_changes changes = product->get_changes();
    if (!changes.is_empty())
        m_unapplied[get_owned_device(type)] = changes;
}

bool control_center::apply_while_away(int type)
{
    if (m_unapplied.value(type).is_only_a_look)
        m_unapplied.remove(type);
    const auto left = m_unapplied.constFind(type);
    if (left == m_unapplied.cend() || !m_monitor || !m_monitor->is_connected())
        return false;
    const QString key = m_pool.share(global_func_c::get_alias_name(type), left->settings());
    if (key.isEmpty() || !m_monitor->send(quint16(type), CSC_APPLY_SETTINGS, key))
        return false;
    m_unapplied.remove(type);
    return true;
}

void control_center::start_product(product_kernel_i *product)
{
    if (!product)
        return;
    const int type = product->get_product_type();
    keep_changes(get_rival(type)); // which may still be here
    if (auto *changes = query<unapplied_changes_i>(product))
        changes->bring_back_changes(m_unapplied.take(get_owned_device(type)));
    attach_listener_to(product, static_cast<ctrl_center_kernel_i *>(this));
    attach_listener_to(product, static_cast<common_data_mgr_i *>(m_common_data.get()));
    product->init(this, m_page_parent);
    emit kernels_changed();
}

void control_center::remove_product(int type)
{
    m_listeners.notify(&ctrl_center_listener_i::on_product_removed, type);
    m_leaving += type;
    QTimer::singleShot(0, this, [this, type] { release_leaving(type); });
}

// After a sleep of the computer devices are gone and back at once.
void control_center::release_leaving(int type)
{
    if (!m_leaving.remove(type))
        return;
    emit product_left(type);
    release_product(type);
}

void control_center::release_product(int type)
{
    product_kernel_i *product = m_products.find(type);
    if (!product)
        return;
    m_apply.on_product_leaving(type);
    if (!m_products.find(get_rival(type))) // which has taken them over
        keep_changes(type);
    detach_listener_from(product, static_cast<ctrl_center_kernel_i *>(this));
    detach_listener_from(product, static_cast<common_data_mgr_i *>(m_common_data.get()));
    m_products.remove(type);
    emit kernels_changed();
    emit profiles_changed();
}

void control_center::release_products()
{
    const QList<int> types = m_products.types();
    if (types.isEmpty())
        return;
    write_log("Prepare release product kernels");
    for (const int type : types) {
        write_log(QString("Releasing product kernels, type = %1").arg(type));
        release_product(type);
    }
    write_log("Release product kernels finish");
}

void control_center::select_product(product_kernel_i *product)
{
    if (product)
        emit product_wanted(product->get_product_type());
}

void control_center::announce_current_product(product_kernel_i *previous)
{
    refresh_profiles(get_current_product_kernel());
    emit current_product_changed();
    m_listeners.notify(&ctrl_center_listener_i::on_current_product_changed, previous);
}

void control_center::refresh_profiles(product_kernel_i *product)
{
    if (!product || product != get_current_product_kernel())
        return;
    m_current_profile = product->current_profile();
    emit profiles_changed();
}

QWidget *control_center::get_profile_slot_widget(quint8 slot)
{
    return m_find_slot_widget ? m_find_slot_widget(slot) : nullptr;
}

void control_center::set_current_profile(quint8 slot)
{
    if (product_kernel_i *product = get_current_product_kernel())
        product->activate_profile(slot);
    m_current_profile = slot;
    emit profiles_changed();
}

// Records to the monitor

void control_center::send_command(quint32 command, const QByteArray &number)
{
    if (m_monitor)
        m_monitor->send(IPC_GUI, command, {}, number);
}

bool control_center::send_shared(quint32 command, const QByteArray &data)
{
    if (!m_monitor || !m_monitor->is_connected())
        return false;
    const QString key = m_pool.share("MONITOR", data);
    return !key.isEmpty() && m_monitor->send(IPC_GUI, command, key);
}

void control_center::send_to_monitor(product_kernel_i *product, quint32 command, const QString &key)
{
    if (product)
        send_to_monitor(quint16(product->get_product_type()), command, key);
}

void control_center::send_to_monitor(quint16 channel, quint32 command, const QString &key)
{
    if (!m_monitor || !m_monitor->is_connected() || !m_monitor->send(channel, command, key))
        return;
    if (command == CSC_DRIVERRESET)
        m_apply.on_reset_sent(channel);
}

void control_center::on_brightness_changed(int brightness)
{
    if (!m_hears_brightness)
        send_shared(CSC_GLOBAL_BRIGHTNESS, write_all(qint32(brightness)));
}

// Records from the monitor

void control_center::on_record(const ipc_message &message)
{
    const ipc_data_s record = message.record();
    const int channel = record.product_type;
    const quint32 command = record.command;
    write_log(QString("%1 send CMD : %2")
                  .arg(global_func_c::get_disp_name(channel), monitor_command_name(command)));
    const QByteArray data = read_share_memory(record.text());
    if (data.isEmpty() && (command == MSC_GET_ALL_DATA || command == MSC_DEVICES_CONNECTED_INFO))
        return on_missed(channel, record.text().isEmpty());
    const QScopedValueRollback no_echo(m_hears_brightness, channel == product::gui_lighting);
    if (channel == IPC_GUI)
        emit told(command, data);
    else if (product_kernel_i *product = m_products.find(channel))
        product->on_monitor_record(&record);

    constexpr quint32 with_profiles[] = {
        MSC_GET_ALL_DATA, MSC_GET_PROFILE_SETTING, MSC_GET_MAIN_SETTING, MSC_PLEXA_UNLOCK};
    if (std::count(std::begin(with_profiles), std::end(with_profiles), command))
        refresh_profiles(get_current_product_kernel());
    if (product_kernel_i *shown = get_current_product_kernel();
        shown && has_settings(*shown) && (command == MSC_GET_ALL_DATA || command == MSC_PLEXA_UNLOCK))
        wait_for_page(false);
}

// There was no room for what the monitor wanted to tell, or it could not be read: it is asked until it comes.
void control_center::on_missed(int channel, bool had_no_room)
{
    if (m_missed.contains(channel))
        return;
    m_missed += channel;
    call_after(1000, this, [this, channel, had_no_room] {
        m_missed -= channel;
        send_to_monitor(quint16(channel), CSC_GET_ALL_DATA, {});
        if (had_no_room && !std::exchange(m_told_of_no_room, true))
            emit monitor_has_no_room();
    });
}

void control_center::on_command(
    quint32 command, QObject *context, std::function<void(const QByteArray &)> act)
{
    connect(this, &control_center::told, context, [command, act](quint32 told, const QByteArray &data) {
        if (told == command)
            act(data);
    });
}

void control_center::set_devices(const device_list &devices)
{
    constexpr int time_to_look_around = 3000; // that a monitor needs when it has just started
    m_devices = devices;
    m_knows_devices |= !std::all_of(devices.connected.begin(), devices.connected.end(), is_builtin_product);
    if (m_knows_devices)
        keydeck_mgr(); // what it hears from the monitor is shown beside a keyboard's profiles
    else
        call_after(time_to_look_around, this, [this] {
            if (!std::exchange(m_knows_devices, true))
                emit devices_changed();
        });
    emit devices_changed();
    if (const auto offer = find_successor_offer(get_product_types()))
        emit successor_offered(*offer);
}

void control_center::on_unlock()
{
    m_listeners.notify(&ctrl_center_listener_i::on_lock_changed, 0);
    m_dark.remove(dimming::request);
    m_apply.on_unlock();
}

// The main window

void control_center::set_main_form_dark(bool dark, bool whole_window, bool animation)
{
    if (dark)
        m_dark.add(dimming::request, whole_window, animation);
    else
        m_dark.remove(dimming::request);
}

void control_center::dim_behind_dialog(bool is_open)
{
    if (is_open)
        m_dark.add(dimming::dialog, true, false);
    else
        m_dark.remove(dimming::dialog);
}

// Without a monitor there is nothing to wait for.
bool control_center::has_settings(product_kernel_i &product) const
{
    const bool uses_shared_ones = has_monitor() && !is_builtin_product(product.get_product_type());
    return product.is_finished() && (!uses_shared_ones || m_common_data->is_told());
}

void control_center::wait_for_page(bool waits)
{
    if (waits)
        m_dark.add(dimming::page, false, true);
    else
        m_dark.remove(dimming::page);
}

void control_center::set_language(int language)
{
    const int previous = std::exchange(m_language, language);
    write_language_setting(language);
    m_listeners.notify(&language_listener_i::on_language_changed, this, previous);
}

common_data_mgr_i *control_center::get_common_data_mgr()
{
    return m_common_data.get();
}

fwflash_i *control_center::create_firmware_dialog(QWidget *caller)
{
    if (!m_firmware)
        m_firmware = load("fwflash");
    auto *create = m_firmware->function<fwflash_i *(QWidget *)>("create");
    return create ? create(caller) : nullptr;
}
