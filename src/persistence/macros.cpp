#include "persistence/macros.h"

#include "persistence/record.h"

namespace
{
#pragma pack(push, 1)
struct macro_image {
    quint8 macro_ver = 1;
    qint16 type = 0;
    qint16 loop_count = 1;
    char name[macro_record_t::longest_name + 1] = {};
    quint16 key_info_count = 0;
    macro_key_info_t keys[macro_record_t::most_keys] = {};
};
#pragma pack(pop)
static_assert(sizeof(macro_image) == 16471);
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
    macro_image image{.macro_ver = macro.macro_ver, .type = macro.type, .loop_count = macro.loop_count};
    image.key_info_count = quint16(qMin(macro.keys.size(), macro_record_t::most_keys));
    memcpy(image.name, macro.m_name.constData(), size_t(macro.m_name.size()));
    memcpy(image.keys, macro.keys.constData(), image.key_info_count * sizeof(macro_key_info_t));
    put_record(out, &image, sizeof image);
}

void get(record_reader &in, macro_record_t &macro)
{
    macro_image image;
    get_record(in, &image, sizeof image);
    const int count = qMin(int(image.key_info_count), macro_record_t::most_keys);
    macro.macro_ver = image.macro_ver;
    macro.type = image.type;
    macro.loop_count = image.loop_count;
    macro.keys = QVector<macro_key_info_t>(image.keys, image.keys + count);
    macro.m_name = QByteArray(image.name, sizeof image.name);
    while (macro.m_name.endsWith('\0'))
        macro.m_name.chop(1);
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
