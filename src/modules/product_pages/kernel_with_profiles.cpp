#include "modules/product_pages/kernel_with_profiles.h"

#include "contracts/common_data.h"
#include "contracts/ctrl_center_kernel.h"
#include "kit/host.h"
#include "persistence/macros.h"
#include "products/base/key_access.h"
#include "products/base/state_profiles.h"
#include "products/base/stored_profile.h"

#include <QBuffer>
#include <QPointer>

using profile_listener = product_profile_listener_i;

kernel_with_profiles::~kernel_with_profiles()
{
    m_listeners.release(this);
}

void kernel_with_profiles::show_state()
{
    refresh_page();
    m_listeners.notify(&product_kernel_listener_i::on_current_profile_changed);
}

// --- the manager ---

int kernel_with_profiles::has_profile_manager()
{
    return max_profile_count() > 1 && keeps_stored_profiles(m_state->type());
}

// The manager has no button that cancels: what it has not applied itself is applied when it closes.
void kernel_with_profiles::open_profile_manager()
{
    if (m_is_managing || !is_finished() || !has_profile_manager())
        return;
    if (!m_manager) {
        m_manager = create_component<profile_mgr_i>(component::profile_manager);
        if (!m_manager)
            return;
        m_manager->set_product_kernel(this, get_profile_component(m_state->type()));
    }
    if (m_managed_profiles != m_state->m_stored_profiles) {
        QBuffer stored(&m_state->m_stored_profiles);
        stored.open(QIODevice::ReadOnly);
        m_manager->clear_profiles();
        m_manager->load_profiles(&stored);
    }

    const QByteArray before = m_state->write_answer();
    const QPointer<QObject> life = &m_life;
    m_is_managing = true;
    m_manager->show_manager();
    if (!life) // unplugged
        return;
    take_stored_profiles();
    m_is_managing = false;
    if (m_state->write_answer() != before && has_changes())
        get_ctrl_center()->apply_all();
}

void kernel_with_profiles::take_stored_profiles()
{
    if (!m_is_managing)
        return;
    QBuffer stored;
    stored.open(QIODevice::WriteOnly);
    m_manager->save_profiles(&stored);
    m_state->m_stored_profiles = m_managed_profiles = stored.data();
}

// --- whole profiles ---

quint8 kernel_with_profiles::profile_count()
{
    return is_finished() && !m_state->is_away() ? quint8(count_profiles(*m_state)) : 0;
}

void kernel_with_profiles::activate_profile(quint8 index)
{
    if (!has_profile(index) || index == current_profile())
        return;
    select_profile(*m_state, index);
    show_state();
}

void kernel_with_profiles::change_profile(int index, const std::function<void()> &change)
{
    if (index < 0 || index >= max_profile_count())
        return;
    const quint8 shown = std::exchange(m_state->m_profile.current, quint8(index));
    change();
    m_state->m_profile.current = shown;
    if (index != shown)
        refresh_page(); // its controls have taken the change for their own
}

void kernel_with_profiles::insert_profile(int before)
{
    const int count = profile_count();
    if (count == 0 || count >= max_profile_count() || before < 0 || before > count
        || has_fixed_profiles(m_state->type()))
        return;
    ::insert_profile(*m_state, before);
    m_listeners.notify(&profile_listener::on_profile_added, this, before);
    show_state();
}

void kernel_with_profiles::delete_profile(quint8 index)
{
    if (!has_profile(index) || profile_count() == 1 || has_fixed_profiles(m_state->type()))
        return;
    ::delete_profile(*m_state, index);
    m_listeners.notify(&profile_listener::on_profile_removed, this, int(index));
    show_state();
}

void kernel_with_profiles::move_profile(int from, int to)
{
    if (!has_profile(from) || !has_profile(to) || from == to)
        return;
    ::move_profile(*m_state, from, to);
    for (int index = std::min(from, to); index <= std::max(from, to); ++index)
        m_listeners.notify(&profile_listener::on_profile_reloaded, this, index);
    show_state();
}

void kernel_with_profiles::set_desktop_profile(quint8 index)
{
    m_state->m_main_sub_data.desktop_profile = has_profile(index) ? index : -1;
    m_listeners.notify(&profile_listener::on_profile_marked, this);
}

void kernel_with_profiles::export_profile(QIODevice *file, quint8 index)
{
    const profile_layout *layout = find_profile_layout(m_state->type());
    if (file && layout && has_profile(index))
        file->write(write_profile(*layout, get_profile(*m_state, index)));
}

bool kernel_with_profiles::import_profile(QIODevice *file, quint8 index)
{
    const auto profile =
        file && has_profile(index) ? read_profile_file(m_state->type(), *file) : std::nullopt;
    if (!profile)
        return false;
    set_profile(*m_state, index, *profile);
    if (auto *keys = m_state->ability<key_access>())
        keys->drop_empty_launches(index);
    join_macros(index);
    m_listeners.notify(&profile_listener::on_profile_reloaded, this, int(index));
    show_state();
    return true;
}

void kernel_with_profiles::join_macros(int index)
{
    auto *keeper = query<macro_mgr_fm_client_i>(get_common_data_mgr());
    if (!keeper)
        return;
    QVector<macro_group_t> list = *get_common_macro_data();
    m_state->join_macros(index, list);
    if (list != *get_common_macro_data())
        keeper->apply_macro_list(&list);
}

// --- name, programs, picture ---

QString kernel_with_profiles::program_path(int index, int place)
{
    return has_profile(index) && place >= 0 && place < programs_per_profile
        ? get_text(m_state->m_game_file_names.at(index).path[place])
        : QString();
}

const QPixmap *kernel_with_profiles::profile_image(int index)
{
    return has_profile(index) ? &m_state->m_icons.at(index) : nullptr;
}

void kernel_with_profiles::rename_profile(int index, const QString &name)
{
    if (!has_profile(index))
        return;
    set_text(m_state->m_profile_datas[index].name, name);
    m_listeners.notify(&profile_listener::on_profile_name_changed, this, index, profile_name(index));
}

void kernel_with_profiles::set_auto_switch(int index, bool on)
{
    if (!has_profile(index))
        return;
    m_state->m_profile_datas[index].auto_switch = on;
    m_listeners.notify(&profile_listener::on_profile_flag_changed, this, index, quint8(on));
}

// A path that does not fit would name another program when cut.
void kernel_with_profiles::set_program_path(int index, int place, const QString &path)
{
    if (!has_profile(index) || place < 0 || place >= programs_per_profile
        || path.size() > longest_program_path)
        return;
    set_text(m_state->m_game_file_names[index].path[place], path);
    m_listeners.notify(&profile_listener::on_profile_redrawn, this, index); // it may show the program's icon
}

void kernel_with_profiles::set_profile_image(int index, const QPixmap *image)
{
    if (!has_profile(index))
        return;
    m_state->m_icons[index] = image ? *image : QPixmap();
    m_state->m_profile_datas[index].custom_image = image != nullptr;
    m_listeners.notify(&profile_listener::on_profile_redrawn, this, index);
}
