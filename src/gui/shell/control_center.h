#pragma once

#include "contracts/audio_driver.h"
#include "contracts/ctrl_center_kernel.h"
#include "contracts/ipc.h"
#include "contracts/unapplied_changes.h"
#include "foundation/component_registry.h"
#include "foundation/language.h"
#include "foundation/message_center.h"
#include "foundation/share_memory.h"
#include "foundation/ui_text.h"
#include "gui/shell/device_list.h"
#include "gui/shell/dimming.h"
#include "gui/shell/product_kernels.h"
#include "gui/shell/settings_apply.h"
#include "gui/shell/successor_offer.h"

#include <QObject>

class common_data_mgr_c;
class fwflash_i;
class record_channel;
struct ipc_message;

// The heart of the configuration program: it knows the devices, keeps a kernel for each connected product,
// speaks with the monitor, and is the host that pages, product kernels and modules attach to.
// It knows no window: what users see follows its signals.
class control_center final : public QObject,
                             public ctrl_center_kernel_i,
                             public listener_mgr_i,
                             public language_listener_mgr_i,
                             public product_profile_listener_i,
                             public product_kernel_listener_i,
                             public listener_i,
                             public settings_mgr_i,
                             public waves_driver_owner_i,
                             public orva_effect_ctrl_listener_i,
                             public keydeck_mgr_owner_i,
                             public ctrl_center_loading_animation_owner_i,
                             public message_center_owner_i
{
    Q_OBJECT
public:
    control_center();
    ~control_center() override;

    void start(); // the monitor, and the connection to it

    // Devices
    const device_list &devices() const { return m_devices; }
    bool knows_devices() const { return m_knows_devices; } // the monitor has told of them
    bool has_monitor() const;
    bool misses_monitor() const; // it had time enough to answer
    void set_devices(const device_list &devices);
    QList<int> known_products() const; // those that can have a kernel, ascending
    void set_page_parent(QWidget *parent) { m_page_parent = parent; } // where kernels show their pages
    void set_slot_widgets(std::function<QWidget *(int slot)> find) { m_find_slot_widget = std::move(find); }
    void add_product(int type); // gives a connected product its kernel, if its module is there
    void add_product(int type, component_ptr<product_kernel_i> kernel); // a feature brings its own
    void remove_product(int type); // tells the listeners now, and releases the kernel a moment later
    void release_products(); // before their pages lose their place
    QList<int> changed_products_away() const { return m_unapplied.keys(); }
    bool apply_while_away(int type); // the monitor keeps it until the product is back

    // The selected product. The product list first names it, so that everybody finds its kernel, and then
    // announces it: the page host builds its tabs, and the listeners hear of it.
    int current_product() const { return m_current_product; }
    void set_current_product(int type) { m_current_product = type; } // 0 for none
    void announce_current_product(product_kernel_i *previous);

    // To the monitor, on the channel of this program
    void send_command(quint32 command, const QByteArray &number = {}); // some commands bring a number
    bool send_shared(quint32 command, const QByteArray &data); // in a shared block
    void apply_later(const QVector<int> &products) { m_apply.apply_later(products); }
    void apply_changes() { m_apply.apply_changes(); } // for AUTO APPLY: nothing when nothing has changed
    void take_back_live_values() { m_apply.take_back_live_values(); }
    bool is_applying() const { return m_apply.is_running(); }
    bool has_left_out() const { return m_apply.has_left_out(); }

    common_data_mgr_c &common_data() { return *m_common_data; }
    void set_language(int language); // and remembers it
    const darkness &dark() const { return m_dark.shown(); }
    bool has_settings(product_kernel_i &product) const; // its own, and those that all products share
    void dim_behind_dialog(bool is_open);
    void wait_for_page(bool waits); // dims the pages until the selected product has its settings
    fwflash_i *create_firmware_dialog(QWidget *caller); // null without its module

    void *query_interface(const guid &id) override;
    void release() override { } // its life is that of the program

    // ctrl_center_kernel_i
    void send_to_monitor(product_kernel_i *product, quint32 command, const QString &key) override;
    void send_to_monitor(quint16 channel, quint32 command, const QString &key) override;
    bool apply_all() override { return m_apply.apply_all(); }
    common_data_mgr_i *get_common_data_mgr() override;
    orva_effect_controller_i *get_effect_controller() override;
    text_provider_i *get_text_table() override { return m_texts.get(); }
    product_kernel_i *get_product_kernel(int type) override { return m_products.find(type); }
    product_kernel_i *get_current_product_kernel() override { return m_products.find(m_current_product); }
    QList<int> get_product_types() override { return m_products.types(); }
    int get_current_profile() override { return m_current_profile; }
    QWidget *get_profile_slot_widget(quint8 slot) override;
    bool is_main_form_dark() override { return dark().is_on; }
    void select_product(product_kernel_i *product) override;
    void set_current_profile(quint8 slot) override;
    void set_main_form_dark(bool dark, bool whole_window, bool animation) override;
    void set_dark_text(const QString &text) override { m_dark.set_text(text); }
    void set_dark_alpha(int alpha) override { m_dark.set_alpha(alpha); }
    void set_wheel_enabled(bool enabled) override { emit wheel_switched(enabled); }

    // Its further faces
    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }
    int get_language() override { return m_language; }
    void open_settings(int page) override { emit settings_wanted(page); }
    waves_driver_i *get_waves_driver() override { return m_audio_driver.get(); }
    void on_brightness_changed(int brightness) override;
    keydeck_mgr_i *keydeck_mgr() override;
    message_center_i *get_message_center() override { return &m_messages; }

    // What a product kernel tells of its profiles; only the selected one matters.
    void on_profile_marked(product_kernel_i *product) override { refresh_profiles(product); }
    void on_profile_name_changed(product_kernel_i *product, int, const QString &) override
    {
        refresh_profiles(product);
    }
    void reserved_4(product_kernel_i *) override { }
    void on_profile_added(product_kernel_i *product, int) override { refresh_profiles(product); }
    void on_profile_removed(product_kernel_i *product, int) override { refresh_profiles(product); }
    void on_profile_flag_changed(product_kernel_i *product, int, quint8) override
    {
        refresh_profiles(product);
    }
    void on_profile_reloaded(product_kernel_i *product, int) override { refresh_profiles(product); }
    void on_profile_redrawn(product_kernel_i *product, int) override { refresh_profiles(product); }
    void on_current_profile_changed() override { refresh_profiles(get_current_product_kernel()); }
    void reserved_3() override { }
    void on_apply_common_data() override { }
    void on_mgr_released(listener_mgr_i *) override { }

    // For what the monitor tells the program itself: whoever has a use for a command says so here.
    void on_command(
        quint32 command, QObject *context, std::function<void(const QByteArray &shared_data)> act);

