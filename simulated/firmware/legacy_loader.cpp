// The older mice and keyboards: commands in feature report 0x1B, their result in report 0x1C. The boot loader
// has the product's own ids. It wants the size, then the erase, then each block behind its header.

#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "simulated/firmware/loaders.h"
#include "simulated/firmware/sensor_rom_loader.h"

namespace
{
using namespace product;
using namespace wire;

constexpr std::initializer_list<int> staying_on_the_bus = {
    brel_black, pesk, fenk_mk_fx, marqen, tavo_plus, tavo_plus_force, kaldor2_tkl};
const QByteArray signature = hex("5A A5 56 58 44 46 55 21");
const QByteArray guard = hex("5A A5 C3 3C");

class legacy_loader final : public sensor_rom_loader
{
public:
    using sensor_rom_loader::sensor_rom_loader;

private:
    std::optional<bool> take(report_kind kind, const QByteArray &report) override
    {
        const int size = is_like(m_device.model().type, {pesk}) ? 1027 : 1026;
        if (kind != report_kind::feature || report.size() != size || report[0] != 0x1B)
            return take_rom_block(kind, report);
        if (is_just(report, hex("1B 00 00 00") + signature))
            return enter();
        const bool is_obeyed = is_active() && obey(report);
        answer(hex(is_obeyed ? "1C 01" : "1C 02"));
        return !is_obeyed || report[1] != 0x0F || !m_is_hasty;
    }

    bool enter()
    {
        if (!is_active() && !is_like(m_device.model().type, staying_on_the_bus))
            restart(true);
        else
            power_on(true);
        return answer(hex("1C 01"));
    }

    bool obey(const QByteArray &report)
    {
        const bool is_guarded = report.mid(8, 4) == guard;
        const int written = m_chips["FW"].size();
        switch (report[1]) {
        case 0x01:
            m_size = is_guarded ? low_first(report, 4, 4) : 0;
            return m_size > 0 && m_size <= flash_memory::capacity;
        case 0x02:
            if (!m_size || !is_just(report, hex("1B 02 00 00 E7")))
                return false;
            erase_application();
            return true;
        case 0x03:
            m_block_sum = is_guarded && low_first(report, 4, 2) * 1024 == written && written < m_size
                ? low_first(report, 6, 2)
                : -1;
            return m_block_sum >= 0;
        case 0x04:
            return std::exchange(m_block_sum, -1) == sum(report.mid(2, 1024)) % 0x10000
                && write_checked("FW", written, report.mid(2, 1024));
        case 0x0F:
            if (!m_size || written < m_size || !install())
                return false;
            restart(false);
            return true;
        }
        return false;
    }

    void on_power() override
    {
        m_size = 0;
        m_block_sum = -1;
        if (is_active())
            answer(hex("1C 01"));
    }

    QByteArray busy_answer(quint8 id) const override { return char(id) + hex(has_finished() ? "01" : "03"); }
    bool has_finished() const { return m_size && m_has_application && m_chips.value("FW").size() >= m_size; }
    bool keeps_its_ids() const override { return true; }

    // It starts anew before it has confirmed the last command.
    const bool m_is_hasty = is_like(m_device.model().type, {marqen});
    qint64 m_size = 0;
    qint64 m_block_sum = -1; // of the block that was announced
};
} // namespace

std::unique_ptr<boot_loader> make_legacy_loader(simulated_device &device)
{
    return std::make_unique<legacy_loader>(device);
}
