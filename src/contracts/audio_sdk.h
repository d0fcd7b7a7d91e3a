#pragma once

#include "foundation/interface.h"

// The maker's audio SDK, a module beside the data of each headset that needs it. It exports init_module,
// create_vexlor_xear, release_vexlor_xear and exit_module.
inline constexpr char audio_sdk_file[] = "libvexlor_xear.so";

// The SDK calls from any thread.
class vexlor_xear_client_i : public interface_i
{
public:
    static constexpr guid iid{"{66ADFDFE-D047-4DC0-9088-72D6B41C0A92}"};

    virtual void on_xear_play_finished() = 0;
    virtual void on_xear_surround_changed() = 0;
    virtual void write_xear_log(const char16_t *text) = 0;
};

class vexlor_xear_i
{
public:
    virtual void initialize(const char16_t *library, int one, const char16_t *log) = 0;
    virtual void set_client(vexlor_xear_client_i *client, int vid, int pid) = 0;
    virtual void set_device_profile(int vid, int pid, int a, int b, int c, int flag, const char *block) = 0;
    virtual void start() = 0;
    virtual const char16_t *get_driver_version(int vid, int pid) = 0;
    virtual int is_mic_monitor_mute(int vid, int pid) = 0;
    virtual void set_mic_monitor_mute(int vid, int pid, int mute) = 0;
    virtual int get_sample_rate(int vid, int pid) = 0;
    virtual void set_sample_rate(int vid, int pid, int hz) = 0;
    virtual int get_bit_depth(int vid, int pid) = 0;
    virtual void set_bit_depth(int vid, int pid, int bits) = 0;
    virtual int get_mic_sample_rate(int vid, int pid) = 0;
    virtual void set_mic_sample_rate(int vid, int pid, int hz) = 0;
    virtual int get_surround_headphone_status(int vid, int pid) = 0;
    virtual void set_surround_headphone_status(int vid, int pid, int on) = 0;
    virtual void set_surround_headphone_mode(int vid, int pid, int mode) = 0;
    virtual void set_surround_headphone_room_size(int vid, int pid, int size) = 0;
    virtual void set_eq_status(int vid, int pid, int on) = 0;
    virtual void set_eq(int vid, int pid, int band, int gain) = 0;
    virtual void set_audio_brilliant_status(int vid, int pid, int on) = 0;
    virtual void set_audio_brilliant(int vid, int pid, int level) = 0;
    virtual void set_voice_clarity_status(int vid, int pid, int on) = 0;
    virtual void set_voice_clarity(int vid, int pid, int level) = 0;
    virtual void set_voice_clarity_noise_suppression(int vid, int pid, int level) = 0;
    virtual void set_ENC_status(int vid, int pid, int on) = 0;
    virtual void set_magic_voice(int vid, int pid, int on) = 0;
    virtual void set_magic_voice_mode(int vid, int pid, int mode) = 0;
    virtual void set_led_color(int vid, int pid, int red, int green, int blue) = 0;
    virtual void set_led_color_cycle(int vid, int pid, const char *table, int size, int period) = 0;
    virtual void play_test_sound(int vid, int pid, int speaker, const char16_t *file) = 0;
    virtual void stop_test_sound() = 0;

protected:
    ~vexlor_xear_i() = default;
};

// The commands of these headsets; other devices use the same numbers for other things.
namespace headset_command
{
enum : int {
    start_speaker_test = 27,
    stop_speaker_test = 28,
    speaker_test_over = 31,
    surround_changed = 32,
    sidetone_changed = 33,
};
}
