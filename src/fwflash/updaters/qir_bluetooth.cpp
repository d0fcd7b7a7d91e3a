#include "fwflash/updaters/qir_bluetooth.h"

namespace
{
// The vendor names only these; 5, 6 and 7 stand where its sequences want them.
enum command {
    begin_image = 1,
    voice_data = 2,
    driver_data = 3,
    app_data = 4,
    fill_count = 8,
    select_image = 9,
    status = 10
};
enum image { mini_driver = 1, voice_prompts = 2 };

constexpr int longest_chunk = 59;
constexpr int code_window = 250; // also the size of an image's header
constexpr int voice_window = 128;

QByteArray read_with_header(const QString &path, int header_size)
{
    const QByteArray image = read_image(path, QString("Firmware failed!, can't find %1").arg(path));
    require(image.size() >= header_size, path + " is too short");
    return image;
}
} // namespace

qir_bluetooth::qir_bluetooth(const firmware_files &files, qir_link &headset, update_progress &progress)
    : m_mini_driver(read_with_header(files.image("BT_MD"), code_window))
    , m_app_layer(read_with_header(files.image("BT_APP"), code_window))
    , m_voice_prompts(read_with_header(files.image("BT_VPR"), voice_window))
    , m_headset(headset)
    , m_progress(progress)
{
}

void qir_bluetooth::write_bt_mini_driver(int span)
{
    write_log("Prepare to write BT Mini Driver.");
    send_header(driver_data, m_mini_driver.left(code_window));
    check_ready(mini_driver, "mini driver");
    m_progress.pause(250);
    send_bt_command(begin_image, to_bytes({1, mini_driver}));
    send_commands({5, 6, 5, 6});
    send_windowed(driver_data, m_mini_driver, "mini driver", span);
    write_log("Update BT mini driver finish.");
}

void qir_bluetooth::write_bt_app_layer(int span)
{
    write_log("Prepare to write Application layer.");
    send_header(app_data, m_app_layer.left(code_window));
    send_windowed(app_data, m_app_layer, "app layer", span);
    send_commands({6}, 40);
    send_commands({5, 6});
    write_log("Update BT app layer finish.");
}

void qir_bluetooth::write_voice_prompts(int span)
{
    write_log("Prepare to write Voic prompts.");
    m_progress.pause(500);
    check_ready(voice_prompts, "voice prompt");
    m_progress.pause(2500);
    send_bt_command(fill_count);
    send_header(voice_data, m_voice_prompts.left(voice_window));
    send_bt_command(begin_image, to_bytes({1, voice_prompts}));

    const int start = m_progress.value(), size = m_voice_prompts.size();
    for (int offset = voice_window, idle = 0; offset < size; count_idle_round(idle)) {
        send_commands({7}, 40);
        send_commands({5});
        for (int window = voice_window - send_bt_command(fill_count); window > 0 && offset < size; idle = 0) {
            const QByteArray chunk = m_voice_prompts.mid(offset, qMin(window, longest_chunk));
            if (chunk.size() < qMin(window, longest_chunk))
                write_log("Prepare to write last voice prompts data.");
            send_chunk(voice_data, chunk);
            offset += chunk.size();
            window -= chunk.size();
            m_progress.set(start + offset * span / size);
        }
        if (offset < size)
            send_commands({6});
    }
    write_log("All bin data have been writen finish.");
    send_commands({7, 5, 6}, 40);
    send_commands({6, 6});
    m_progress.set(start + span);
    write_log("Update BT voice prompts finish.");
}

// Code counts as written when the buffer has run empty.
void qir_bluetooth::send_windowed(int command, const QByteArray &image, const char *name, int span)
{
    const int start = m_progress.value();
    for (int offset = code_window, fill = 0, idle = 0; offset < image.size() || fill;
         count_idle_round(idle)) {
        send_commands({7, 7, 5, 6, 5});
        fill = send_bt_command(fill_count);
        for (int window = code_window - fill; window > 0 && offset < image.size(); idle = 0) {
            const QByteArray chunk = image.mid(offset, qMin(window, longest_chunk));
            if (chunk.size() < qMin(window, longest_chunk))
                write_log(QString("Prepare to write last BT %1 data.").arg(name));
            fill = send_chunk(command, chunk);
            offset += chunk.size();
            window -= chunk.size();
            m_progress.set(start + offset * span / image.size());
        }
    }
    m_progress.set(start + span);
}

void qir_bluetooth::count_idle_round(int &rounds) const
{
    constexpr int most_idle_rounds = 2000; // half a minute at the least
    require(++rounds < most_idle_rounds, "Firmware update failed, the BT buffer stays full.");
}

void qir_bluetooth::check_ready(int image, const char *name)
{
    send_bt_command(select_image, to_bytes({1, image}));
    m_progress.pause(250);
    const int answer = send_bt_command(status);
    require(answer == 1, QString("Recovery BT %1 failed, return status is %2").arg(name).arg(answer));
}

void qir_bluetooth::send_header(int command, const QByteArray &header)
{
    for (int offset = 0; offset < header.size(); offset += longest_chunk)
        send_chunk(command, header.mid(offset, longest_chunk));
}

int qir_bluetooth::send_chunk(int command, const QByteArray &data)
{
    return send_bt_command(command, to_bytes({data.size()}) + data);
}

void qir_bluetooth::send_commands(std::initializer_list<int> commands, int wait)
{
    for (const int command : commands)
        send_bt_command(command, {}, wait);
}

int qir_bluetooth::send_bt_command(int command, const QByteArray &payload, int wait)
{
    require(m_headset.write(pic32::report(to_bytes({0xEA, 3, 1, command}) + payload)),
        QString("Send %1 command failed.").arg(command));
    m_progress.pause(wait);
    const QByteArray answer = m_headset.read_report_retry();
    require(!answer.isEmpty(), QString("Read %1 respond failed.").arg(command));
    m_progress.pause(1);
    return int(number_at(answer, 4));
}
