#include "modules/product_pages/product_kernel.h"

#include "contracts/ctrl_center_kernel.h"
#include "contracts/ipc.h"
#include "contracts/popups.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/ui_text.h"
#include "kit/host.h"
#include "persistence/settings.h"

#include <QBuffer>
#include <QTimer>

product_kernel::product_kernel(std::unique_ptr<product_controls> controls)
    : m_controls(std::move(controls))
    , m_state(m_controls->state())
    , m_known(m_controls->known())
{
}

product_kernel::~product_kernel()
{
    hide_page();
    m_listeners.release(this);
}

void product_kernel::init(ctrl_center_kernel_i *host, QWidget *page_parent)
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

    // The control that asks may be gone before the user has answered.
    m_controls->create(this, [this] { QTimer::singleShot(0, &m_life, [this] { reset_product(); }); });
    for (ctrl_funcs_i *control : m_controls->list())
        if (m_favorites.contains(m_controls->id_of(control)))
            control->set_favorite(true);
    send_command(CSC_GET_ALL_DATA, {});
}

// --- pages ---

product_function_page_i *product_kernel::find_page(int page_id)
{
    for (const auto &page : m_pages)
        if (page->get_id() == page_id)
            return page.get();
    return nullptr;
}

product_function_page_i *product_kernel::get_page(int index)
{
    return index >= 0 && index < get_page_count() ? m_pages[index].get() : nullptr;
}

void product_kernel::show_page(int page_id)
{
    auto *page = static_cast<control_page *>(find_page(page_id));
    if (page)
        m_controls->refresh();
    if (page == m_shown)
        return; // the user may be at work on it
    hide_page();
    m_shown = page;
    if (page)
        page->show();
}

void product_kernel::hide_page()
{
    if (control_page *page = std::exchange(m_shown, nullptr))
        page->hide();
}

QString product_kernel::favorites_key() const
{
    return "favorites_" + global_func_c::get_alias_name(m_controls->product_type());
}

void product_kernel::add_favorite(ctrl_funcs_i *control)
{
    const int id = m_controls->id_of(control);
    if (!id || m_favorites.contains(id))
        return;
    m_favorites.append(id);
    save_favorites();
}

void product_kernel::remove_favorite(ctrl_funcs_i *control)
{
    if (m_favorites.removeAll(m_controls->id_of(control)))
        save_favorites();
}

void product_kernel::save_favorites()
{
    write_setting_later(
        global_func_c::get_product_setting_name(product::suite), favorites_key(), m_favorites);
}

// --- profiles ---

void product_kernel::activate_profile(quint8 index)
{
    if (index >= profile_count() || index == m_state.m_profile.current)
        return;
    m_state.m_profile.current = index;
    show_state();
}

void product_kernel::show_state()
{
    m_controls->refresh();
    m_listeners.notify(&product_kernel_listener_i::on_current_profile_changed);
}

void product_kernel::add_profile()
{
    if (profile_count() >= max_profile_count())
        return;
    ++m_state.m_profile.count;
    m_listeners.notify(&product_profile_listener_i::on_profile_added, this, profile_count() - 1);
}

void product_kernel::set_desktop_profile(quint8 index)
{
    m_state.m_main_sub_data.desktop_profile = index == 255 ? -1 : index;
    m_listeners.notify(&product_profile_listener_i::on_profile_marked, this);
}

void product_kernel::rename_profile(int index, const QString &name)
{
    set_text(m_state.m_profile_datas[index].name, name);
    m_listeners.notify(
        &product_profile_listener_i::on_profile_name_changed, this, index, profile_name(index));
}

void product_kernel::set_auto_switch(int index, bool on)
{
    m_state.m_profile_datas[index].auto_switch = on;
    m_listeners.notify(&product_profile_listener_i::on_profile_flag_changed, this, index, quint8(on));
}

void product_kernel::set_program_path(int index, int place, const QString &path)
{
    set_text(m_state.m_game_file_names[index].path[place], path);
}

void product_kernel::set_profile_image(int index, const QPixmap *image)
{
    m_state.m_icons[index] = image ? *image : QPixmap();
    m_state.m_profile_datas[index].custom_image = image != nullptr;
    m_listeners.notify(&product_profile_listener_i::on_profile_redrawn, this, index);
}

void product_kernel::reset_profile_image(int index)
{
    set_profile_image(index, nullptr);
}

// --- the monitor ---

void product_kernel::send_command(quint32 command, const QString &key)
{
    if (m_host)
        m_host->send_to_monitor(this, command, key);
}

QString product_kernel::put_share_memory(QBuffer *data)
{
    return m_pool.share(global_func_c::get_alias_name(get_product_type()), data->data());
}

// Without news only the product on show is told again: it may have missed the last time, and the monitor
// writes no more than what is missing.
bool product_kernel::apply()
{
    const QByteArray wanted = m_state.write();
    const bool is_on_show = m_host && m_host->get_current_product_kernel() == this;
    if (!m_is_known || (!is_on_show && wanted == m_known.write()))
        return false;
    const QString key =
        m_pool.share(global_func_c::get_alias_name(get_product_type()), m_state.write_answer());
    if (key.isEmpty())
        return false;
    send_command(CSC_APPLY_SETTINGS, key);
    m_known.read(wanted);
    return true;
}

// The product returns to its factory settings; the monitor reads them and sends them here. It may be
// unplugged, and this kernel gone, while the user thinks about it.
void product_kernel::reset_product()
{
    constexpr int text_device_reset = 738, text_reset_product = 740, text_all_is_lost = 2004;

    const auto question = create_component<request_fm_i>(component::request);
    if (!question)
        return;
    const QPointer<QObject> life = &m_life;
    const auto closing =
        QObject::connect(&m_life, &QObject::destroyed, [&question] { question->close_request(); });
    const QString title = get_ui_text(text_device_reset);
    const QString text = get_ui_text(text_all_is_lost);
    const QString name = global_func_c::get_disp_name(get_product_type());
    const int answer =
        question->request(title, title, text, get_ui_text(text_reset_product).arg(name), text, false);
    if (!life)
        return;
    QObject::disconnect(closing);
    if (answer != 1)
        return;
    m_state.read(m_known.write()); // what was not applied goes with the rest
    show_state();
    send_command(CSC_DRIVERRESET, {});
}

void product_kernel::on_monitor_record(const ipc_data_s *record)
{
    const QByteArray data = read_share_memory(record->text());
    switch (record->command) {
    case MSC_GET_ALL_DATA:
        on_all_data(data);
        break;
    case MSC_GET_PROFILE_SETTING:
        on_profile(data);
        break;
    default:
        m_controls->on_news(record->command, data);
    }
}

void product_kernel::on_all_data(const QByteArray &bytes)
{
    if (m_is_known && bytes == m_known.write())
        return; // no news: what the user has changed meanwhile stays
    if (!m_known.read(bytes))
        return;
    m_state.read(bytes);
    if (!std::exchange(m_is_known, true) && m_host->get_current_product_kernel() == this)
        m_host->set_main_form_dark(false, true, false); // it was waiting for the settings
    show_state();
}

void product_kernel::on_profile(const QByteArray &bytes)
{
    profile_setting_t profile = m_known.m_profile;
    if (!read_all(bytes, profile) || !product_state::is_valid(profile))
        return;
    m_state.m_profile = m_known.m_profile = profile;
    show_state();
}
