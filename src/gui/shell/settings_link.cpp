#include "gui/shell/settings_link.h"

#include "foundation/firmware_package.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "gui/settings/settings_dialog.h"
#include "gui/shell/control_center.h"
#include "gui/shell/main_window.h"
#include "gui/shell/product_list.h"
#include "kit/first_instance.h"
#include "kit/windows.h"
#include "persistence/stream.h"

settings_link::settings_link(main_window &window)
    : m_window(window)
    , m_center(window.center())
{
    using enum settings_news;
    constexpr std::pair<monitor_command, settings_news> news[] = {
        {MSC_UPDATE_DOWNLOAD_PROGRESS, download_progress},
        {MSC_DOWNLOAD_UPDATE_FILE_FINISH, download_finished},
        {MSC_DOWNLOAD_UPDATE_FILE_CANCEL, download_cancelled}, {MSC_SEARCH_UPDATE_FINISH, search_finished},
        {MSC_REFRESH_FAQ_FINISH, faq_refreshed}, {MSC_CAN_NOT_CONNECT_TO_SERVER, server_unreachable},
        {MSC_DOWNLOADED_FILE_SIZE_ERROR, download_failed}, {MSC_CDN_ERROR, download_host_failed},
        {MSC_CAN_NOT_FIND_INTERNET_CONNECTION, offline}};
    for (const auto &one : news)
        m_center.on_command(
            one.first, this, [this, one](const QByteArray &data) { emit told(one.second, data); });
    connect(&m_center, &control_center::devices_changed, this, &settings_host::products_changed);
}

settings_link::~settings_link()
{
    delete m_dialog;
}

void settings_link::open(int row)
{
    bring_to_front(&m_window);
    if (m_dialog)
        return;
    m_dialog = new CSetting(*this, m_update, &m_window);
    m_dialog->setAttribute(Qt::WA_DeleteOnClose);
    m_dialog->select_page_button(row);
    place_over_main_window(m_dialog);
    m_dialog->setModal(true); // with open(), a click beside the dialog would take its keyboard away
    m_dialog->show();
}

bool settings_link::send_command(client_command command)
{
    m_center.send_command(command);
    return m_center.has_monitor();
}

int settings_link::language() const
{
    return m_center.get_language();
}

void settings_link::set_language(int language)
{
    const bool is_new = language != m_center.get_language();
    m_center.set_language(language);
    if (is_new)
        m_center.send_command(CSC_CHANGE_LANGUAGE, write_all(qint32(language)));
}

QVector<listed_product> settings_link::products() const
{
    const device_list &devices = m_center.devices();
    const QVector<int> shown = m_window.products().shown();
    QVector<listed_product> products;
    for (const int type : devices.connected + QSet<int>(shown.begin(), shown.end())) {
        const bool is_connected = devices.connected.contains(type);
        if (!is_builtin_product(type))
            products.append({
                .type = type,
                .is_connected = is_connected,
                .can_be_updated =
                    is_connected && !devices.ready.contains(type) && is_firmware_package_present(type),
                .vendor_id = quint16(devices.ids.value(type).vendor),
                .product_id = quint16(devices.ids.value(type).product),
                .picture = QString(":/graphics/header/product_select/products_icon/%1/active.png")
                               .arg(global_func_c::get_alias_name(type)),
            });
    }
    std::ranges::sort(
        products, {}, [](const listed_product &one) { return std::pair(!one.is_connected, one.type); });
    return products;
}
