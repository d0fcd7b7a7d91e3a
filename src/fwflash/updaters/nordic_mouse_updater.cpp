// The Zinth Ror Avo and the Vask XP Air have two places for firmware, and take a new image into the one that
// does not run (radio_report.h). They remember size, sum and how far they got, so a broken transfer goes on
// there.

#include "foundation/siblings.h"
#include "fwflash/updaters/radio_report.h"
#include "fwflash/updaters/updaters.h"

namespace
{
enum dfu_state { idle = 0, ready_for_data = 1, working = 3 };
constexpr int most_tries = 100;

int status_of(const QByteArray &answer)
{
    return int(number_at(answer, 3));
}

class nordic_mouse_updater_c final : public updater
{
public:
    nordic_mouse_updater_c(int type, const update_context &context)
        : updater(type, context)
        , m_name(global_func_c::get_alias_name(type))
        , m_interval(is_like(type, {product::zinth_pro_air}) ? 1 : 5)
        , m_images{read("s1"), read("s0")}
    {
    }

    void firmware_update(const update_target &) override
    {
        m_progress.start(100);
        m_progress.set(1);
        m_device = open_control_handle(maker_vendor_id, global_func_c::get_pid(m_type));
        check(bool(m_device), "Open hid handle failed!");
        m_image = m_images[retrieve_flash_id()];
        m_progress.set(3);
        m_progress.set(7);
        check_dfu_status();
        m_progress.set(8);
        start_dfu_mode();
        m_progress.set(9);
        if (m_offset < m_image.size()) // else only the restart is missing
            wait_dfu_mode(ready_for_data);
        m_progress.set(10);
        write_buffer();
        m_progress.set(99);
        reboot_firmware();
        m_progress.set(100);
    }

private:
    QByteArray read(const char *key) const
    {
        return read_image(m_files.image(key),
            QString("%1 Firmware failed!, %2 doesn't exist.").arg(m_name, m_files.image(key)));
    }

    int retrieve_flash_id()
    {
        pause(1);
        check(m_device.send_feature(radio::question(radio::firmware_info)),
            "Retrieve firmware information failed.");
        const QByteArray answer = await_answer(1, 10);
        check(status_of(answer) == radio::done, "Can't retrieve firmware information.");
        const quint32 flash_id = number_at(answer, 5);
        write_log(
            QString("%1 Retrieve firmware information success, Flash ID : %2").arg(m_name).arg(flash_id));
        check(flash_id < std::size(m_images), "Open Bin file failed. file:");
        pause(100);
        return int(flash_id);
    }

    // Learns whether the mouse holds a part of this very image, and how much it takes at a time.
    void check_dfu_status()
    {
        constexpr int most_while_working = 300;
        QByteArray answer;
        for (int tries = 0, rounds = 0;; ++rounds, pause(1000)) {
            check(m_device.send_feature(radio::question(radio::dfu_status)),
                "Check DFU status 0x07 command failed!");
            answer = await_done("Check DFU status failed");
            const quint32 state = number_at(answer, 5);
            if (state == idle)
                break;
            tries += state != working;
            check(tries <= most_tries && rounds < most_while_working,
                QString("Check DFU status failed, FW return DFU state = %1\n").arg(state));
        }
        const QByteArray held = answer.mid(6, 8);
        const bool is_ours = held == size_and_sum() || held == QByteArray(8, 0);
        m_offset = is_ours ? int(qMin<quint32>(number_at(answer, 14, 4), m_image.size())) : 0;
        m_object_size = int(number_at(answer, 18, 2));
        check(m_object_size > 0, "Check DFU status failed, the object size is 0");
    }

    void start_dfu_mode()
    {
        log(QString("m_bin_size %1").arg(m_image.size()));
        log(QString("m_check_sum %1").arg(sum_of(m_image)));
        log(QString("m_offset %1").arg(m_offset));
        check(m_device.send_feature(
                  radio::order(radio::start_dfu, size_and_sum() + little_endian(m_offset, 4))),
            "Try to start DFU mode failed, 0x06 command failed.");
        await_done("Start DFU mode failed");
    }

