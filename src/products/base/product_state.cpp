#include "products/base/product_state.h"

product_state::product_state()
    : m_stored_profiles(write_all(qint32(0)))
{
    add_common_fields(m_fields);
}

bool product_state::read(const QByteArray &news)
{
    record_reader in(news);
    if (news.isEmpty() || !m_fields.read_news(in))
        return false;
    m_stored_profiles = news.right(int(in.bytes_left()));
    return true;
}

void take_over_changes(const QByteArray &now, QByteArray &known, QByteArray &shown)
{
    for (int at = 0; at < std::min(now.size(), known.size()); ++at)
        if (now[at] != known[at])
            shown[at] = known[at] = now[at];
}
