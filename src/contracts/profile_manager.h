#pragma once

#include "foundation/interface.h"

class QIODevice;
class QPixmap;
class product_kernel_i;
class profile_i;

// component::profile_manager: keeps the stored profiles of one product, those that are not on the device,
// and runs the dialog that shows both kinds.
class profile_mgr_i : public interface_i
{
public:
    static constexpr guid iid{"{92948A09-F6C0-4B75-8F21-F6A59EF0EDEB}"};

    // Once, before anything else. The component is that of the product's profiles.
    virtual void set_product_kernel(product_kernel_i *kernel, int profile_component_id) = 0;
    virtual product_kernel_i *get_product_kernel() = 0;
    virtual void show_manager() = 0; // returns when the dialog is closed; it may be released meanwhile
    virtual void close_manager() = 0;

    virtual void add_profile(profile_i *profile) = 0; // these two take it over
    virtual void insert_profile(profile_i *profile, int index) = 0;
    virtual void remove_profile(profile_i *profile) = 0; // the caller's again, unless the dialog is open
    virtual void clear_profiles() = 0;
    virtual int profile_count() = 0;
    virtual profile_i *profile_at(int index) = 0; // null when there is none

    // Their number, then their streams. Loading appends, and stops at the first that cannot be read.
    virtual void load_profiles(QIODevice *device) = 0;
    virtual void save_profiles(QIODevice *device) = 0;

    virtual ~profile_mgr_i() = default;
};

// component::image_editor: the user chooses the picture of a profile. Made for one use.
class image_editor_window_i : public interface_i
{
public:
    static constexpr guid iid{"{331B3DE6-B404-46DC-B4A9-02286B77CF99}"};

    virtual int exec_editor(const QPixmap *picture) = 0; // 1 after OK
    virtual void cancel_editor() = 0;
    virtual bool is_cleared() = 0; // the user wants no picture of his own
    virtual const QPixmap *result_image() = 0;
};
