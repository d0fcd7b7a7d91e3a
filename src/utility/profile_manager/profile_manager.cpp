#include "utility/profile_manager/profile_manager.h"

#include "kit/host.h"
#include "persistence/stream.h"
#include "products/base/profile_layout.h"
#include "profile_view/profile_name_edit.h"
#include "utility/profile_manager/manager_dialog.h"

#include <QBuffer>

profile_manager_c::~profile_manager_c()
{
    close_manager();
    for (listener_mgr_i *heard : std::as_const(m_heard))
        heard->detach_listener(this);
}

void *profile_manager_c::query_interface(const guid &id)
{
    return find_interface<profile_mgr_i, product_kernel_listener_i, product_profile_listener_i,
        ctrl_center_listener_i, listener_i>(this, id);
}

void profile_manager_c::set_product_kernel(product_kernel_i *kernel, int profile_component_id)
{
    m_kernel = kernel;
    m_profile_component = profile_component_id;
    for (listener_mgr_i *heard : {query<listener_mgr_i>(kernel), query<listener_mgr_i>(get_host())})
        if (heard) {
            heard->attach_listener(this);
            m_heard += heard;
        }
}

void profile_manager_c::on_mgr_released(listener_mgr_i *manager)
{
    m_heard.removeAll(manager);
    close_manager();
}

void profile_manager_c::on_product_removed(int product_type)
{
    if (m_kernel && product_type == m_kernel->get_product_type())
        close_manager();
}

void profile_manager_c::on_lock_changed(int locked)
{
    if (m_dialog)
        m_dialog->set_locked(locked);
}

// --- the dialog ---

void profile_manager_c::show_manager()
{
    if (m_dialog || !m_kernel)
        return;
    manager_dialog dialog(*this);
    m_dialog = &dialog;
    dialog.run_dialog();
}

void profile_manager_c::close_manager()
{
    if (m_dialog)
        std::exchange(m_dialog, nullptr)->abandon();
}

void profile_manager_c::refresh()
{
    if (m_dialog)
        m_dialog->refresh();
}

// --- the stored profiles ---

void profile_manager_c::insert_profile(profile_i *profile, int index)
{
    if (!profile)
        return;
    profile->set_model_id(get_profile_model(m_kernel->get_product_type()));
    m_profiles.emplace(m_profiles.begin() + std::clamp(index, 0, profile_count()), profile);
    refresh();
}

void profile_manager_c::remove_profile(profile_i *profile)
{
    const auto found = std::find_if(
        m_profiles.begin(), m_profiles.end(), [profile](const auto &one) { return one.get() == profile; });
    if (found == m_profiles.end())
        return;
    found->release(); // the pointer only
    m_profiles.erase(found);
    refresh();
    if (m_dialog)
        profile->release();
}

void profile_manager_c::clear_profiles()
{
    const auto shown_so_far = std::exchange(m_profiles, {});
    refresh();
}

profile_i *profile_manager_c::profile_at(int index)
{
    return index >= 0 && index < profile_count() ? m_profiles[size_t(index)].get() : nullptr;
}

component_ptr<profile_i> profile_manager_c::read(QIODevice &stream)
{
    auto profile = create_component<profile_i>(m_profile_component);
    return profile && profile->import_profile_file(stream) ? std::move(profile) : nullptr;
}

void profile_manager_c::load_profiles(QIODevice *device)
{
    qint32 count = 0;
    record_reader(device) >> count;
    for (; count > 0; --count) {
        component_ptr<profile_i> profile = read(*device);
        if (!profile)
            return; // where the next one begins cannot be told
        add_profile(profile.release());
    }
}

void profile_manager_c::save_profiles(QIODevice *device)
{
    device->write(write_all(qint32(profile_count())));
    for (const auto &profile : m_profiles)
        profile->export_profile_file(*device);
}

// --- what the user does ---

profile_i *profile_manager_c::copy(const shown_profile &profile)
{
    QBuffer stream;
    stream.setData(profile.stream());
    stream.open(QIODevice::ReadOnly);
    return read(stream).release();
}

bool profile_manager_c::has_room()
{
    return m_kernel->profile_count() < m_kernel->max_profile_count();
}

