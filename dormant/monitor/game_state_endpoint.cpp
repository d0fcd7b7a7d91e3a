#include "dormant/monitor/game_state_endpoint.h"

#include <QJsonDocument>
#include <QTcpSocket>

namespace
{
constexpr int most_entries = 32; // any local program may name an index

template <class Value> void take_member(const QVariantMap &object, const char *name, Value &value)
{
    if (object.contains(name))
        value = object[name].value<Value>();
}

void take_hero(const QVariantMap &object, game_state::hero_t &hero)
{
    take_member(object, "level", hero.level);
    take_member(object, "mana_percent", hero.mana_percent);
    take_member(object, "health_percent", hero.health_percent);
    take_member(object, "health", hero.health);
    take_member(object, "respawn_seconds", hero.respawn_seconds);
    take_member(object, "alive", hero.alive);
    take_member(object, "hexed", hero.hexed);
    take_member(object, "smoked", hero.smoked);
    take_member(object, "stunned", hero.stunned);
    take_member(object, "silenced", hero.silenced);
}

// The keys are a word and the index: "ability3", "slot0".
void take_entries(const QVariantMap &object, const QString &word, QVector<game_state::entry> &entries)
{
    for (auto member = object.begin(); member != object.end(); ++member) {
        bool is_number = false;
        const int index = QString(member.key()).remove(word).toInt(&is_number);
        if (!member.key().contains(word) || !is_number || index < 0 || index >= most_entries)
            continue;
        entries.resize(std::max(entries.size(), index + 1));
        const QVariantMap values = member->toMap();
        game_state::entry &entry = entries[index];
        take_member(values, "name", entry.name);
        take_member(values, "level", entry.level);
        take_member(values, "cooldown", entry.cooldown);
        take_member(values, "ability_active", entry.ability_active);
        take_member(values, "passive", entry.passive);
        take_member(values, "ultimate", entry.ultimate);
        take_member(values, "can_cast", entry.can_cast);
    }
}
} // namespace

gsi_dota2_c::gsi_dota2_c(quint16 port)
{
    m_server.setMaxPendingConnections(1024);
    m_server.listen(QHostAddress::LocalHost, port);
    connect(&m_server, &QTcpServer::newConnection, this, [this] {
        while (QTcpSocket *game = m_server.nextPendingConnection()) {
            game->setSocketOption(QAbstractSocket::KeepAliveOption, true);
            connect(game, &QIODevice::readyRead, this, [this, game] { answer(game); });
            connect(game, &QAbstractSocket::disconnected, game, &QObject::deleteLater);
        }
    });
}

// Whatever arrives is answered; the head of a request may come by itself or with the document.
void gsi_dota2_c::answer(QTcpSocket *game)
{
    QByteArray bytes = game->readAll();
    game->write("HTTP/1.1 200 OK\r\nServer: nginx\r\nContent-Type: text/html;charset=utf-8\r\n"
                "Connection: keep-alive\r\nContent-Length: 0\r\n\r\n");
    if (const int end_of_head = bytes.indexOf("\r\n\r\n"); bytes.startsWith("POST ") && end_of_head >= 0)
        bytes.remove(0, end_of_head);
    if (const QJsonDocument document = QJsonDocument::fromJson(bytes); !document.isNull())
        take(document.toVariant().toMap());
}

void gsi_dota2_c::take(const QVariantMap &document)
{
    if (document.contains("abilities")) {
        const QVariantMap abilities = document["abilities"].toMap();
        m_state.abilities.resize(std::min(abilities.size(), most_entries));
        take_entries(abilities, "ability", m_state.abilities);
    }
    take_hero(document["hero"].toMap(), m_state.hero);
    take_entries(document["items"].toMap(), "slot", m_state.items);
    emit received(m_state);
}
