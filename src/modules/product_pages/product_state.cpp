#include "modules/product_pages/product_state.h"

product_state::product_state()
    : m_stored_profiles(write_all(qint32(0)))
{
    add_common_fields(m_fields);
}

QByteArray product_state::write() const
{
    QByteArray bytes;
    QDataStream out(&bytes, QIODevice::WriteOnly);
    out.setVersion(record_stream_version);
    m_fields.write(out);
    return bytes + m_stored_profiles;
}

bool product_state::read(const QByteArray &bytes)
{
    record_reader in(bytes);
    if (bytes.isEmpty() || !m_fields.read(in))
        return false;
    m_stored_profiles = bytes.right(int(in.bytes_left()));
    return true;
}

void take_over_changes(const QByteArray &now, QByteArray &known, QByteArray &shown)
{
    for (int at = 0; at < std::min(now.size(), known.size()); ++at)
        if (now[at] != known[at])
            shown[at] = known[at] = now[at];
}
