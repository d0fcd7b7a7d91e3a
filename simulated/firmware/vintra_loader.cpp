// The Vask Air: commands behind 12 44, then as many numbered packets as were announced. "OK" or "NO".

#include "simulated/firmware/loaders.h"

namespace
{
using namespace wire;

class vintra_loader final : public boot_loader
{
public:
    using boot_loader::boot_loader;

private:
    std::optional<bool> take(report_kind kind, const QByteArray &report) override
    {
        if (kind != report_kind::output || report.size() != 65)
            return std::nullopt;
        if (is_just(report, hex(is_active() ? "00 12 44 87" : "00 12 44 81"))) {
            if (is_active() && m_next == m_count)
                install();
            restart(!is_active());
            return true;
        }
        return is_active() ? std::optional(reply(obey(report) ? "OK" : "NO")) : std::nullopt;
    }

    bool obey(const QByteArray &report)
    {
        if (is_just(report, hex("00 12 44 82"))) {
            erase_application();
            m_count = m_next = 0;
            return true;
        }
        if (m_count == 0 && is_just(report, hex("00 12 44 85") + report.mid(4, 2)))
            return (m_count = high_first(report, 4, 2)) > 0;
        return m_next < m_count && high_first(report, 1, 2) == m_next
            && sum(report.left(63)) % 256 == byte(report, 63)
            && write_checked("FW", 60 * m_next++, report.mid(3, 60));
    }

    void on_power() override { m_count = -1; }

    qint64 m_count = -1;
    qint64 m_next = 0;
};
} // namespace

std::unique_ptr<boot_loader> make_vintra_loader(simulated_device &device)
{
    return std::make_unique<vintra_loader>(device);
}