bool profile_manager_c::replace_on_device(const shown_profile &profile, int index)
{
    QBuffer stream;
    stream.setData(profile.stream());
    stream.open(QIODevice::ReadOnly);
    return m_kernel->import_profile(&stream, quint8(index));
}

bool profile_manager_c::put_on_device(const shown_profile &profile, int before)
{
    const int count = m_kernel->profile_count();
    m_kernel->insert_profile(before);
    if (m_kernel->profile_count() == count)
        return false;
    if (replace_on_device(profile, before))
        return true;
    m_kernel->delete_profile(quint8(before));
    return false;
}

// Neither is lost.
void profile_manager_c::exchange(const shown_profile &stored, int index)
{
    component_ptr<profile_i> replaced(copy({m_kernel, index}));
    if (replaced && replace_on_device(stored, index))
        m_profiles[size_t(stored.index)].swap(replaced);
    finish(); // while both are there: the row still shows the old one
}

void profile_manager_c::finish()
{
    refresh();
    if (ctrl_center_kernel_i *center = m_kernel->get_ctrl_center())
        center->apply_all();
}

void profile_manager_c::import_stream(QIODevice &stream)
{
    add_profile(read(stream).release());
    finish();
}

void profile_manager_c::replace(const shown_profile &profile, QIODevice &stream)
{
    if (profile.is_on_device())
        m_kernel->import_profile(&stream, quint8(profile.index));
    else if (profile.stored && profile.stored->import_profile_file(stream))
        profile.stored->set_model_id(get_profile_model(m_kernel->get_product_type()));
    finish();
}

// "Game[1]", "Game[2]" and so on; the name gives way to the number.
void profile_manager_c::duplicate(const shown_profile &profile)
{
    profile_i *twin = copy(profile);
    if (!twin)
        return;
    const auto is_taken = [this](const QString &name) {
        return std::any_of(m_profiles.begin(), m_profiles.end(),
            [&name](const auto &stored) { return stored->get_profile_name() == name; });
    };
    int number = 0;
    do {
        const QString suffix = QString("[%1]").arg(++number);
        twin->set_profile_name(profile.name().left(longest_profile_name - suffix.size()) + suffix);
    } while (is_taken(twin->get_profile_name()));
    add_profile(twin);
    finish();
}

bool profile_manager_c::can_remove(const shown_profile &profile)
{
    return profile.stored
        || (m_kernel->profile_count() > 1 && !has_fixed_profiles(m_kernel->get_product_type()));
}

void profile_manager_c::remove(const shown_profile &profile)
{
    if (profile.stored)
        remove_profile(profile.stored);
    else
        m_kernel->delete_profile(quint8(profile.index));
    finish();
}

bool profile_manager_c::can_change_sides(const shown_profile &profile)
{
    return profile.stored ? has_room() : can_remove(profile);
}

// A profile leaves the device or the store only when the other side has taken it.
void profile_manager_c::change_sides(const shown_profile &profile)
{
    if (!can_change_sides(profile))
        return;
    if (profile.stored) {
        if (put_on_device(profile, m_kernel->profile_count()))
            remove(profile);
    } else if (profile_i *stored = copy(profile)) {
        add_profile(stored);
        remove(profile);
    }
}

drop_place profile_manager_c::place_for(const shown_profile &profile, bool on_device)
{
    if (!profile.stored || !on_device || has_room())
        return drop_place::gap;
    return has_fixed_profiles(m_kernel->get_product_type()) ? drop_place::row : drop_place::none;
}

void profile_manager_c::drop(const shown_profile &profile, bool on_device, int before)
{
    if (place_for(profile, on_device) == drop_place::row)
        return exchange(profile, before);
    const int to = before > profile.index ? before - 1 : before; // within its own list
    if (on_device == profile.is_on_device() && to == profile.index)
        return;
    if (profile.is_on_device() && on_device) {
        m_kernel->move_profile(profile.index, to);
    } else if (profile.is_on_device()) {
        insert_profile(copy(profile), before);
    } else if (on_device) {
        put_on_device(profile, before);
    } else {
        component_ptr<profile_i> moved = std::move(m_profiles[size_t(profile.index)]);
        m_profiles.erase(m_profiles.begin() + profile.index);
        m_profiles.insert(m_profiles.begin() + to, std::move(moved));
    }
    finish();
}
