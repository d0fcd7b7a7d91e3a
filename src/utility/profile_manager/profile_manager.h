#pragma once

#include "contracts/ctrl_center_kernel.h"
#include "contracts/product_kernel.h"
#include "contracts/profile_manager.h"
#include "foundation/component_registry.h"
#include "foundation/listener.h"
#include "products/base/stored_profile.h"
#include "utility/profile_manager/profile_list.h"

#include <QPointer>

class manager_dialog;

// The stored profiles of a product, and every way in which a profile goes between them and the device.
class profile_manager_c final : public profile_mgr_i,
                                public product_kernel_listener_i,
                                public product_profile_listener_i,
                                public ctrl_center_listener_i,
                                public listener_i
{
public:
    ~profile_manager_c() override;

    void *query_interface(const guid &id) override;
    void release() override { delete this; }

    void set_product_kernel(product_kernel_i *kernel, int profile_component_id) override;
    product_kernel_i *get_product_kernel() override { return m_kernel; }
    void show_manager() override;
    void close_manager() override;
    void add_profile(profile_i *profile) override { insert_profile(profile, profile_count()); }
    void insert_profile(profile_i *profile, int index) override;
    void remove_profile(profile_i *profile) override;
    void clear_profiles() override;
    int profile_count() override { return int(m_profiles.size()); }
    profile_i *profile_at(int index) override;
    void load_profiles(QIODevice *device) override;
    void save_profiles(QIODevice *device) override;

    // What the user does in the dialog. Each is applied, so that nothing is lost when the device leaves.
    void import_stream(QIODevice &stream);
    void replace(const shown_profile &profile, QIODevice &stream);
    void duplicate(const shown_profile &profile);
    void remove(const shown_profile &profile);
    void change_sides(const shown_profile &profile); // from the device into the store, or back
    void drop(const shown_profile &profile, bool on_device, int before); // reorders, copies or exchanges
    void finish(); // shows and applies any other edit

    bool can_remove(const shown_profile &profile);
    bool can_change_sides(const shown_profile &profile);
    drop_place place_for(const shown_profile &profile, bool on_device);

private:
    void on_current_profile_changed() override { refresh(); }
    void reserved_3() override { }
    void on_apply_common_data() override { }
    void on_profile_marked(product_kernel_i *) override { refresh(); }
    void on_profile_name_changed(product_kernel_i *, int, const QString &) override { refresh(); }
    void reserved_4(product_kernel_i *) override { }
    void on_profile_added(product_kernel_i *, int) override { refresh(); }
    void on_profile_removed(product_kernel_i *, int) override { refresh(); }
    void on_profile_flag_changed(product_kernel_i *, int, quint8) override { refresh(); }
    void on_profile_reloaded(product_kernel_i *, int) override { refresh(); }
    void on_profile_redrawn(product_kernel_i *, int) override { refresh(); }
    void on_product_removed(int product_type) override;
    void on_current_product_changed(product_kernel_i *) override { }
    void on_lock_changed(int locked) override;
    void on_mgr_released(listener_mgr_i *manager) override;

    component_ptr<profile_i> read(QIODevice &stream);
    profile_i *copy(const shown_profile &profile);
    bool put_on_device(const shown_profile &profile, int before);
    bool replace_on_device(const shown_profile &profile, int index);
    void exchange(const shown_profile &stored, int index);
    bool has_room();
    void refresh();

    product_kernel_i *m_kernel = nullptr;
    int m_profile_component = 0;
    QVector<listener_mgr_i *> m_heard; // the kernel and the control centre, while they are there
    std::vector<component_ptr<profile_i>> m_profiles;
    QPointer<manager_dialog> m_dialog; // while it is open
};
