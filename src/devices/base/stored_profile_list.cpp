#include "devices/base/stored_profile_list.h"

#include "devices/base/life_cycle_log.h"
#include "foundation/log.h"

#include <QBuffer>

QByteArray stored_profile_list::write() const
{
    write_log(QString("stored_profiles_count %1").arg(m_profiles.size()));
    QBuffer bytes;
    bytes.open(QIODevice::WriteOnly);
    bytes.write(write_all(qint32(m_profiles.size())));
    for (size_t i = 0; i < m_profiles.size(); ++i) {
        write_log(QString("monitor_device_c::write_stored_profile 3_%1").arg(i));
        m_profiles[i]->export_profile_file(bytes);
    }
    return bytes.data();
}

void stored_profile_list::read(record_reader &in)
{
    if (in.bytes_left() < qint64(sizeof(qint32)))
        return;
    qint32 count = 0;
    in >> count;
    write_log(QString("monitor_device_c::read_stored_profile, count %1").arg(count));
    m_profiles.clear();
    for (; count > 0 && in.bytes_left() > 0; --count) {
        component_ptr<profile_i> profile(create_stored_profile(m_product_type));
        if (!profile)
            return log_product(m_product_type, "%1 create stored profile failed.");
        if (!profile->import_profile_file(*in.device()))
            return; // of another model; where the next one begins cannot be told
        m_profiles.push_back(std::move(profile));
    }
}

void stored_profile_list::load(const settings_file &file)
{
    QByteArray stored;
    file.read("StoredProfiles", stored);
    record_reader in(stored);
    read(in);
}
