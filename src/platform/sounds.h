#pragma once

#include <QFutureWatcher>

#include <atomic>
#include <memory>

// Plays one wave file at a time (16 bits a sample).
class sound_player final : public QObject
{
    Q_OBJECT
public:
    sound_player();
    ~sound_player() override { stop(); }

    // The volume is 0 to 100. A sound of one channel can come from one speaker: its bit, as wave files name
    // it. Ends the sound before.
    void play(const QString &file, int volume, int speaker = 0);
    void stop();
    bool is_playing() const { return !m_file.isEmpty(); }

signals:
    void finished(const QString &file); // it was played to its end, or could not be heard at all

private:
    QFutureWatcher<void> m_playing;
    std::shared_ptr<std::atomic<bool>> m_is_stopped;
    QString m_file;
};
