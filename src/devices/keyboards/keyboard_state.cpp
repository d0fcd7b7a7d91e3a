#include "devices/keyboards/keyboard_state.h"

keyboard_state::keyboard_state(const keyboard_model &model)
    : keyboard_records(model)
    , m_stored_profiles(write_all(qint32(0)))
{
    add_common_fields(m_from_monitor);
    add_fields(m_from_monitor, *this, {});
    add_common_fields(m_to_monitor);
    add_fields(m_to_monitor, *this, {.sent = false});
}

QByteArray keyboard_state::write() const
{
    QByteArray bytes;
    QDataStream out(&bytes, QIODevice::WriteOnly);
    out.setVersion(record_stream_version);
    m_to_monitor.write(out);
    return bytes + m_stored_profiles;
}

bool keyboard_state::read(const QByteArray &bytes)
{
    record_reader in(bytes);
    if (bytes.isEmpty() || !m_from_monitor.read(in))
        return false;
    m_stored_profiles = bytes.right(int(in.bytes_left()));
    return true;
}
