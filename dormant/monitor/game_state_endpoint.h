#pragma once

#include <QTcpServer>
#include <QVector>

// What the game Dota 2 tells about the player's hero.
struct game_state {
    struct hero_t {
        int level = 0;
        int mana_percent = 0;
        int health_percent = 0;
        int health = 0;
        int respawn_seconds = 0;
        bool alive = false;
        bool hexed = false;
        bool smoked = false;
        bool stunned = false;
        bool silenced = false;
    };
    struct entry { // an ability or an item
        QString name;
        int level = 0;
        int cooldown = 0;
        bool ability_active = false;
        bool passive = false;
        bool ultimate = false;
        bool can_cast = false;
    };

    hero_t hero;
    QVector<entry> abilities;
    QVector<entry> items;
};

// The game posts its state here as JSON, on the loopback address. A document overwrites only what it names.
class gsi_dota2_c final : public QObject
{
    Q_OBJECT

public:
    static constexpr quint16 usual_port = 9078;

    explicit gsi_dota2_c(quint16 port = usual_port); // nothing arrives when it is taken

    quint16 port() const { return m_server.serverPort(); }

signals:
    void received(const game_state &state);

private:
    void answer(QTcpSocket *game);
    void take(const QVariantMap &document);

    QTcpServer m_server;
    game_state m_state;
};
