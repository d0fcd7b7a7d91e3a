#include "modules/product_pages/mouse_kernel.h"

#include "contracts/ctrl_center_kernel.h"
#include "contracts/ipc.h"
#include "contracts/popups.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/ui_text.h"
#include "persistence/settings.h"

#include <QBuffer>
#include <QTimer>

mouse_kernel::mouse_kernel(const mouse_model &model, comp_creator_i *registry)
    : m_model(model)
    , m_registry(registry)
    , m_state(model)
    , m_known(model)
{
}

mouse_kernel::~mouse_kernel()
{
    hide_page();
    m_controls.reset();
    m_listeners.release(this);
}

void mouse_kernel::init(ctrl_center_kernel_i *host, QWidget *page_parent)
{
    constexpr int text_settings = 27;
    constexpr int text_favorites = 2001;

    m_host = host;
    read_setting(global_func_c::get_product_setting_name(product::suite), favorites_key(), m_favorites);
    const auto reset = [this](ctrl_funcs_i *control) { m_controls->reset(control); };
    m_pages.push_back(std::make_unique<control_page>(
        control_page::settings, text_settings, [this] { return m_controls->list(); }, reset));
    m_pages.push_back(std::make_unique<control_page>(
        control_page::favorites, text_favorites,
        [this] {
            QList<ctrl_funcs_i *> controls;
            for (ctrl_funcs_i *control : m_controls->list())
                if (control->is_favorite())
                    controls.append(control);
            return controls;
        },
        reset));
    for (const auto &page : m_pages)
        page->set_parent(page_parent);

    m_controls.emplace(
        m_model, m_state, mouse_controls::host{m_registry, this, host->get_common_data_mgr(), [this] {
                                                   // The control that asks may be gone before the user has
                                                   // answered.
                                                   QTimer::singleShot(0, &m_life, [this] { reset_device(); });
                                               }});
    for (ctrl_funcs_i *control : m_controls->list())
        if (m_favorites.contains(m_controls->id_of(control)))
            control->set_favorite(true);
    send_command(CSC_GET_ALL_DATA, {});
}

// --- pages ---

product_function_page_i *mouse_kernel::find_page(int page_id)
{
    for (const auto &page : m_pages)
        if (page->get_id() == page_id)
            return page.get();
    return nullptr;
}

product_function_page_i *mouse_kernel::get_page(int index)
{
    return index >= 0 && index < get_page_count() ? m_pages[index].get() : nullptr;
}

void mouse_kernel::show_page(int page_id)
{
    hide_page();
    m_shown = static_cast<control_page *>(find_page(page_id));
    if (!m_shown)
        return;
    m_controls->refresh();
    m_shown->show();
}

void mouse_kernel::hide_page()
{
    if (control_page *page = std::exchange(m_shown, nullptr))
        page->hide();
}

QString mouse_kernel::favorites_key() const
{
    return "favorites_" + global_func_c::get_alias_name(m_model.type);
}

void mouse_kernel::add_favorite(ctrl_funcs_i *control)
{
    const int id = m_controls ? m_controls->id_of(control) : 0;
    if (!id || m_favorites.contains(id))
        return;
    m_favorites.append(id);
    save_favorites();
}

void mouse_kernel::remove_favorite(ctrl_funcs_i *control)
{
    if (m_controls && m_favorites.removeAll(m_controls->id_of(control)))
        save_favorites();
}

void mouse_kernel::save_favorites()
{
    write_setting(global_func_c::get_product_setting_name(product::suite), favorites_key(), m_favorites);
}

// --- profiles ---

void mouse_kernel::activate_profile(quint8 index)
{
    if (index >= profile_count() || index == m_state.m_profile.current)
        return;
    m_state.m_profile.current = index;
    if (m_controls)
        m_controls->refresh();
    m_listeners.notify(&product_kernel_listener_i::on_current_profile_changed);
}

void mouse_kernel::add_profile()
{
    if (profile_count() >= max_profile_count())
        return;
    ++m_state.m_profile.count;
    m_listeners.notify(&product_profile_listener_i::on_profile_added, this, profile_count() - 1);
}

void mouse_kernel::set_desktop_profile(quint8 index)
{
    m_state.m_main_sub_data.desktop_profile = index == 255 ? -1 : index;
    m_listeners.notify(&product_profile_listener_i::on_profile_marked, this);
}

void mouse_kernel::rename_profile(int index, const QString &name)
{
    set_text(m_state.m_profile_datas[index].name, name);
    m_listeners.notify(
        &product_profile_listener_i::on_profile_name_changed, this, index, profile_name(index));
}

void mouse_kernel::set_auto_switch(int index, bool on)
{
    m_state.m_profile_datas[index].auto_switch = on;
    m_listeners.notify(&product_profile_listener_i::on_profile_flag_changed, this, index, quint8(on));
}

void mouse_kernel::set_program_path(int index, int place, const QString &path)
{
    set_text(m_state.m_game_file_names[index].path[place], path);
}

