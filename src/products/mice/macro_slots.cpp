#include "products/mice/macro_slots.h"

#include <QtEndian>

namespace macro_slot
{
constexpr int packet_count = 6, body_at = 8, names_at = body_at + packet_step, names_step = 12;
constexpr int rounds_at = 2, units_at = 14, units_size = packet_count * packet_step - units_at;

packets empty()
{
    return packets(packet_count, QByteArray::fromHex("51 08 40 00 0000 EE00").leftJustified(64, 0));
}

mouse_macro_info_t unpack(const packets &slot)
{
    QByteArray body, names;
    for (const QByteArray &packet : slot) {
        body += packet.mid(body_at, packet_step);
        names += packet.mid(names_at, names_step);
    }
    mouse_macro_info_t macro;
    memcpy(macro.group_name, names.constData(), sizeof macro.group_name);
    memcpy(macro.member_name, names.constData() + sizeof macro.group_name, sizeof macro.member_name);
    macro.loop_count = qFromLittleEndian<quint16>(body.constData() + rounds_at);
    memcpy(macro.units, body.constData() + units_at, units_size);
    return macro;
}

packets pack(const mouse_macro_info_t &macro)
{
    const QByteArray names = QByteArray(macro.group_name, sizeof macro.group_name)
        + QByteArray(macro.member_name, sizeof macro.member_name);
    QByteArray body =
        QByteArray(units_at, 0) + QByteArray(reinterpret_cast<const char *>(macro.units), units_size);
    qToLittleEndian(macro.loop_count, body.data() + rounds_at);
    packets slot = empty();
    for (int number = 0; number < packet_count; ++number) {
        slot[number].replace(body_at, packet_step, body.mid(number * packet_step, packet_step));
        slot[number].replace(names_at, names_step, names.mid(number * names_step, names_step));
    }
    return slot;
}

int named_by(const QByteArray &entry)
{
    constexpr char plays_macro = 7;
    const int slot = entry[2] & 0x0F;
    return entry[3] == plays_macro && slot < count ? slot : -1;
}

QVector<int> all_named_by(const QByteArray &buttons)
{
    constexpr int entries = 8, entry_size = 4, first_at = 4;
    QVector<int> found;
    for (int entry = 0; entry < entries; ++entry)
        if (const int slot = named_by(buttons.mid(first_at + entry * entry_size, entry_size)); slot >= 0)
            found += slot;
    return found;
}
} // namespace macro_slot
