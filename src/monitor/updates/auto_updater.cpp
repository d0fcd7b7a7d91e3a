#include "monitor/updates/auto_updater.h"

#include "foundation/language.h"
#include "foundation/log.h"
#include "foundation/message_center.h"
#include "foundation/system_helpers.h"
#include "updates/update_list.h"
#include "updates/update_options.h"

#include <QHostInfo>
#include <QJsonArray>
#include <QNetworkReply>

auto_updater_c::options auto_updater_c::options::read()
{
    return {
        .searches = option::auto_search.read(),
        .downloads = option::auto_download.read(),
        .notifies = option::show_notice.read(),
        .is_offline = option::offline_mode.read(),
    };
}

auto_updater_c::auto_updater_c(
    service_host &host, web_access &web, const web_service &service, std::function<bool()> needs_audio_driver)
    : m_host(host)
    , m_web(web)
    , m_is_development(QFile::exists(global_func_c::get_update_path() + "test.ini"))
    , m_address(m_is_development ? service.development_address : service.address)
    , m_needs_audio_driver(std::move(needs_audio_driver))
{
    open_update_log();
    write_update_log("auto_updater_c::auto_updater_c())");
    m_delay.setSingleShot(true);
    connect(&m_delay, &QTimer::timeout, this, &auto_updater_c::search);
    connect(&m_six_hours, &QTimer::timeout, this, &auto_updater_c::auto_search_if_enabled);
    connect(&m_network, &network_watcher::changed, this, [this](bool is_connected) {
        if (m_download && !is_connected)
            m_download->on_offline();
    });
    follow_options();
    auto_search_if_enabled();
}

auto_updater_c::~auto_updater_c()
{
    withdraw_offers();
}

// When to search

void auto_updater_c::follow_options()
{
    if (!m_options.searches)
        m_six_hours.stop();
    else if (!m_six_hours.isActive())
        m_six_hours.start(real_ms(6 * 60 * 60 * 1000));
}

void auto_updater_c::start_auto_search(bool may_notify)
{
    m_may_notify = may_notify;
    if (!m_delay.isActive())
        m_delay.start(real_ms(2500));
}

void auto_updater_c::auto_search_if_enabled()
{
    if (m_options.searches && !m_address.isEmpty())
        start_auto_search(true);
}

void auto_updater_c::on_settings_changed()
{
    const options was = std::exchange(m_options, options::read()), &is = m_options;
    if ((is.searches && !was.searches)
        || (is.downloads && (!was.downloads || (is.is_offline && !was.is_offline))))
        auto_search_if_enabled();
    else if (is.notifies && !was.notifies && has_pending_updates())
        m_host.kernel.show_update_notify();
    follow_options();
}

// The search

bool auto_updater_c::is_online()
{
    if (is_way_open_to(m_address))
        return true;
    write_update_log("Auto update : There are no network connection.");
    tell_gui(MSC_CAN_NOT_FIND_INTERNET_CONNECTION);
    return false;
}

void auto_updater_c::look_up_host(const char *step, const std::function<void()> &then)
{
    const QString name = QUrl(m_address).host();
    QHostInfo::lookupHost(name, this, [=, this](const QHostInfo &host) {
        if (host.error() == QHostInfo::NoError)
            return then();
        write_update_log(QString("Auto update : %1....can't connect to %2").arg(step, name));
        tell_gui(MSC_CAN_NOT_CONNECT_TO_SERVER);
    });
}

void auto_updater_c::search()
{
    if (!m_download && is_online())
        look_up_host("Searching", [this] { send_query(); });
}

update_interest auto_updater_c::get_interest() const
{
    update_interest interest = {.needs_audio_driver = m_needs_audio_driver()};
    for (monitor_device_i *device : m_host.devices.all())
        interest.connected += device->product_type();
    return interest;
}

void auto_updater_c::send_query()
{
    write_update_log("Auto update : Ready request latest verions.");
    const QString query = make_update_query(get_interest());
    write_update_log("Auto update : Send json = " + query);

    const int language = m_host.kernel.language();
    const QString url = m_address + "/plexa1/autoupdate/" + get_language_code(language);
    QNetworkReply *reply = m_web->post(make_form_request(url), query.toUtf8());
    limit_answer(*reply);
    connect(reply, &QNetworkReply::finished, this, [=, this] {
        reply->deleteLater();
        if (m_download)
            return;
        if (language != m_host.kernel.language()) // a search in the new language follows
            return write_update_log(QString("Auto update : Unknown server reply from url : %1 ").arg(url));
        if (reply->error())
            write_update_log("Auto update : request error = " + reply->errorString());
        if (!reply->error() && take_reply(reply->readAll(), language))
            on_search_done();
        else
            tell_gui(MSC_CAN_NOT_CONNECT_TO_SERVER); // somebody may wait for the end of this search
    });
}

