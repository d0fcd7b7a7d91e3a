#pragma once

#include <QString>
#include <QVector>

#include <memory>

// Listens to what a speaker plays, and keeps the last moment of it. Nothing here waits for the sound server;
// without one there is silence.
class sound_tap
{
public:
    static constexpr int rate = 44100; // samples a second

    struct sample {
        qint16 left = 0;
        qint16 right = 0;
    };

    explicit sound_tap(int kept_samples, const QString &speaker = {}); // an audio_device's id, or the default
    ~sound_tap();

    QVector<sample> latest() const; // the oldest first

private:
    struct stream;
    std::unique_ptr<stream> m_stream;
};
