#pragma once

#include "contracts/microphone.h"

#include <QAudioDeviceInfo>
#include <QAudioInput>
#include <QAudioOutput>
#include <QBuffer>
#include <QTimer>

#include <memory>

// Records a few seconds from a headset's microphone and plays them, so that the user hears how he sounds.
class mic_recorder_c final : public QObject, public mic_recorder_i
{
public:
    mic_recorder_c();

    void *query_interface(const guid &id) override { return find_interface<mic_recorder_i>(this, id); }
    void release() override { delete this; }
    void set_client(mic_recorder_client_i *client) override { m_client = client; }
    bool select_devices(const QString &name) override;
    bool record(qint64 duration, int play_delay, int reserved, bool auto_play) override;
    bool play_recording() override;
    void stop() override;

private:
    void take_sound();
    void follow(QAudio::State state);

    mic_recorder_client_i *m_client = nullptr;
    QAudioDeviceInfo m_microphone;
    QAudioDeviceInfo m_speaker;
    bool m_is_ready = false; // the last choice of devices found both
    QByteArray m_recording;
    qint64 m_recorded = 0; // bytes of it
    QBuffer m_played{&m_recording};
    QTimer m_play_later;
    QIODevice *m_stream = nullptr; // of the input
    std::unique_ptr<QAudioInput> m_input;
    std::unique_ptr<QAudioOutput> m_output;
};
