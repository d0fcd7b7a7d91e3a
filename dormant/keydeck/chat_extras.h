#pragma once

#include "keydeck/services/web_request.h"

#include <QCache>
#include <QImage>

// Pictures of the chat program's users. Its answer to the handshake names the host: "cdn_host".
class chat_avatars final : public QObject
{
    Q_OBJECT
public:
    explicit chat_avatars(const QUrl &host)
        : m_host(host)
    {
    }
    QImage find(
        const QString &user, const QString &avatar); // null while it is fetched, or when there is none

signals:
    void fetched(const QString &avatar, const QImage &image);

private:
    const QUrl m_host;
    web_requests m_web;
    QCache<QString, QImage> m_known{100};
};

// The chat program's scale of loudness.
double to_chat_loudness(double linear);
double from_chat_loudness(double loudness);
