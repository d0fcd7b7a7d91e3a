#pragma once

#include "devices/base/computer_set_device.h"
#include "devices/base/device_face.h"
#include "devices/headsets/audio_sdk.h"
#include "platform/sounds.h"
#include "products/headsets/sdk_headset_records.h"

// A headset whose sound is set through the audio SDK. Without the SDK it keeps its settings, and the desktop
// still gets the volume of the microphone and plays the speaker test.
class sdk_headset_c : public computer_set_device_c,
                      public device_face<vexlor_xear_client_i>,
                      protected sdk_headset_records
{
public:
    explicit sdk_headset_c(int product_type);
    ~sdk_headset_c() override;

    void on_xear_play_finished() override;
    void on_xear_surround_changed() override;
    void write_xear_log(const char16_t *text) override;

protected:
    bool has_module();
    void on_firmware_told(const std::optional<fw_info_t> &told) override;
    void read_device_info() override;
    void write_changes() override;

    const QByteArray &setting() const { return m_settings.at(current_profile()); }
    int number(record_number which) const { return which.whole_in(setting()); }
    QColor color() const;
    QVector<QColor> cycle_stops() const; // as bright as the profile says
    static QByteArray gradient_table(const QVector<QColor> &stops); // red, green and blue of 128 steps
    static QByteArray rgb(const QColor &color);

    audio_sdk m_sdk;

private:
    void join_sdk();
    void check_driver();
    void play_speaker(int index); // beyond the last: the test is over
    void stop_speaker_test();

    sound_player m_player;
    int m_speaker = -1; // that is being tested
    int m_mic_volume = -1; // that the desktop was told
};
