#pragma once

#include "foundation/interface.h"

#include <QString>

class QBuffer;
class QColor;
class QIODevice;
class QPixmap;
class QPushButton;
class QWidget;
class ctrl_center_kernel_i;
class ctrl_funcs_i;
class product_function_page_i;
struct ipc_data_s;

// One product in the configuration program: its pages, its profiles and its share of the records from
// the monitor. A kernel also answers listener_mgr_i and tells its listeners of every change below.
// Profile indices count from 0; a product has at most five profiles. The program never calls what is
// named reserved: it keeps the others in their places.
class product_kernel_i : public interface_i
{
public:
    static constexpr guid iid{"{9314159C-6849-49EE-8367-1E5F76EBF850}"};

    // Called once, right after creation. Pages are shown inside page_parent.
    virtual void init(ctrl_center_kernel_i *host, QWidget *page_parent) = 0;
    virtual ctrl_center_kernel_i *get_ctrl_center() = 0;
    virtual int has_profile_manager() = 0;
    virtual bool has_macros() = 0;
    virtual int get_product_type() = 0;

    virtual product_function_page_i *find_page(int page_id) = 0; // null when unknown
    virtual int get_page_count() = 0;
    virtual product_function_page_i *get_page(int index) = 0;
    virtual void show_page(int page_id) = 0;
    virtual void hide_page() = 0;

    virtual void open_profile_manager() = 0;
    virtual quint8 max_profile_count() = 0;
    virtual quint8 profile_count() = 0;
    virtual int current_profile() = 0;
    virtual int desktop_profile() = 0; // the one for when no program is in front, negative for none
    virtual void activate_profile(quint8 index) = 0;
    virtual void add_profile() = 0;
    virtual void insert_profile(int before) = 0;
    virtual void delete_profile(quint8 index) = 0;
    virtual void set_desktop_profile(quint8 index) = 0; // 255 for none
    virtual void rename_profile(int index, const QString &name) = 0;
    virtual void set_auto_switch(int index, bool on) = 0;
    virtual void set_program_path(
        int index, int place, const QString &path) = 0; // five places; empty frees one
    virtual void set_profile_image(int index, const QPixmap *image) = 0;
    virtual void reserved_26(int) = 0;
    virtual void reset_profile_image(int index) = 0;
    virtual QString profile_name(int index) = 0;
    virtual bool auto_switch(int index) = 0;
    virtual QString program_path(int index, int place) = 0;
    virtual const QPixmap *profile_image(int index) = 0;

    virtual int is_active() = 0; // the product is selected dimmed until it is active and finished
    virtual bool has_custom_image(int index) = 0;
    virtual void export_profile(QIODevice *file, quint8 index) = 0;
    virtual bool import_profile(QIODevice *file, quint8 index) = 0; // false: nothing has changed
    virtual bool is_finished() = 0;

    virtual void add_favorite(ctrl_funcs_i *control) = 0;
    virtual void remove_favorite(ctrl_funcs_i *control) = 0;
    virtual int reserved_39() = 0;
    virtual int reserved_40(int) = 0;

    // Sends the changed settings to the monitor; true when it did and the monitor will answer with an unlock.
    virtual bool apply() = 0;
    virtual void send_command(quint32 command, const QString &key) = 0;
    virtual void on_monitor_record(const ipc_data_s *record) = 0;
    virtual QString put_share_memory(QBuffer *data) = 0; // the segment's key

    // The partner device that a key is assigned to: one byte, then its parl_device_info_t. Null when none.
    virtual const void *key_parl_record(quint8 profile, int key_code) = 0;

    virtual ~product_kernel_i() = default;

    // The profile in use and the desktop profile go along, and what lies between closes up.
    virtual void move_profile(int /* from */, int /* to */) { }
    virtual bool has_changes() { return true; } // false when it is known that an apply has no news
};

// The tabs of a product. The window remembers the last one by its number.
namespace page_id
{
enum : int {
    keys = 1,
    lighting = 2,
    settings = 4, // a product opens with it
    favorites = 5,
    sound = 6,
    microphone = 7,
    away = 8, // no tab: it stands in for them all while a wireless device is out of reach
};
}

// One tab of a product. The object lives as long as its kernel, its form only while it is shown.
class product_function_page_i : public interface_i
{
public:
    static constexpr guid iid{"{41B40BB3-53E4-4719-A89A-E6574805BFA3}"};

    virtual void init() = 0;
    virtual int get_id() = 0;
    virtual int reserved_4() = 0;
    virtual void set_parent(QWidget *parent) = 0;
    virtual void reset_control(ctrl_funcs_i *control) = 0; // back to its defaults, on the device too
    virtual void reserved_7() = 0;
    virtual void reserved_8() = 0;
    virtual QPushButton *get_tab_button() = 0; // a new one each time; the caller owns it
    virtual void show() = 0;
    virtual void hide() = 0;
};

// What a product kernel tells its listeners about its profiles, always with itself first.
class product_profile_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{4DC179CD-52C7-45FF-8F47-D37113DBC199}"};

    virtual void on_profile_marked(product_kernel_i *product) = 0; // another desktop profile
    virtual void on_profile_name_changed(product_kernel_i *product, int index, const QString &name) = 0;
    virtual void reserved_4(product_kernel_i *product) = 0;
    virtual void on_profile_added(product_kernel_i *product, int index) = 0;
    virtual void on_profile_removed(product_kernel_i *product, int index) = 0;
    virtual void on_profile_flag_changed(product_kernel_i *product, int index, quint8 auto_switch) = 0;
    virtual void on_profile_reloaded(product_kernel_i *product, int index) = 0;
    virtual void on_profile_redrawn(product_kernel_i *product, int index) = 0; // another image
};

class product_kernel_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{BA0CF2FD-9378-4EB3-B484-855B7BC0CFF8}"};

    virtual void on_current_profile_changed() = 0;
    virtual void reserved_3() = 0;
    virtual void
    on_apply_common_data() = 0; // the settings that products share go to the monitor if they changed
};

// Answered by kernels whose profiles carry a colour in place of a picture.
class product_profile_color_i : public interface_i
{
public:
    static constexpr guid iid{"{6D311A80-B627-4C08-BB9D-6146503B115C}"};

    virtual void set_profile_color(const QColor &color, int index, bool chosen) = 0; // false after a reset
};

// Answered by kernels of products with smart keys.
class product_keydeck_i : public interface_i
{
public:
    static constexpr guid iid{"{CD5BFE1A-E944-4296-A36B-DD9BDB0FB28F}"};
};
