#pragma once

#include "contracts/profile_records.h"

#include <QTimer>

#include <memory>

class monitor_device_c;
class sound_player;

// What a device lets the user hear: wave files of the suite by name. Of several in quick succession only the
// last one is heard, and none during an apply or a reset.
class device_sounds
{
public:
    explicit device_sounds(monitor_device_c &device);
    ~device_sounds();

    void play(const QString &name);
    bool is_on(sound_switch which) const; // in the profile in use
    void play_if(sound_switch which, const QString &name);
    void announce_profile(int profile); // if that profile wants it

private:
    void play_last();

    monitor_device_c &m_device;
    std::unique_ptr<sound_player> m_player;
    QString m_last;
    qint64 m_asked_at = 0;
    QTimer m_delay;
};
