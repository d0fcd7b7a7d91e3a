#pragma once

#include <QObject>
#include <QVector>

#include <memory>

enum class audio_end { speaker = 0, microphone = 1 };

struct audio_device {
    QString id;
    QString name; // for people
    bool is_enabled = true;
    bool is_default = false;
};

// Volume and mute of the default speaker and the default microphone. The values are always at hand and follow
// every change on the desktop; without a sound server or device they are 0 and false. Right after its
// creation the control does not know them yet: default_changed tells when it does.
class audio_control final : public QObject
{
    Q_OBJECT
public:
    audio_control();
    ~audio_control() override;

    bool has_device(audio_end end) const;
    double level(audio_end end) const; // 0 to 1; as it was just set, while the server still works on that
    bool is_muted(audio_end end) const;
    bool set_level(audio_end end, double level); // false above 1: the suite never amplifies
    void set_muted(audio_end end, bool muted);
    QVector<audio_device> devices(audio_end end) const;

signals:
    void volume_changed(audio_end end, double level, bool muted);
    void default_changed(audio_end end);
    void device_changed(const QString &id, bool is_enabled); // plugged, unplugged, switched on or off

private:
    struct server;
    std::unique_ptr<server> m_server;
};
