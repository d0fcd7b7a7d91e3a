#include "products/base/product_state.h"

product_state::product_state(int type, int max_profiles)
    : m_stored_profiles(write_all(qint32(0)))
    , m_type(type)
    , m_max_profiles(max_profiles)
{
    add_value(value::sound_volume, value_in(m_profile_datas, &profile_data_t::volume));
}

bool product_state::read(const QByteArray &news)
{
    record_reader in(news);
    if (news.isEmpty() || !m_fields.read_news(in))
        return false;
    m_stored_profiles = news.right(int(in.bytes_left()));
    return true;
}

bool product_state::read_answer(const QByteArray &answer)
{
    record_reader in(answer);
    if (!m_fields.read(in))
        return false;
    m_stored_profiles = answer.right(int(in.bytes_left()));
    return true;
}

const product_value *product_state::find_value(const QByteArray &name) const
{
    const auto found = m_values.find(name);
    return found == m_values.end() ? nullptr : &found->second;
}

void product_state::add_sound_values(QVector<kb_sound_fb_data_t> &sounds)
{
    add_value(value::typing_sound, value_in(sounds, &kb_sound_fb_data_t::theme));
    add_value(value::macro_sound, value_in(sounds, &kb_sound_fb_data_t::macros, 1));
    add_value(value::profile_sound, value_in(sounds, &kb_sound_fb_data_t::profiles, 1));
    add_value(value::wake_up_sound, value_in(sounds, &kb_sound_fb_data_t::wake_up));
    add_value(value::sleep_sound, value_in(sounds, &kb_sound_fb_data_t::sleep));
}

void product_state::add_panels(std::initializer_list<component::id> controls)
{
    for (const component::id control : controls)
        m_panels.push_back({control});
}

plain_row product_state::named(plain_row row, product_value value)
{
    if (!value.factory)
        value.factory = value.get(0);
    add_value(row.name, std::move(value));
    return row;
}

plain_row product_state::toggle(const QByteArray &name, product_value value, int text)
{
    return named({.kind = plain_row::toggle, .name = name, .text = text}, std::move(value));
}

plain_row product_state::slider(
    const QByteArray &name, product_value value, int text, int lowest, int highest, const QString &unit)
{
    return named({.kind = plain_row::slider,
                     .name = name,
                     .text = text,
                     .lowest = lowest,
                     .highest = highest,
                     .unit = unit},
        std::move(value));
}

plain_row product_state::choice(
    const QByteArray &name, product_value value, int text, const plain_options &offered)
{
    return named(
        {.kind = plain_row::choice, .name = name, .text = text, .options = offered}, std::move(value));
}

plain_row product_state::reading(
    const QByteArray &name, int text, std::function<int()> get, std::function<QString(int)> describe)
{
    add_value(name, {.get = [get](int) { return get(); }});
    return {.kind = plain_row::reading, .name = name, .text = text, .describe = describe};
}

void take_over_changes(const QByteArray &now, QByteArray &known, QByteArray &shown)
{
    for (int at = 0; at < std::min(now.size(), known.size()); ++at)
        if (now[at] != known[at])
            shown[at] = known[at] = now[at];
}
