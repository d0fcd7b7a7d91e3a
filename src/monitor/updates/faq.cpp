#include "monitor/updates/faq.h"

#include "foundation/language.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "persistence/settings.h"
#include "platform/clock.h"
#include "updates/update_list.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QNetworkReply>

faq_c::faq_c(service_host &host, web_access &web, const QString &address)
    : m_host(host)
    , m_web(web)
    , m_address(address)
{
    m_log.init_log(global_func_c::get_user_data_path(), "FAQ");
    log("faq_c::faq_c()");
    m_delay.setSingleShot(true);
    connect(&m_delay, &QTimer::timeout, this, &faq_c::request);
}

void faq_c::start_delay_search()
{
    if (!m_address.isEmpty())
        m_delay.start(real_ms(2500));
}

void faq_c::request()
{
    const int language = m_host.kernel.language();
    QString url = m_address + "/plexa1/faq/" + get_language_code(language) + "/0000";
    for (monitor_device_i *device : m_host.devices.all())
        url += '-' + QString::number(global_func_c::get_pid(device->product_type()), 16).toUpper();
    log("FAQ : Send FAQ request cmd : " + url);

    // Several languages share the English questions, and each has a file of its own.
    const bool is_recent = now_ms() - std::exchange(m_last_wish, now_ms()) < 10000;
    if (is_recent && url == m_last_url && language == m_last_language)
        return log("FAQ : Resquesting time is too close, ignore this time to request FAQ information.");
    m_last_url = url;
    m_last_language = language;
    QNetworkReply *reply = m_web->get(make_form_request(url));
    limit_answer(*reply);
    connect(reply, &QNetworkReply::finished, this, [=, this] {
        reply->deleteLater();
        if (url != m_last_url)
            log(QString("Auto update : Unknown faq reply from url : %1 ").arg(url));
        else if (reply->error())
            log("FAQ : FAQ request error: " + reply->errorString());
        else
            store(reply->readAll(), language);
    });
}

static void write_questions(const QString &path, const QJsonArray &questions)
{
    settings_file file(path);
    for (const QString &key : open_ini(path)->allKeys())
        file.set_plain_value(key, {}); // some may have been withdrawn
    for (int i = 0; i < questions.size(); ++i)
        for (const char *key : {"Title", "Question", "Answer"})
            file.set_plain_value(QString::asprintf("%02d/%s", i, key), questions[i][key].toString());
}

void faq_c::store(const QByteArray &reply, int language)
{
    QJsonParseError error;
    const QJsonDocument document = QJsonDocument::fromJson(reply, &error);
    if (error.error)
        return log("FAQ : Json file error: " + error.errorString());
    log("FAQ : Received Json = " + document.toJson());
    for (const QString &key : document.object().keys()) {
        const quint16 pid = key.toUShort(nullptr, 16);
        if (const int type = pid ? global_func_c::get_product_type(pid) : product::none)
            write_questions(get_faq_file(type, language), document[key].toArray());
        else
            log(QString("FAQ : Received Json PID not valid %1").arg(key));
    }
    m_host.kernel.send_data(IPC_GUI, MSC_REFRESH_FAQ_FINISH, {});
}
