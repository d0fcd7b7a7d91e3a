#pragma once

#include <QTimer>

#include <functional>
#include <memory>
#include <optional>

class sound_player;

// What a device lets the user hear: wave files of the suite by name. Of several in quick succession only the
// last one is heard.
class device_sounds
{
public:
    // The volume in percent is asked for at the last moment; none means silence.
    explicit device_sounds(std::function<std::optional<int>()> volume);
    ~device_sounds();

    void play(const QString &name);

private:
    void play_last();

    std::function<std::optional<int>()> m_volume;
    std::unique_ptr<sound_player> m_player;
    QString m_last;
    qint64 m_asked_at = 0;
    QTimer m_delay;
};
