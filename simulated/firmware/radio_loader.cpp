// The Zinth Ror Avo and the Vask XP Air fill the flash that they do not run from, through feature report 6.
// They keep size, sum and every finished object of a transfer that breaks off, and are busy once after each
// object.

#include "simulated/firmware/loaders.h"

namespace
{
using namespace wire;

constexpr int object_size = 1024;
enum state { idle = 0, ready = 1, working = 3 };

class radio_loader final : public boot_loader
{
public:
    using boot_loader::boot_loader;

private:
    std::optional<bool> take(report_kind kind, const QByteArray &report) override
    {
        const int operation = byte(report, 2);
        if (kind != report_kind::feature || report.size() != 30 || report[0] != 6 || operation < 0x31
            || operation > 0x35)
            return std::nullopt;
        const std::optional<QByteArray> data = report[3] == (operation <= 0x32 ? 6 : 7)
            ? obey(operation, report.mid(5, byte(report, 4)))
            : std::nullopt;
        return answer(report.left(3) + (data ? hex("08 00") + *data : hex("02")));
    }

    std::optional<QByteArray> obey(int operation, const QByteArray &data)
    {
        if (operation == 0x35) {
            const int version = m_device.firmware_version();
            return char(m_flash_id) + QByteArray(5, 0) + char(version / 1000) + number(version % 1000 / 10, 2)
                + char(version % 10);
        }
        if (operation == 0x33) {
            const state told = std::exchange(m_state, m_state == working ? ready : m_state);
            if (told == ready && ++m_idle_questions > 3) // the host has given up
                m_state = idle;
            return char(told) + m_size_and_sum + number(m_kept, 4) + number(object_size, 4);
        }
        const bool is_done = operation == 0x31 ? start(data)
            : operation == 0x32                ? take_piece(data)
                                               : reboot();
        return is_done ? std::optional(QByteArray()) : std::nullopt;
    }

    bool start(const QByteArray &data)
    {
        const qint64 offset = low_first(data, 8, 4);
        if (data.size() != 12 || m_state != idle
            || (offset && (offset != m_kept || data.left(8) != m_size_and_sum)))
            return false;
        m_size_and_sum = data.left(8);
        m_at = m_kept = offset;
        m_chips["FW"].erase(offset);
        m_state = offset < size() ? working : idle;
        m_idle_questions = 0;
        return true;
    }

    bool take_piece(const QByteArray &data)
    {
        m_idle_questions = 0;
        if (m_state != ready || m_at + data.size() > qMin(m_kept + object_size, size())
            || !write("FW", m_at, data))
            return false;
        m_at += data.size();
        if (m_at == size() || m_at == m_kept + object_size) {
            m_kept = m_at;
            m_state = m_at == size() ? idle : working;
        }
        return true;
    }

    bool reboot()
    {
        const bool is_whole =
            m_kept == size() && sum(m_chips["FW"].content()) == low_first(m_size_and_sum, 4, 4);
        m_size_and_sum.fill(0);
        m_kept = 0;
        if (!is_whole || !install())
            return false;
        m_flash_id ^= 1;
        restart_after_answer(false);
        return true;
    }

    qint64 size() const { return low_first(m_size_and_sum, 0, 4); }
    void on_power() override { m_state = idle; }

    state m_state = idle;
    int m_flash_id = 0;
    int m_idle_questions = 0;
    QByteArray m_size_and_sum = QByteArray(8, 0);
    qint64 m_kept = 0, m_at = 0;
};
} // namespace

std::unique_ptr<boot_loader> make_radio_loader(simulated_device &device)
{
    return std::make_unique<radio_loader>(device);
}
