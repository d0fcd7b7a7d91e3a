#pragma once

#include <QFutureWatcher>

#include <atomic>
#include <memory>

// Plays one wave file at a time (16 bits a sample).
class sound_player final : public QObject
{
    Q_OBJECT
public:
    explicit sound_player(QObject *parent = nullptr);
    ~sound_player() override { stop(); }

    void play(const QString &file, int volume); // 0 to 100; ends the sound before
    void stop();
    bool is_playing() const { return !m_file.isEmpty(); }

signals:
    void finished(const QString &file); // it was played to its end, or could not be heard at all

private:
    QFutureWatcher<void> m_playing;
    std::shared_ptr<std::atomic<bool>> m_is_stopped;
    QString m_file;
};
