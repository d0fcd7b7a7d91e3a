#include "updates/web_service.h"

#include "platform/clock.h"
#include "platform/network.h"
#include "platform/processes.h"

#include <QHostAddress>
#include <QNetworkReply>
#include <QSettings>

web_service web_service::of_installation(const QString &folder)
{
    const QSettings file(folder + "web_service.ini", QSettings::IniFormat);
    return {
        .address = file.value("address").toString(),
        .development_address = file.value("development_address").toString(),
        .public_key = QByteArray::fromHex(file.value("public_key").toByteArray()),
    };
}

static bool is_loopback(const QUrl &address)
{
    return address.host() == "localhost" || QHostAddress(address.host()).isLoopback();
}

bool is_safe_address(const QUrl &address)
{
    return address.isValid() && !address.host().isEmpty()
        && (address.scheme() == "https" || (address.scheme() == "http" && is_loopback(address)));
}

QNetworkRequest make_web_request(const QUrl &address)
{
    constexpr int longest_silence = 30000;
    QNetworkRequest request(is_safe_address(address) ? address : QUrl()); // without an address it fails
    request.setTransferTimeout(real_ms(longest_silence));
    request.setRawHeader("Accept-Encoding", "identity"); // limits, sizes and ranges count these bytes
    request.setAttribute(QNetworkRequest::CacheLoadControlAttribute, QNetworkRequest::AlwaysNetwork);
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute,
        address.scheme() == "https" ? QNetworkRequest::NoLessSafeRedirectPolicy
                                    : QNetworkRequest::SameOriginRedirectPolicy);
    return request;
}

QNetworkRequest make_form_request(const QUrl &address)
{
    QNetworkRequest request = make_web_request(address);
    request.setHeader(QNetworkRequest::ContentTypeHeader, "application/x-www-form-urlencoded");
    return request;
}

void limit_answer(QNetworkReply &reply)
{
    constexpr int longest = 1 << 20;
    constexpr int time_limit = 120000; // enough for a megabyte over an old mobile connection
    reply.setReadBufferSize(longest + 1); // or it grows while the program is busy
    QObject::connect(&reply, &QNetworkReply::readyRead, &reply, [&reply] {
        if (reply.bytesAvailable() > longest)
            reply.abort();
    });
    call_after(time_limit, &reply, [&reply] { reply.abort(); });
}

QNetworkAccessManager &web_access::operator*()
{
    if (!m_manager) {
        // Otherwise Qt looks at the networks every ten seconds.
        set_own_variable("QT_BEARER_POLL_TIMEOUT", "2000000000");
        m_manager = std::make_unique<QNetworkAccessManager>();
    }
    return *m_manager;
}

bool is_way_open_to(const QUrl &address)
{
    return is_loopback(address) || is_internet_connected();
}
