// The chips that a vendor's library or program writes (vendor_wire.h). Some products go into their boot
// loader only on a command of the maker's own, some want a key, a version record, or their parameters written
// first.

#include "foundation/chip_headsets.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "simulated/devices/audio_chip.h"
#include "simulated/firmware/loaders.h"
#include "simulated/firmware/vendor_wire.h"

namespace
{
using namespace product;
using namespace wire;
using vendor_wire::record_address, vendor_wire::start_address, vendor_wire::page_size;

struct own_entry {
    std::vector<int> types;
    report_kind kind;
    QByteArray report;
};
const own_entry own_entries[] = {{{zinth_pro_air_dongle, vask_xp_air_dongle}, report_kind::feature,
                                     hex("06 00 12 06 01 88").leftJustified(30, 0)},
    {{kaldor2_mini_air}, report_kind::output, hex("20 A5 27 50 07 25").leftJustified(65, 0)}};

class vendor_loader final : public boot_loader
{
public:
    explicit vendor_loader(simulated_device &device)
        : boot_loader(device)
        , m_type(device.model().type)
        , m_keeps_record(find_loader_row(m_type)->stand_ins.contains("libUSBCmdLib.so"))
        , m_audio_chip(is_like(m_type, {ixu_usb}))
    {
    }

private:
    std::optional<bool> take(report_kind kind, const QByteArray &report) override
    {
        if (kind == report_kind::feature && report.size() >= vendor_wire::data_at
            && report[0] == vendor_wire::report_id) {
            const std::optional<QByteArray> data = obey(report[1], low_first(report, 2, 4),
                low_first(report, 6, 4), report.mid(vendor_wire::data_at));
            return answer(report.left(1) + char(bool(data)) + data.value_or(QByteArray()));
        }
        if (is_active())
            return is_chip_headset(m_type) && kind == report_kind::output && m_audio_chip.take(report);
        if (is_like(m_type, {pelto}) && kind == report_kind::feature)
            return take_as_pelto(report);
        const own_entry *entry = find_row(own_entries, &own_entry::types, m_type);
        if (!entry || entry->kind != kind || entry->report != report)
            return std::nullopt;
        restart(true);
        return true;
    }

    std::optional<bool> take_as_pelto(const QByteArray &report)
    {
        if (report == hex("00 0F AA 55 50 4C 54 55 AA 00"))
            return m_is_unlocked = true;
        if (report != hex("00 8F 00 00 00 00 00 00 00"))
            return std::nullopt;
        if (m_is_unlocked)
            restart_after_answer(true);
        return answer(hex(m_is_unlocked ? "00 8F FF" : "00 8F 00"));
    }

    std::optional<QByteArray> obey(char command, qint64 first, qint64 second, const QByteArray &data)
    {
        if (command == vendor_wire::read_register)
            return number(first == 0x1000F208 ? 0xFFFFFFFF
                    : first == 0x1000E208     ? 0x12345678
                                              : first % 251,
                4);
        if (command == vendor_wire::read && is_open())
            return m_chips[chip_at(first)].read(
                offset_of(first), int(qMin<qint64>(second, vendor_wire::longest_data)));
        return is_obeyed(command, first, second, data) ? std::optional(QByteArray()) : std::nullopt;
    }

    bool is_obeyed(char command, qint64 first, qint64 second, const QByteArray &data)
    {
        switch (command) {
        case vendor_wire::enter:
        case vendor_wire::start:
            if (is_like(m_type, {pelto}) && command == vendor_wire::enter)
                return false;
            restart_after_answer(command == vendor_wire::enter);
            return true;
        case vendor_wire::authenticate:
            return m_is_unlocked = data == vendor_wire::command_key;
        case vendor_wire::erase:
            if (!is_open())
                return false;
            m_has_application = false;
            m_chips[chip_at(first)].erase(
                offset_of(first) / page_size * page_size, offset_of(second) | (page_size - 1));
            return true;
        case vendor_wire::write:
            return is_open() && write(chip_at(first), offset_of(first), data);
        case vendor_wire::commit:
            return is_open()
                && (!m_keeps_record || m_chips["record"].content().startsWith(hex("08 00 00 00") + 'V'))
                && install();
        case vendor_wire::save_profiles: // a boot loader wants to be told in so many words
            return m_has_saved = !is_active() || is_just(data, hex("50 03"));
        case vendor_wire::erase_parameters:
            for (const char *block : {"block 1", "block 2", "block 6"})
                if (m_has_saved)
                    m_chips[block].erase();
            return m_has_saved;
        case vendor_wire::write_parameters:
            return (first == 6 || second >= 1024 || is_sealed(data))
                && write_checked("block " + QByteArray::number(first), second, data);
        }
        return false;
    }

    static bool is_sealed(const QByteArray &page)
    {
        quint32 lanes = 0;
        for (int at = 4; at < page.size(); at += 4)
            lanes ^= low_first(page, at, 4);
        return lanes == 0;
    }

    bool is_open() const
    {
        return is_active() && (m_is_unlocked || !m_keeps_record || is_like(m_type, {pelto_fx}));
    }
    static QByteArray chip_at(qint64 address) { return address < start_address ? "record" : "FW"; }
    static qint64 offset_of(qint64 address)
    {
        return address - (address < start_address ? record_address : start_address);
    }
    QByteArray on_get_input() override { return m_audio_chip.answer(); }
    void on_power() override { m_is_unlocked = m_has_saved = false; }

    const int m_type;
    const bool m_keeps_record;
    audio_chip_registers m_audio_chip;
    bool m_is_unlocked = false;
    bool m_has_saved = false;
};
} // namespace

std::unique_ptr<boot_loader> make_vendor_loader(simulated_device &device)
{
    return std::make_unique<vendor_loader>(device);
}
