#include "keydeck/services/web_request.h"

#include <QJsonDocument>
#include <QNetworkReply>
#include <QTimer>

QByteArray encode_form(const form_items &items)
{
    QByteArrayList pairs;
    for (const auto &[name, value] : items)
        pairs += QUrl::toPercentEncoding(name) + '=' + QUrl::toPercentEncoding(value);
    return pairs.join('&');
}

QJsonObject web_requests::answer::json() const
{
    return QJsonDocument::fromJson(body).object();
}

void web_requests::post(const QUrl &address, const form_items &form, headers headers, listener hear)
{
    headers["Content-Type"] = "application/x-www-form-urlencoded";
    send("POST", address, headers, encode_form(form), std::move(hear));
}

void web_requests::forget()
{
    m_waiting = std::make_unique<QObject>();
}

void web_requests::send(const QByteArray &verb, const QUrl &address, const headers &headers,
    const QByteArray &body, listener hear)
{
    if (!is_safe_address(address))
        return QTimer::singleShot(
            0, m_waiting.get(), [hear] { hear({.error = "The address is not safe."}); });

    QNetworkRequest request = make_web_request(address);
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute, // headers with secrets go nowhere else
        QNetworkRequest::ManualRedirectPolicy);
    for (auto header = headers.begin(); header != headers.end(); ++header)
        request.setRawHeader(header.key(), *header);
    QNetworkReply *reply = m_network->sendCustomRequest(request, verb, body);
    limit_answer(*reply);
    QObject::connect(reply, &QNetworkReply::finished, reply, &QObject::deleteLater);
    QObject::connect(reply, &QNetworkReply::finished, m_waiting.get(), [reply, hear] {
        const bool is_whole =
            reply->error() == QNetworkReply::NoError || reply->error() >= QNetworkReply::ContentAccessDenied;
        hear({is_whole ? reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt() : 0,
            is_whole ? reply->readAll() : QByteArray(), reply->errorString()});
    });
}

void merge_tokens(QJsonObject &tokens, const QJsonObject &answer)
{
    for (auto member = answer.begin(); member != answer.end(); ++member)
        if (!member->isNull() && *member != QJsonValue(""))
            tokens[member.key()] = *member;
}
