#pragma once

#include "contracts/spatial_engine.h"
#include "lighting/spatial/scene.h"

#include <condition_variable>
#include <mutex>
#include <thread>

// Moves the scene on thirty times a second, in a thread of its own. One lock guards everything below it.
class orva_effect_c final : public orva_effect_i
{
public:
    ~orva_effect_c() override { stop(); }

    void *query_interface(const guid &id) override { return find_interface<orva_effect_i>(this, id); }
    void release() override { delete this; }

    void init(const QString &layout_path, QVector<int> pids) override;
    void update_pids(QVector<int> pids) override;
    void start() override;
    void stop() override;
    void input_event(
        quint8 kind, int value, int param, int pid, quint8 red, quint8 green, quint8 blue) override;
    void set_speed(quint8 speed) override;
    void set_brightness(quint8 brightness) override;
    int get_led_data(int pid, quint8 *buffer, int length) override;
    QStringList led_map_text() override;
    QMap<int, QVector<QByteArray>> led_grids(QVector<int> pids) override;
    QList<int> led_enumeration(int pid) override;

private:
    void run();

    std::mutex m_mutex;
    desk m_desk;
    std::optional<scene> m_scene; // after init
    float m_speed = 0.66f;
    float m_lightness = 0.5f; // at which colours are pure
    bool m_is_running = false;
    std::condition_variable m_stopped;
    std::thread m_thread;
};
