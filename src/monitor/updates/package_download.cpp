#include "monitor/updates/package_download.h"

#include "foundation/product_registry.h"
#include "platform/clock.h"
#include "updates/package.h"
#include "updates/update_list.h"
#include "updates/web_service.h"

#include <QDir>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QStorageInfo>

static constexpr int retry_limit = 20;

QString get_package_name(const QString &link)
{
    const int ending = link.indexOf(".7z");
    const QString name = (ending < 0 ? link : link.left(ending + 3)).section('/', -1);
    return is_package_name(name) ? name : QString();
}

static int get_status(const QNetworkReply &reply)
{
    return reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
}

package_download::package_download(QNetworkAccessManager &network, const QString &installation,
    const QVector<update_item_t> &items, bool logs_addresses)
    : m_network(network)
    , m_installation(installation)
    , m_logs_addresses(logs_addresses)
    , m_items(items)
{
    for (const update_item_t &item : items)
        m_total += item.size;
}

package_download::~package_download()
{
    drop_request();
}

void package_download::drop_request()
{
    m_file.close();
    if (QNetworkReply *reply = std::exchange(m_reply, nullptr)) {
        reply->disconnect(this);
        reply->abort();
        reply->deleteLater();
    }
}

void package_download::cancel()
{
    drop_request();
    m_check = {};
    if (!m_file.fileName().isEmpty())
        m_file.remove();
    emit cancelled();
}

void package_download::on_offline()
{
    if (!m_file.isOpen() || is_way_open_to(m_reply->url()))
        return;
    write_update_log("Network is offline, abort download procedure");
    drop_request();
    emit failed(update_failure::incomplete);
}

// The page

void package_download::request_page()
{
    constexpr int time_for_page = 5000;
    constexpr int longest_page = 8192;
    drop_request();
    if (!is_way_open_to(item().file_url)) {
        write_update_log(QString("Auto update : When requesting device : %1, the network isn't online!!")
                             .arg(item().type));
        emit cancelled();
        return;
    }
    m_reply = m_network.get(make_web_request(item().file_url));
    m_reply->setReadBufferSize(longest_page);
    connect(m_reply, &QNetworkReply::finished, this, &package_download::on_page);
    call_after(time_for_page, m_reply, [reply = m_reply] {
        if (reply->isFinished())
            return;
        write_update_log("Auto update : request CDN page failed, Timeout, aborting request.");
        reply->abort();
    });
}

void package_download::on_page()
{
    const QString link = m_reply->error() ? QString() : QString::fromUtf8(m_reply->readAll()).trimmed();
    const QString name = get_package_name(link), product = global_func_c::get_disp_name(item().type);
    if (name.isEmpty() || !is_safe_address(link)) {
        write_update_log("Auto update : request CDN page failed = "
            + (m_reply->error() ? m_reply->errorString() : "no acceptable address"));
        m_has_missed_page = true;
        return go_on();
    }
    drop_request();
    write_update_log(QString("Auto update: after load %1 CDN page.").arg(product));
    write_update_log(QString("Auto update : Start download %1 package, package size = %2, link = %3")
                         .arg(product, QString::number(item().size), m_logs_addresses ? link : "hided"));
    m_file.setFileName(global_func_c::get_update_path() + name);
    if (m_file.size() > item().size)
        m_file.remove(); // of another package
    if (m_file.exists() && m_file.size() == item().size)
        return check_file();
    if (has_room())
        return request_package(link);
    write_update_log("Auto update : Download failed, there is no room for it.");
    emit failed(update_failure::disk_full);
}

// The package

// For this one and those that follow. Where the system does not tell, writing will.
bool package_download::has_room() const
{
    const QString folder = global_func_c::get_update_path();
    QDir().mkpath(folder);
    const qint64 available = QStorageInfo(folder).bytesAvailable();
    qint64 left = available + m_file.size();
    return available < 0 || std::ranges::all_of(m_items, [&left](const update_item_t &item) {
        return (left -= item.size) >= 0;
    });
}

void package_download::request_package(const QUrl &link)
{
    QNetworkRequest request = make_web_request(link);
    if (const qint64 stored = m_file.size()) {
        request.setRawHeader("Range", QString("bytes=%1-").arg(stored).toLatin1());
        write_update_log(QString("Resume update from %1").arg(stored));
    }
    m_reply = m_network.get(request);
    m_reply->setReadBufferSize(2 << 20);
    connect(m_reply, &QNetworkReply::readyRead, this, &package_download::store_bytes);
    connect(m_reply, &QNetworkReply::finished, this, &package_download::on_package_end);
}

// A server may ignore the range and send the whole file.
bool package_download::open_file()
{
    const bool continues = get_status(*m_reply) == 206;
    if (continues)
        write_update_log("Auto update resume from file.");
    return QDir().mkpath(global_func_c::get_update_path())
        && m_file.open(QFile::Unbuffered | (continues ? QFile::Append : QFile::WriteOnly));
}

