#pragma once

#include <QStringList>
#include <QVector>

#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

// What a simulated device sends as a plain keyboard or mouse, past the suite. Any thread may call.
class typed_input
{
public:
    struct step {
        quint8 usage;
        bool down;
        int pause; // ms, after it
    };
    static constexpr int without_end = -1;

    ~typed_input() { stop(); }

    // From now on the keys of all devices arrive in the window that has the focus. Clicks never do: they
    // would hit the desk again.
    static void pass_keys_to_display();

    void key(quint8 usage, bool down);
    void hotkey(quint8 modifiers, quint8 usage, bool down); // 2 Shift, 4 Ctrl, 8 Alt, 16 Win
    void other(const QString &name, bool down); // a click, the wheel, a media key

    void play(const QVector<step> &macro, int rounds); // ends the one before
    void stop(); // and lets go of its keys
    bool is_playing() const { return m_is_playing; }

    QStringList sent() const; // the newest last: "+04", "-04", "+Click"

private:
    bool play_round(const QVector<step> &macro);

    mutable std::mutex m_mutex;
    std::condition_variable m_stopped;
    bool m_is_stopping = false;
    std::atomic<bool> m_is_playing = false;
    QStringList m_sent;
    std::thread m_player;
};
