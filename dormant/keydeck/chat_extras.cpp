#include "dormant/keydeck/chat_extras.h"

#include <cmath>

QImage chat_avatars::find(const QString &user, const QString &avatar)
{
    if (const QImage *known = m_known.object(avatar))
        return *known;
    QUrl address = m_host;
    address.setPath(QString("/avatars/%1/%2.png").arg(user, avatar));
    m_web.get(address, {}, [this, avatar](const web_requests::answer &answer) {
        const QImage image = QImage::fromData(answer.body);
        m_known.insert(avatar, new QImage(image));
        emit fetched(avatar, image);
    });
    return {};
}

double to_chat_loudness(double linear)
{
    return linear <= 0  ? 0
        : linear <= 100 ? 17.362 * std::log(linear) + 20.054
                        : 144.86 * std::log(linear) - 567.21;
}

double from_chat_loudness(double loudness)
{
    return loudness <= 0
        ? 0
        : std::exp(loudness <= 100 ? (loudness - 20.054) / 17.362 : (loudness + 567.21) / 144.86);
}