void package_download::store_bytes()
{
    const QByteArray bytes = m_reply->readAll();
    const bool continues = get_status(*m_reply) == 206
        && m_reply->rawHeader("Content-Range").startsWith(QString("bytes %1-").arg(m_file.size()).toLatin1());
    if (!m_file.isOpen() && get_status(*m_reply) != 200 && !continues)
        return; // an error page, or bytes from another place

    update_failure failure = update_failure::none;
    if ((!m_file.isOpen() && !open_file()) || m_file.write(bytes) != bytes.size())
        failure = failure_of_writing();
    else if (m_file.pos() > item().size)
        failure = update_failure::incomplete;
    if (failure == update_failure::none)
        return tell_progress();
    write_update_log("Auto update : Download failed.");
    drop_request();
    m_file.remove();
    emit failed(failure);
}

// Each report takes a shared block: ten in a second are enough for a bar.
void package_download::tell_progress()
{
    if (now_ms() - m_told_at < 100 && m_file.pos() < item().size)
        return;
    m_told_at = now_ms();
    const qint64 received = m_done + m_file.pos();
    write_update_log(QString("Auto update : Total = %1, Received = %2").arg(m_total).arg(received));
    emit progressed(received, m_total);
}

void package_download::on_package_end()
{
    const QNetworkReply::NetworkError error = m_reply->error();
    if (error)
        write_update_log(QString("Auto update : Download error, error code = %1").arg(error));
    if (!m_file.isOpen()) {
        if (get_status(*m_reply) == 206
            || get_status(*m_reply) == 416) // the part on the disk is of another file
            m_file.remove();
        return retry(*m_reply);
    }
    drop_request();
    if (m_file.size() == item().size)
        return check_file();

    if (error)
        write_update_log(QString("Auto update : Download failed, network error : %1").arg(error));
    write_update_log(QString("Auto update : Download failed, file size should be %1, but only receive %2.")
                         .arg(item().size)
                         .arg(m_file.size()));
    // Qt tells of a silent server as of a cancelled request.
    const bool may_pass = error == QNetworkReply::TimeoutError
        || error == QNetworkReply::OperationCanceledError || error == QNetworkReply::ContentReSendError
        || error == QNetworkReply::ServiceUnavailableError;
    if (may_pass && m_retries++ < retry_limit) {
        write_update_log("Auto update : Try to resume update.");
        return request_page();
    }
    write_update_log("Auto update : Download failed.");
    if (!error)
        m_file.remove(); // the server has no more
    emit failed(update_failure::incomplete);
}

void package_download::retry(const QNetworkReply &reply)
{
    constexpr int pause = 200;
    if (m_retries < retry_limit) {
        write_update_log(QString(
            "Auto update : m_curr_file not exist, retry again. Current retry times = %1, Error Code = %2")
                             .arg(m_retries++)
                             .arg(reply.error()));
        return call_after(pause, m_reply, [this, waiting = m_reply] {
            if (m_reply == waiting)
                request_page();
        });
    }
    QString headers;
    for (const auto &[name, value] : reply.rawHeaderPairs())
        headers += name + ':' + value + '\n';
    write_update_log(QString("Auto update : Download failed, already retry %1 times.").arg(retry_limit));
    write_update_log(
        QString("Auto update : download finish, header size: %1").arg(reply.rawHeaderPairs().size()));
    write_update_log(QString("Auto update : download finish, record header :\n%1").arg(headers));
    emit failed(update_failure::incomplete);
}

// The check

void package_download::check_file()
{
    write_update_log(QString("Checking downloaded module %1").arg(m_file.fileName()));
    const wanted_package package = {
        .path = m_file.fileName(),
        .product = global_func_c::get_alias_name(item().type),
        .version = item().latest_version,
        .installation = m_installation,
    };
    m_check = std::jthread([this, package](const std::stop_token &stop) {
        const update_failure failure = check_package(package, stop);
        QMetaObject::invokeMethod(this, [this, failure, stop] {
            if (!stop.stop_requested())
                on_checked(failure);
        });
    });
}

void package_download::on_checked(update_failure failure)
{
    if (failure == update_failure::none) {
        const QString name = QFileInfo(m_file).fileName();
        record_package(item().type, item().latest_version, name);
        write_update_log("Checking downloaded module: diagnostics file success.");
        write_update_log(
            QString("Auto update : Download finish = %1, file name = %2, Total = %3, Received = %4")
                .arg(global_func_c::get_alias_name(item().type), name, QString::number(m_total),
                    QString::number(item().size)));
        return go_on();
    }
    write_update_log("Checking downloaded module: diagnostics file failed.");
    m_file.remove();
    // Bytes can go wrong on their way; a package that is damaged twice is damaged at its source.
    if (failure != update_failure::damaged || std::exchange(m_has_failed_check, true)) {
        emit failed(failure);
        return;
    }
    write_update_log("Auto update : Downloaded file diagnostics failed, try to redownload.");
    request_page();
}

void package_download::go_on()
{
    drop_request();
    m_file.setFileName({});
    m_done += m_items.takeFirst().size;
    m_retries = 0;
    m_has_failed_check = false;
    if (!m_items.isEmpty())
        request_page();
    else if (m_has_missed_page)
        emit host_failed();
    else
        emit finished();
}
