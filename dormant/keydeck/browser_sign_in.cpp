#include "dormant/keydeck/browser_sign_in.h"

#include "foundation/log.h"
#include "platform/clock.h"
#include "platform/desktop.h"

#include <QTcpSocket>
#include <QUrlQuery>
#include <QUuid>

enum value { access_token, refresh_token };

browser_client::browser_client(const app_row &app, const sign_in_row &sign_in, const shared_secrets &secrets)
    : third_party_app_base_c(app, secrets)
    , open_in_browser(open_address)
    , m_sign_in(sign_in)
{
    connect(&m_poll, &QTimer::timeout, this, [this] {
        if (get_state() == app_linked && !m_is_asking)
            poll();
    });
    connect(&m_callback, &QTcpServer::newConnection, this, [this] {
        QTcpSocket *browser = m_callback.nextPendingConnection();
        browser->setReadBufferSize(8192); // a longer line never ends, and goes with the time limit
        connect(browser, &QTcpSocket::readyRead, this, [this, browser] { on_callback(browser); });
        call_after(30000, browser, [browser] { browser->deleteLater(); });
    });
}

void browser_client::connect_app()
{
    m_poll.start(real_ms(m_sign_in.poll_period));
}

void browser_client::on_loaded()
{
    if (!m_values.contains(QString()))
        refresh_tokens();
}

void browser_client::disconnect_app()
{
    m_poll.stop();
    m_callback.close();
    m_state.clear();
    m_web.forget();
    m_is_asking = false;
}

// Signing in

void browser_client::authorize()
{
    if (!m_values.contains(QString()))
        return refresh_tokens();
    if (setting("authorize").isEmpty() || setting("client_id").isEmpty() || !listen())
        return set_state(app_unlinked);
    m_state = QUuid::createUuid().toString(QUuid::WithoutBraces);
    open_in_browser(setting("authorize") + '?'
        + encode_form({{"client_id", setting("client_id")}, {"redirect_uri", redirect()},
            {"scope", m_sign_in.scope}, {"state", m_state}, {"response_type", "code"}}));
    if (!setting("page").isEmpty())
        open_in_browser(setting("page"));
}

bool browser_client::listen()
{
    for (const quint16 port : m_sign_in.ports + QList<quint16>{0})
        if (m_callback.listen(QHostAddress::LocalHost, port)) {
            m_port = m_callback.serverPort();
            write_log(QString("%1 port : %2").arg(row().group).arg(m_port), false);
            return true;
        }
    write_log(get_name() + " finds no port for the sign-in: " + m_callback.errorString());
    return false;
}

QString browser_client::redirect() const
{
    return QString("http://localhost:%1").arg(m_port) + m_sign_in.redirect_path;
}

void browser_client::on_callback(QTcpSocket *browser)
{
    if (!browser->canReadLine())
        return;
    const QUrlQuery query(QUrl::fromEncoded(browser->readLine().split(' ').value(1)));
    browser->disconnect(this);
    browser->write("HTTP/1.1 204 No Content\r\nConnection: close\r\n\r\n");
    browser->disconnectFromHost();
    if (m_state.isEmpty() || query.queryItemValue("state", QUrl::FullyDecoded) != m_state)
        return;

    m_state.clear();
    m_callback.close();
    m_listeners.notify(&third_party_app_function_listener_i::on_app_authorized, get_app_id());
    const QString code = query.queryItemValue("code", QUrl::FullyDecoded);
    if (code.isEmpty())
        return set_state(app_unlinked);
    form_items form = {{"grant_type", "authorization_code"}, {"code", code}, {"redirect_uri", redirect()}};
    form += identity();
    if (!m_sign_in.has_secret_in_form)
        form.append({QString("code_verifier"), QString("code_verifier")});
    request_tokens(form);
}

void browser_client::refresh_tokens()
{
    set_state(app_connecting);
    const form_items grant = {{"grant_type", "refresh_token"}, {"refresh_token", m_values[refresh_token]}};
    request_tokens(m_sign_in.has_secret_in_form ? identity() + grant : grant + identity());
}

form_items browser_client::identity() const
{
    form_items items = {{"client_id", setting("client_id")}};
    if (m_sign_in.has_secret_in_form)
        items.append({"client_secret", setting("client_secret")});
    return items;
}

void browser_client::request_tokens(const form_items &form)
{
    web_requests::headers headers;
    if (!m_sign_in.has_secret_in_form)
        headers["Authorization"] =
            "Basic " + (setting("client_id") + ':' + setting("client_secret")).toUtf8().toBase64();
    m_web.post(setting("token"), form, headers, [this](const web_requests::answer &answer) {
        if (!answer.is_good() || answer.json().value("access_token").toString().isEmpty()) {
            if (answer.status / 100 == 4) // refused, not just out of reach: the next sign-in asks the user
                m_values[refresh_token].clear();
            return set_state(app_unlinked);
        }
        QJsonObject tokens{{"refresh_token", m_values[refresh_token]}};
        merge_tokens(tokens, answer.json());
        m_values = QStringList{tokens["access_token"].toString(), tokens["refresh_token"].toString()};
        m_has_fresh_token = true;
        save_settings();
        set_state(app_linked);
        on_signed_in();
    });
}

// An expired token is refreshed once.
void browser_client::ask_service(
    const QString &path, const form_items &query, web_requests::headers headers, web_requests::listener hear)
{
    constexpr int unauthorized = 401;
    headers["Content-Type"] = "application/json";
    headers["Authorization"] = "Bearer " + m_values[access_token].toUtf8();
    m_is_asking = true;
    const QByteArray address =
        setting("api").toUtf8() + path.toUtf8() + (query.isEmpty() ? "" : '?' + encode_form(query));
    m_web.get(QUrl::fromEncoded(address), headers, [this, hear](const web_requests::answer &answer) {
        m_is_asking = false;
        hear(answer);
        if (answer.status == unauthorized)
            m_has_fresh_token ? set_state(app_unlinked) : refresh_tokens();
        else if (answer.is_good())
            m_has_fresh_token = false;
    });
}