bool auto_updater_c::take_reply(const QByteArray &body, int language)
{
    QJsonParseError error;
    const QJsonDocument reply = QJsonDocument::fromJson(body, &error);
    write_update_log("Auto update : Received Data = " + body);
    write_update_log("Auto update : Received Json = " + describe_reply(reply, m_is_development));
    if (error.error)
        write_update_log("Auto update : Json file error = " + error.errorString());
    if (reply[0] != "successfully")
        return false;
    if (reply.array().size() < 2) {
        write_update_log("Auto update : Received Json data miss");
        return false;
    }
    for (const update_item_t &item : take_update_offers(reply[1].toObject(), get_interest(), language))
        m_items[item.type] = item;
    return true;
}

void auto_updater_c::on_search_done()
{
    write_setting_later(suite_option::file(), option::last_search, QDateTime::currentDateTime());
    const QVector<update_item_t> items = collect_updatable_items();
    QByteArray types = write_all(qint32(items.size()));
    for (const update_item_t &item : items)
        types += write_all(product::type(item.type));
    m_host.clients.share_with_gui(IPC_GUI, MSC_SEARCH_UPDATE_FINISH, types);
    write_update_log(describe_update_list());
    query<message_center_owner_i>(&m_host.kernel)
        ->get_message_center()
        ->notify_observers(updates_are_known, {});
    if (!has_pending_updates())
        return;

    write_update_log("Auto update : It's updateable.");
    if (std::exchange(m_may_notify, true) && m_options.notifies)
        m_host.kernel.show_update_notify();
    if (m_options.downloads)
        start_download();
}

QVector<update_item_t> auto_updater_c::collect_updatable_items() const
{
    const update_interest interest = get_interest();
    QVector<update_item_t> items;
    for (const update_item_t &item : m_items)
        if (item.current_version < item.latest_version && interest.covers(item.type)
            && !read_update_entry(item.type).is_downloaded())
            items += item;
    return items;
}

bool auto_updater_c::has_pending_updates() const
{
    const QVector<update_item_t> items = collect_updatable_items();
    for (const update_item_t &item : items)
        write_log(QString("auto_updater_c:%1 is not the latest version.")
                      .arg(global_func_c::get_disp_name(item.type)));
    return !items.isEmpty();
}

// The download

void auto_updater_c::start_download()
{
    if (m_download)
        return write_update_log("Auto update : Already downloading package, reject this download request.");
    if (!is_online())
        return;
    write_update_log("Auto update : Prepare start download");
    m_host.clients.share_with_gui(IPC_GUI, MSC_UPDATE_DOWNLOAD_PROGRESS, write_all(qint64(1), qint64(1000)));
    m_wants_download = true;
    look_up_host("Downloading", [this] {
        if (std::exchange(m_wants_download, false) && !m_download)
            download();
    });
}

void auto_updater_c::download()
{
    write_update_log("Auto update : Detect server connection success");
    const QVector<update_item_t> items = collect_updatable_items();
    if (items.isEmpty()) {
        write_update_log("Auto update : No module needs to download.");
        return tell_gui(MSC_DOWNLOAD_UPDATE_FILE_CANCEL);
    }
    write_update_log("Auto update : Ready to download package.");
    m_download = new package_download(*m_web, get_app_dir(), items, m_is_development);
    m_download->setParent(this);
    connect(m_download, &package_download::progressed, this, [this](qint64 received, qint64 total) {
        m_host.clients.share_with_gui(IPC_GUI, MSC_UPDATE_DOWNLOAD_PROGRESS, write_all(received, total));
    });
    connect(m_download, &package_download::finished, this, [this] {
        write_update_log("Auto update : All package download finish.");
        write_update_log(describe_update_list());
        end_download(MSC_DOWNLOAD_UPDATE_FILE_FINISH);
    });
    connect(m_download, &package_download::cancelled, this,
        [this] { end_download(MSC_DOWNLOAD_UPDATE_FILE_CANCEL); });
    connect(m_download, &package_download::host_failed, this, [this] { end_download(MSC_CDN_ERROR); });
    connect(m_download, &package_download::failed, this, [this](update_failure failure) {
        const bool is_plain = failure == update_failure::incomplete; // the message says just that
        end_download(MSC_DOWNLOADED_FILE_SIZE_ERROR, is_plain ? QByteArray() : write_all(qint32(failure)));
    });
    m_download->start();
}

void auto_updater_c::cancel_download()
{
    write_update_log("Auto update : Cancel download.");
    m_wants_download = false;
    if (m_download)
        m_download->cancel();
    else
        tell_gui(MSC_DOWNLOAD_UPDATE_FILE_CANCEL);
}

void auto_updater_c::end_download(monitor_command news, const QByteArray &detail)
{
    std::exchange(m_download, nullptr)->deleteLater();
    if (detail.isEmpty())
        tell_gui(news);
    else
        m_host.clients.share_with_gui(IPC_GUI, news, detail);
}
