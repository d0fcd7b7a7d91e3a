// The Melo 200: after a start command, every feature report is data until the announced size has come. A
// second download of nothing seals the first.

#include "simulated/firmware/loaders.h"

namespace
{
using namespace wire;

class melo_loader final : public boot_loader
{
public:
    using boot_loader::boot_loader;

private:
    std::optional<bool> take(report_kind kind, const QByteArray &report) override
    {
        if (kind != report_kind::feature)
            return std::nullopt;
        if (is_active())
            return report.size() == 65 && report[0] == 0 && obey(report.mid(1));
        if (report.size() != 22 || !is_just(report, hex("08 44")))
            return std::nullopt;
        restart(true);
        return true;
    }

    bool obey(const QByteArray &packet)
    {
        answer(hex("00"));
        if (m_missing > 0) {
            const QByteArray data = packet.left(int(m_missing));
            m_missing -= data.size();
            return write("FW", m_chips["FW"].size(), data);
        }
        if (std::exchange(m_is_sealing, false))
            return is_just(packet, {}) && install();
        if (is_just(packet, hex("33 00 00 00") + packet.mid(4, 3)))
            return start(high_first(packet, 4, 3));
        if (is_just(packet, hex("22 00 00 00 00 00 02"))) {
            const qint64 all = sum(m_chips["FW"].content());
            return answer(hex("00") + char(all >> 8) + char(all));
        }
        if (!is_just(packet, hex("44")))
            return false;
        restart(false);
        return true;
    }

    bool start(qint64 size)
    {
        m_is_sealing = size == 0;
        if (size > 64) {
            erase_application();
            m_missing = size - 64;
        }
        return size == 0 || size > 64;
    }

    void on_power() override
    {
        m_missing = 0;
        m_is_sealing = false;
    }

    qint64 m_missing = 0;
    bool m_is_sealing = false;
};
} // namespace

std::unique_ptr<boot_loader> make_melo_loader(simulated_device &device)
{
    return std::make_unique<melo_loader>(device);
}
