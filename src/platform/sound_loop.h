#pragma once

#include <QObject>

#include <memory>

// Plays what a microphone hears on a speaker. It stands in the desktop's mixer, where the user can change it
// too. While it is muted nothing is recorded; it never moves to other devices, where it might howl.
class sound_loop final : public QObject
{
    Q_OBJECT
public:
    struct level {
        double gain = 1; // by which the samples are multiplied, 0 to 1
        bool is_muted = true;
    };

    sound_loop(const QString &microphone, const QString &speaker, level first); // ids of audio_devices
    ~sound_loop() override;

    void set_level(level wanted);

signals:
    void changed(double gain, bool is_muted); // in the mixer

private:
    struct streams;
    std::unique_ptr<streams> m_streams;
};
