#include "devices/base/stored_profile_list.h"

#include "devices/base/life_cycle_log.h"
#include "foundation/log.h"

#include <QBuffer>

static QByteArray export_profile(profile_i &profile)
{
    QBuffer bytes;
    bytes.open(QIODevice::WriteOnly);
    profile.export_profile_file(bytes);
    return bytes.data();
}

QByteArray stored_profile_list::write() const
{
    write_log(QString("stored_profiles_count %1").arg(m_profiles.size()));
    QByteArray bytes = write_all(qint32(m_profiles.size()));
    for (size_t i = 0; i < m_profiles.size(); ++i) {
        write_log(QString("monitor_device_c::write_stored_profile 3_%1").arg(i));
        bytes += export_profile(*m_profiles[i]);
    }
    return bytes;
}

// Nothing tells how long a profile is, but all of a product begin alike: with the lengths of its model's
// number and of the first record. Gives the end when there is none.
static int find_profile(const QByteArray &stored, int from, const QByteArray &head)
{
    const QByteArray number_length = head.left(4), record_length = head.mid(8, 4);
    int at = stored.indexOf(number_length, from);
    while (at >= 0 && stored.mid(at + 8, 4) != record_length)
        at = stored.indexOf(number_length, at + 1);
    return at < 0 ? stored.size() : at;
}

bool stored_profile_list::read(record_reader &in)
{
    if (in.bytes_left() < qint64(sizeof(qint32)))
        return true;
    qint32 count = 0;
    in >> count;
    write_log(QString("monitor_device_c::read_stored_profile, count %1").arg(count));
    m_profiles.clear();
    QByteArray stored = in.device()->readAll();
    QBuffer stream(&stored);
    stream.open(QIODevice::ReadOnly);
    bool are_whole = true;
    QByteArray head; // of any profile
    for (; count > 0 && !stream.atEnd(); --count) {
        component_ptr<profile_i> profile(create_stored_profile(m_product_type));
        if (!profile) {
            log_product(m_product_type, "%1 create stored profile failed.");
            return false;
        }
        if (head.isEmpty())
            head = export_profile(*profile).left(12);
        const int next = find_profile(stored, int(stream.pos()) + 1, head);
        // A cut one reads on into the next. Bytes within a profile may look like a beginning, too.
        const auto ends_well = [&] {
            const int end = int(stream.pos());
            return end <= next || end == stored.size() || find_profile(stored, end, head) == end;
        };
        if (stream.peek(4) == head.left(4) && profile->import_profile_file(stream) && ends_well()) {
            m_profiles.push_back(std::move(profile));
        } else {
            are_whole = false;
            stream.seek(next);
        }
    }
    return are_whole && count == 0;
}

void stored_profile_list::load(const settings_file &file)
{
    QByteArray stored;
    file.read("StoredProfiles", stored);
    record_reader in(stored);
    if (!read(in))
        file.keep_aside(stored);
}
