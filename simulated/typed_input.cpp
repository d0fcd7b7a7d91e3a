#include "simulated/typed_input.h"

#include "platform/clock.h"
#include "platform/input.h"

#include <QSet>

static std::atomic<bool> is_passed_on = false;

void typed_input::pass_keys_to_display()
{
    is_passed_on = true;
}

void typed_input::key(quint8 usage, bool down)
{
    constexpr quint8 first_mouse_button = 0xF0; // in macros
    if (is_passed_on && usage < first_mouse_button)
        send_key(usage, down);
    other(QString::asprintf("%02X", usage), down);
}

void typed_input::hotkey(quint8 modifiers, quint8 usage, bool down)
{
    if (!down)
        key(usage, false);
    for (const auto &[flag, modifier] : {std::pair{2, 0xE1}, {4, 0xE0}, {8, 0xE2}, {16, 0xE3}})
        if (modifiers & flag)
            key(quint8(modifier), down);
    if (down)
        key(usage, true);
}

void typed_input::other(const QString &name, bool down)
{
    constexpr int longest = 2000;
    const std::lock_guard lock(m_mutex);
    if (m_sent.size() == longest)
        m_sent.removeFirst();
    m_sent += (down ? '+' : '-') + name;
}

void typed_input::play(const QVector<step> &macro, int rounds)
{
    stop();
    m_is_playing = true;
    m_player = std::thread([this, macro, rounds] {
        for (int round = 0; round != rounds && !macro.isEmpty() && play_round(macro); ++round) { }
        m_is_playing = false;
    });
}

bool typed_input::play_round(const QVector<step> &macro)
{
    QSet<quint8> held;
    bool goes_on = true;
    for (auto next = macro.begin(); next != macro.end() && goes_on; ++next) {
        key(next->usage, next->down);
        next->down ? void(held.insert(next->usage)) : void(held.remove(next->usage));
        std::unique_lock lock(m_mutex);
        const std::chrono::milliseconds pause(std::max(1, real_ms(next->pause)));
        goes_on = !m_stopped.wait_for(lock, pause, [this] { return m_is_stopping; });
    }
    for (const quint8 usage : std::as_const(held))
        key(usage, false);
    return goes_on;
}

void typed_input::stop()
{
    std::unique_lock lock(m_mutex);
    std::thread player = std::move(m_player);
    m_is_stopping = true;
    lock.unlock();
    m_stopped.notify_all();
    if (player.joinable())
        player.join();
    lock.lock();
    m_is_stopping = false;
}

QStringList typed_input::sent() const
{
    const std::lock_guard lock(m_mutex);
    return m_sent;
}