signals:
    void told(quint32 command, const QByteArray &shared_data); // see on_command
    void devices_changed(); // see devices()
    void kernels_changed(); // see get_product_types()
    void product_left(int type); // it has been unplugged; its kernel is still there
    void product_wanted(int type); // the product list selects it
    void current_product_changed(); // the page host builds its tabs
    void profiles_changed(); // of the selected product, or it is gone
    void shared_settings_changed(); // of the mouse, the keyboard or the macros, by the monitor
    void wheel_switched(bool enabled); // whether the mouse wheel scrolls the page
    void dark_changed(); // see dark()
    void applied(); // every product has been answered
    void settings_wanted(int page);
    void successor_offered(const successor_offer &offer);
    void monitor_lost(bool while_applying);
    void monitor_has_no_room(); // for what it wants to tell; once

private:
    void start_monitor();
    void on_record(const ipc_message &message);
    void on_missed(int channel, bool had_no_room);
    void on_unlock();
    void refresh_profiles(product_kernel_i *product);
    void start_product(product_kernel_i *product);
    void keep_changes(int type);
    void release_product(int type);
    void release_leaving(int type);

    comp_creator_c m_registry;
    message_center_c m_messages;
    share_memory_pool_c m_pool;
    listener_list m_listeners;

    // All but the translator are loaded when somebody first needs them.
    std::unique_ptr<loaded_module> m_translator, m_utility, m_firmware, m_lighting, m_keydeck;
    component_ptr<text_provider_i> m_texts;
    orva_effect_controller_i *m_effects = nullptr;
    keydeck_mgr_i *m_keydeck_mgr = nullptr;

    component_ptr<waves_driver_i> m_audio_driver;
    std::unique_ptr<record_channel> m_monitor;
    bool m_waited_for_monitor = false;
    QSet<int> m_missed; // channels on which the monitor will be asked again
    bool m_told_of_no_room = false;
    std::unique_ptr<common_data_mgr_c> m_common_data;
    device_list m_devices;
    bool m_knows_devices = false;
    product_kernels m_products;
    QMap<int, unapplied_changes> m_unapplied; // by the device that has left
    QSet<int> m_leaving; // products whose kernels are about to go
    dimming m_dark;
    settings_apply m_apply;
    std::function<QWidget *(int slot)> m_find_slot_widget;
    QWidget *m_page_parent = nullptr;
    bool m_hears_brightness = false; // from the monitor, which need not be told of it
    int m_current_product = 0;
    int m_current_profile = 0;
    int m_language;
    language_listener_c m_translations;
};
