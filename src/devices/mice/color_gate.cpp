#include "devices/mice/color_gate.h"

#include "platform/clock.h"

#include <atomic>

static constexpr int full_level = 20;

struct color_gate::shared {
    const sender send;
    std::atomic<bool> is_reachable = true;
    std::atomic<bool> is_held = false;

    // On the device's thread.
    QByteArray newest = QByteArray(3, 0);
    bool is_newest_held = false;
};

color_gate::color_gate(device_worker &worker, sender send)
    : m_worker(worker)
    , m_shared(new shared{std::move(send)})
    , m_level(full_level)
{
    m_hold.setSingleShot(true);
    m_hold.callOnTimeout([this] { release(); });
    m_fade.callOnTimeout([this] { take_fade_step(); });
}

color_gate::sender color_gate::for_frames() const
{
    return [gate = m_shared](device_link &device, const QByteArray &colors) {
        gate->newest = colors;
        gate->is_newest_held = gate->is_held;
        if (gate->is_reachable && !gate->is_newest_held)
            gate->send(device, colors);
    };
}

void color_gate::set_reachable(bool is_reachable)
{
    m_shared->is_reachable = is_reachable;
}

void color_gate::hold(int ms)
{
    m_shared->is_held = true;
    m_hold.start(real_ms(ms));
}

// An effect at rest sends no further frame.
void color_gate::release()
{
    m_shared->is_held = false;
    m_worker.run([gate = m_shared, send = for_frames()](device_link &device) {
        if (gate->is_newest_held)
            send(device, gate->newest);
    });
}

void color_gate::fade(bool is_out)
{
    constexpr int step_time = 50; // ms
    if (std::exchange(m_is_fading_out, is_out) == is_out)
        return;
    m_shared->is_held = true;
    m_fade.start(real_ms(step_time));
    take_fade_step();
}

void color_gate::take_fade_step()
{
    const int twentieths = m_is_fading_out ? --m_level : m_level++;
    if (twentieths >= 0 && twentieths < full_level)
        m_worker.run([gate = m_shared, twentieths](device_link &device) {
            QByteArray dimmed = gate->newest;
            for (char &part : dimmed)
                part = char(quint8(part) * twentieths / full_level);
            gate->send(device, dimmed);
        });
    if (m_level > 0 && m_level < full_level)
        return;
    m_fade.stop();
    if (!m_is_fading_out)
        release();
}
