#pragma once

#include "contracts/asked_profile.h"
#include "contracts/components.h"
#include "contracts/profile_manager.h"
#include "foundation/component_registry.h"
#include "foundation/listener.h"
#include "products/base/product_state.h"

#include <QObject>

// The half of a product kernel that the profile bar and the profile manager work with. It changes the state
// and tells its listeners; indices beyond the profiles change nothing.
class kernel_with_profiles : public product_kernel_i, public listener_mgr_i, public profile_changes_i
{
public:
    ~kernel_with_profiles() override;

    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }

    int has_profile_manager() override;
    void open_profile_manager() override;

    quint8 max_profile_count() override { return quint8(m_state->max_profiles()); }
    quint8 profile_count() override;
    int current_profile() override { return m_state->profile(); }
    int desktop_profile() override { return m_state->m_main_sub_data.desktop_profile; }
    void activate_profile(quint8 index) override;
    void change_profile(int index, const std::function<void()> &change) override;
    void add_profile() override { insert_profile(profile_count()); }
    void insert_profile(int before) override;
    void delete_profile(quint8 index) override;
    void move_profile(int from, int to) override;
    void set_desktop_profile(quint8 index) override;
    void export_profile(QIODevice *file, quint8 index) override;
    bool import_profile(QIODevice *file, quint8 index) override;

    QString profile_name(int index) override { return get_text(m_state->m_profile_datas.value(index).name); }
    bool auto_switch(int index) override { return m_state->m_profile_datas.value(index).auto_switch; }
    bool has_custom_image(int index) override { return m_state->m_profile_datas.value(index).custom_image; }
    QString program_path(int index, int place) override;
    const QPixmap *profile_image(int index) override;
    void rename_profile(int index, const QString &name) override;
    void set_auto_switch(int index, bool on) override;
    void set_program_path(int index, int place, const QString &path) override;
    void set_profile_image(int index, const QPixmap *image) override;
    void reset_profile_image(int index) override { set_profile_image(index, nullptr); }
    void reserved_26(int) override { }

protected:
    explicit kernel_with_profiles(std::unique_ptr<product_state> state)
        : m_state(std::move(state))
    {
    }

    virtual void refresh_page() = 0;
    void show_state(); // on the page, and to the listeners
    void take_stored_profiles(); // from the manager, while it is open

    const std::unique_ptr<product_state> m_state; // with what the user has changed

private:
    bool has_profile(int index) { return index >= 0 && index < profile_count(); }
    void join_macros(int index);

    listener_list m_listeners;
    component_ptr<profile_mgr_i> m_manager; // from its first use on
    QByteArray m_managed_profiles; // the stored profiles as it has them
    bool m_is_managing = false;
    QObject m_life;
};

// Under this number the module offers new profiles of a product.
constexpr int get_profile_component(int product_type)
{
    return product_type << 16 | component::profile_manager;
}
