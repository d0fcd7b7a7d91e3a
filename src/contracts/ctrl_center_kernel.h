#pragma once

#include "foundation/interface.h"

#include <QList>
#include <QString>

class QWidget;
class common_data_mgr_i;
class keydeck_mgr_i;
class orva_effect_controller_i;
class product_kernel_i;
class text_provider_i;
class waves_driver_i;

// The heart of the configuration program, as its pages, product kernels and modules see it. The
// component registry hands it out as its host; its life is that of the main window.
class ctrl_center_kernel_i : public interface_i
{
public:
    static constexpr guid iid{"{4F30DE37-C9B9-4282-888C-931DF36C8769}"};

    // One record to the monitor; a kernel stands for the channel of its product type.
    virtual void send_to_monitor(product_kernel_i *product, quint32 command, const QString &key) = 0;
    virtual void send_to_monitor(quint16 channel, quint32 command, const QString &key) = 0;
    virtual bool apply_all() = 0; // everything that changed, of all products; does not wait

    virtual common_data_mgr_i *get_common_data_mgr() = 0;
    virtual orva_effect_controller_i *get_effect_controller() = 0; // null without its module
    virtual text_provider_i *get_text_table() = 0; // null without the translator module
    virtual product_kernel_i *get_product_kernel(int product_type) = 0;
    virtual product_kernel_i *get_current_product_kernel() = 0; // null when no product is selected
    virtual QList<int> get_product_types() = 0; // those that have a kernel, ascending

    // The slots of the profile bar, 0 to 4; 255 when none is active.
    virtual int get_current_profile() = 0;
    virtual QWidget *get_profile_slot_widget(quint8 slot) = 0;

    virtual bool is_main_form_dark() = 0;
    virtual void select_product(product_kernel_i *product) = 0;
    virtual void set_current_profile(quint8 slot) = 0;

    // Dims the main window while a dialog runs above it.
    virtual void set_main_form_dark(bool dark, bool whole_window, bool animation) = 0;
    virtual void set_dark_text(const QString &text) = 0;

    virtual void set_wheel_enabled(bool enabled) = 0; // whether the mouse wheel scrolls the product page
};

// What pages and forms that attach to the kernel hear from it.
class ctrl_center_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{C44B54D3-D708-4D79-BABD-DFC7BE57EC90}"};

    virtual void on_product_removed(int product_type) = 0;
    virtual void on_current_product_changed(product_kernel_i *previous) = 0; // may be null
    virtual void on_lock_changed(int locked) = 0; // always 0: the monitor let go
};

// Further faces of the kernel.

class settings_mgr_i : public interface_i
{
public:
    static constexpr guid iid{"{0AF57AE9-76B8-4FA9-9D55-2B2165F3BB9D}"};

    virtual void open_settings(int page) = 0; // returns at once
};

class waves_driver_owner_i : public interface_i
{
public:
    static constexpr guid iid{"{43187C8F-AA1D-4136-93ED-3D8FE18627D9}"};

    virtual waves_driver_i *get_waves_driver() = 0;
};

class orva_effect_ctrl_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{3BEB083F-8A5B-403B-9333-955EEA5D65B0}"};

    virtual void on_brightness_changed(int brightness) = 0;
};

class keydeck_mgr_owner_i : public interface_i
{
public:
    static constexpr guid iid{"{A7A718B9-C180-4195-8612-6262DCDFB8D0}"};

    virtual keydeck_mgr_i *keydeck_mgr() = 0; // null without the smart-key module
};

class ctrl_center_loading_animation_owner_i : public interface_i
{
public:
    static constexpr guid iid{"{BCC3D11D-068D-429F-83C3-A603B1356AFD}"};

    virtual bool is_main_form_dark() = 0;
    virtual void set_dark_alpha(int alpha) = 0;
};
