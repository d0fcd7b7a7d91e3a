#include "products/mice/button_plate.h"

#include "persistence/record.h"

#include <QtEndian>

// Each position stands twice among the buttons: by itself, and with Flip-Shift.
button_plate::kind button_plate::kind_of_entry(const QByteArray &plate, int entry)
{
    constexpr int first = 8, first_shifted = 28;
    const int position = entry - (entry >= first_shifted ? first_shifted : first);
    if (position < 0 || position >= 16 || plate.size() <= positions_at + 2)
        return no_button;
    const int positions = qFromLittleEndian<quint16>(plate.constData() + positions_at);
    const int pairs = quint8(plate[positions_at + 2]);
    if (!(positions & 1 << position))
        return no_button;
    return pairs & 1 << position / 2 && positions & 1 << (position ^ 1) ? double_button : single_button;
}

QString button_plate::library::name(int plate) const
{
    return read_text(m_plates.at(plate).constData() + name_at, name_size);
}

int button_plate::library::count_buttons(int plate) const
{
    return int(qPopulationCount(qFromLittleEndian<quint16>(m_plates.at(plate).constData() + positions_at)));
}

int button_plate::library::chosen(int profile) const
{
    const auto is_it = [wanted = m_of_profiles.at(profile).mid(id_at)](
                           const QByteArray &plate) { return plate.mid(id_at) == wanted; };
    const auto found = std::ranges::find_if(m_plates, is_it);
    return found == m_plates.end() ? -1 : int(found - m_plates.begin());
}

void button_plate::library::choose(int profile, int plate)
{
    m_of_profiles[profile] = m_plates.at(plate);
    m_of_profiles[profile][profile_at] = char(profile);
}

void button_plate::fit_layout(key_layout &mouse, const QByteArray &plate)
{
    constexpr double half_gap = 0.05;
    for (layout_key key : std::exchange(mouse.keys, {})) {
        const int entry = key.id - 1;
        const kind found =
            key.section == key_section::thumb_keys ? kind_of_entry(plate, entry) : single_button;
        if (found == double_button)
            key.place.adjust(entry % 2 ? -half_gap : 0, 0, entry % 2 ? 0 : half_gap, 0);
        if (found != no_button)
            mouse.keys.append(key);
    }
}
