#pragma once

#include <QObject>

class QSoundEffect;

// Plays one wave file at a time.
class sound_player final : public QObject
{
    Q_OBJECT
public:
    explicit sound_player(QObject *parent = nullptr);

    void play(const QString &file, int volume); // 0 to 100; ends the sound before
    void stop();
    bool is_playing() const { return !m_file.isEmpty(); }

signals:
    void finished(const QString &file); // the sound is over; also when it could not be heard

private:
    void end();

    QSoundEffect *m_effect;
    QString m_file;
};