    void wait_dfu_mode(dfu_state wanted)
    {
        const QString failure =
            QString("Wait DFU change to %1 mode failed, %2retried over 100 times\n").arg(wanted);
        for (int tries = 1;; ++tries, pause(300)) {
            check(m_device.send_feature(radio::question(radio::dfu_status)),
                "Wait FW change status failed, 0x07 command failed.");
            const QByteArray answer = await_answer(m_interval, m_interval);
            check(status_of(answer) != radio::pending, failure.arg("still under pending, "));
            check(status_of(answer) == radio::done,
                QString("Wait FW change status failed, FW return %1").arg(status_of(answer)));
            if (number_at(answer, 5) == wanted)
                return;
            check(tries < most_tries, failure.arg(""));
        }
    }

    // A piece that no longer fits closes the object; the mouse writes that into its flash then.
    void write_buffer()
    {
        for (int position = m_offset, in_object = 0; position < m_image.size();) {
            const bool closes_object = in_object + radio::longest_data > m_object_size;
            const QByteArray piece =
                m_image.mid(position, closes_object ? m_object_size - in_object : radio::longest_data);
            send_piece(piece, position);
            position += piece.size();
            in_object = closes_object ? 0 : in_object + piece.size();
            m_progress.set(10 + int(89LL * position / m_image.size()));
            if (position == m_image.size())
                return;
            pause(m_interval);
            if (closes_object)
                give_time_for(ready_for_data);
        }
    }

    // A mouse that never gets there has not failed yet: its answer to the reboot decides.
    void give_time_for(dfu_state wanted)
    {
        try {
            wait_dfu_mode(wanted);
        } catch (const firmware_failure &failure) {
            write_log(failure.log_line, false);
        }
    }

    void send_piece(const QByteArray &piece, int position)
    {
        for (int failures = 1; !m_device.send_feature(radio::order(radio::dfu_data, piece)); ++failures) {
            check(failures < 20, QString("Writing buffer failed, at %1\n").arg(position));
            log(QString("Writing buffer failed, at %1, try to re-write, retry time : %2\n")
                    .arg(position)
                    .arg(failures));
            pause(m_interval);
        }
        pause(m_interval);
        check(!read_answer().isEmpty(), QString("Writing buffer but no response, at %1\n").arg(position));
    }

    void reboot_firmware()
    {
        give_time_for(idle);
        pause(20);
        check(
            m_device.send_feature(radio::question(radio::reboot)), "Try to reboot FW, 0x07 command failed.");
        const QByteArray answer = await_answer(20, 10);
        check(!answer.isEmpty(), "Try to reboot FW but no response.");
        check(status_of(answer) != radio::pending, "Try to reboot FW, FW always return pending\n");
        check(status_of(answer) == radio::done,
            QString("Try to reboot FW, but FW return %1").arg(status_of(answer)));
    }

    QByteArray await_done(const QString &step)
    {
        const QByteArray answer = await_answer(10, 10);
        check(status_of(answer) != radio::pending, step + ", FW always return pending");
        check(
            status_of(answer) == radio::done, QString("%1, FW return %2\n").arg(step).arg(status_of(answer)));
        return answer;
    }

    // An answer that could not be read is empty, and counts as pending.
    QByteArray await_answer(int first_pause, int further_pauses)
    {
        pause(first_pause);
        QByteArray answer = read_answer();
        for (int reads = 0; status_of(answer) == radio::pending && reads < most_tries; ++reads) {
            pause(further_pauses);
            answer = read_answer();
        }
        return answer;
    }

    QByteArray read_answer() { return m_device.get_feature(radio::report_id, radio::report_size); }
    QByteArray size_and_sum() const
    {
        return little_endian(m_image.size(), 4) + little_endian(sum_of(m_image), 4);
    }
    void log(const QString &text) const { write_log(m_name + ' ' + text, false); }
    void check(bool condition, const QString &text) const { require(condition, m_name + ' ' + text); }

    const QString m_name;
    const int m_interval;
    const QByteArray m_images[2]; // by the id of the flash that runs
    QByteArray m_image;
    int m_offset = 0;
    int m_object_size = 0;
    hid_port m_device;
};
} // namespace

std::unique_ptr<updater> make_nordic_mouse_updater(int type, const update_context &context)
{
    return std::make_unique<nordic_mouse_updater_c>(type, context);
}
