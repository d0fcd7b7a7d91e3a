#pragma once

#include "fwflash/updaters/qir_link.h"

// The Bluetooth chip of the Qir Vuz Odu, written through the headset's application: EA 03 01 <command>
// <data>. The headset passes the bytes on from a small buffer. Command 8 tells how full that is, and no more
// may be sent than fits.
class qir_bluetooth
{
public:
    qir_bluetooth(const firmware_files &files, qir_link &headset, update_progress &progress);

    // Each moves the progress on by `span`.
    void write_bt_mini_driver(int span);
    void write_bt_app_layer(int span);
    void write_voice_prompts(int span);

private:
    int send_bt_command(int command, const QByteArray &payload = {}, int wait = 1); // byte 4 of the answer
    void send_commands(std::initializer_list<int> commands, int wait = 1);
    int send_chunk(int command, const QByteArray &data);
    void send_header(int command, const QByteArray &header);
    void check_ready(int image, const char *name);
    void send_windowed(int command, const QByteArray &image, const char *name, int span);
    void count_idle_round(int &rounds) const;

    const QByteArray m_mini_driver, m_app_layer, m_voice_prompts;
    qir_link &m_headset;
    update_progress &m_progress;
};
