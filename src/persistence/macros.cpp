#include "persistence/macros.h"

#include "persistence/record.h"

namespace
{
// The record: this, then room for all keys.
#pragma pack(push, 1)
struct macro_head {
    quint8 macro_ver = 1;
    qint16 type = 0;
    qint16 loop_count = 1;
    char name[macro_record_t::longest_name + 1] = {};
    quint16 key_info_count = 0;
};
#pragma pack(pop)
constexpr int key_room = macro_record_t::most_keys * sizeof(macro_key_info_t);
static_assert(sizeof(macro_head) + key_room == 16471);
} // namespace

QString macro_record_t::name() const
{
    return read_text(m_name.constData(), m_name.size());
}

void macro_record_t::set_name(const QString &name)
{
    m_name = cut_text(name, longest_name);
}

bool macro_record_t::plays_like(const macro_record_t &other) const
{
    return macro_ver == other.macro_ver && type == other.type && loop_count == other.loop_count
        && keys == other.keys;
}

void put(QDataStream &out, const macro_record_t &macro)
{
    static const char unused_keys[key_room] = {};
    macro_head head{.macro_ver = macro.macro_ver, .type = macro.type, .loop_count = macro.loop_count};
    head.key_info_count = quint16(qMin(macro.keys.size(), macro_record_t::most_keys));
    memcpy(head.name, macro.m_name.constData(), size_t(macro.m_name.size()));
    const int used = head.key_info_count * int(sizeof(macro_key_info_t));

    out << quint32(sizeof head + key_room);
    out.writeRawData(reinterpret_cast<const char *>(&head), sizeof head);
    out.writeRawData(reinterpret_cast<const char *>(macro.keys.constData()), used);
    out.writeRawData(unused_keys, key_room - used);
}

void get(record_reader &in, macro_record_t &macro)
{
    int left = int(get_record_length(in));
    const auto read = [&](void *bytes, size_t size) {
        left -= in.readRawData(static_cast<char *>(bytes), qMin(left, int(size)));
    };
    macro_head head;
    read(&head, sizeof head);
    macro.macro_ver = head.macro_ver;
    macro.type = head.type;
    macro.loop_count = head.loop_count;
    int name_length = sizeof head.name;
    while (name_length > 0 && !head.name[name_length - 1])
        --name_length;
    macro.m_name = QByteArray(head.name, name_length);
    const int most_keys = qMin(macro_record_t::most_keys, left / int(sizeof(macro_key_info_t)));
    macro.keys.resize(qMin(int(head.key_info_count), most_keys));
    read(macro.keys.data(), macro.keys.size() * sizeof(macro_key_info_t));
    in.skipRawData(left);
}

void put(QDataStream &out, const macro_group_t &group)
{
    put(out, group.name);
    put(out, group.macros);
}

void get(record_reader &in, macro_group_t &group)
{
    get(in, group.name);
    get(in, group.macros);
}