void mouse_kernel::set_profile_image(int index, const QPixmap *image)
{
    m_state.m_icons[index] = image ? *image : QPixmap();
    m_state.m_profile_datas[index].custom_image = image != nullptr;
    m_listeners.notify(&product_profile_listener_i::on_profile_redrawn, this, index);
}

void mouse_kernel::reset_profile_image(int index)
{
    set_profile_image(index, nullptr);
}

// --- the monitor ---

void mouse_kernel::send_command(quint32 command, const QString &key)
{
    if (m_host)
        m_host->send_to_monitor(this, command, key);
}

QString mouse_kernel::put_share_memory(QBuffer *data)
{
    return m_pool.share(global_func_c::get_alias_name(m_model.type), data->data());
}

// Without news only the mouse on show is told again: it may have missed the last time, and the monitor writes
// no more than what is missing.
bool mouse_kernel::apply()
{
    const QByteArray wanted = m_state.write();
    const bool is_on_show = m_host && m_host->get_current_product_kernel() == this;
    if (!m_is_known || (!is_on_show && wanted == m_known.write()))
        return false;
    const QString key = m_pool.share(global_func_c::get_alias_name(m_model.type), wanted);
    if (key.isEmpty())
        return false;
    send_command(CSC_APPLY_SETTINGS, key);
    m_known.read(wanted);
    return true;
}

// The mouse returns to its factory settings; the monitor reads them and sends them here. The mouse may be
// unplugged, and this kernel gone, while the user thinks about it.
void mouse_kernel::reset_device()
{
    constexpr int text_device_reset = 738, text_reset_product = 740, text_all_is_lost = 2004;

    const auto question = create_component<request_fm_i>(m_registry, component::request);
    if (!question)
        return;
    const QPointer<QObject> life = &m_life;
    const auto closing =
        QObject::connect(&m_life, &QObject::destroyed, [&question] { question->close_request(); });
    const QString title = get_ui_text(text_device_reset);
    const QString text = get_ui_text(text_all_is_lost);
    const QString name = global_func_c::get_disp_name(m_model.type);
    const int answer =
        question->request(title, title, text, get_ui_text(text_reset_product).arg(name), text, false);
    if (!life)
        return;
    QObject::disconnect(closing);
    if (answer != 1)
        return;
    m_state.read(m_known.write()); // what was not applied goes with the rest
    send_command(CSC_DRIVERRESET, {});
}

void mouse_kernel::on_monitor_record(const ipc_data_s *record)
{
    const auto data = [record] { return read_share_memory(record->text()); };
    switch (record->command) {
    case MSC_GET_ALL_DATA:
        on_all_data(data());
        break;
    case MSC_GET_MAIN_SETTING:
        on_settings(data());
        break;
    case MSC_GET_PROFILE_SETTING:
        on_profile(data());
        break;
    }
}

void mouse_kernel::on_all_data(const QByteArray &bytes)
{
    if (m_is_known && bytes == m_known.write())
        return; // no news: what the user has changed meanwhile stays
    if (!m_known.read(bytes))
        return;
    m_state.read(bytes);
    if (!std::exchange(m_is_known, true) && m_host->get_current_product_kernel() == this)
        m_host->set_main_form_dark(false, true, false); // it was waiting for the settings
    if (m_controls)
        m_controls->refresh();
    m_listeners.notify(&product_kernel_listener_i::on_current_profile_changed);
}

// The mouse changed its settings by itself. What the user has changed meanwhile stays.
void mouse_kernel::on_settings(const QByteArray &bytes)
{
    QVector<QByteArray> settings = m_known.m_settings;
    if (!read_all(bytes, settings) || settings.size() != m_known.m_settings.size())
        return;
    for (int profile = 0; profile < settings.size(); ++profile) {
        QByteArray &known = m_known.m_settings[profile];
        settings[profile] = settings[profile].leftJustified(known.size(), 0, true);
        for (int at = 0; at < known.size(); ++at)
            if (settings[profile].at(at) != known.at(at))
                m_state.m_settings[profile][at] = settings[profile][at];
        known = settings[profile];
        // It may have moved to a DPI level that the user has just switched off.
        QByteArray &wanted = m_state.m_settings[profile];
        if (const int stage = wanted[m_model.stage_at]; m_model.stages_at && stage >= 0 && stage < 5)
            wanted[m_model.stages_at] = char(wanted[m_model.stages_at] | 1 << stage);
    }
    m_controls->refresh();
}

void mouse_kernel::on_profile(const QByteArray &bytes)
{
    profile_setting_t profile = m_known.m_profile;
    if (!read_all(bytes, profile) || profile.current >= profile_count_limit)
        return;
    m_state.m_profile = m_known.m_profile = profile;
    m_controls->refresh();
    m_listeners.notify(&product_kernel_listener_i::on_current_profile_changed);
}
