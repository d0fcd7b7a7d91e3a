#include "modules/product_pages/mouse_state.h"

mouse_state::mouse_state(const mouse_model &model)
    : mouse_records(model)
    , m_common_data_ex(profile_count)
    , m_stored_profiles(write_all(qint32(0)))
{
    add_common_fields(m_fields);
    m_fields.add(m_common_data_ex);
    add_fields(model, m_fields);
}

QByteArray mouse_state::write() const
{
    QByteArray bytes;
    QDataStream out(&bytes, QIODevice::WriteOnly);
    out.setVersion(record_stream_version);
    m_fields.write(out);
    return bytes + m_stored_profiles;
}

bool mouse_state::read(const QByteArray &bytes)
{
    record_reader in(bytes);
    if (bytes.isEmpty() || !m_fields.read(in))
        return false;
    m_stored_profiles = bytes.right(int(in.bytes_left()));
    return true;
}
