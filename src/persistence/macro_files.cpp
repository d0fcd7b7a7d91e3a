#include "persistence/macro_files.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"
#include "persistence/macro_json.h"
#include "persistence/macro_merge.h"
#include "persistence/record.h"
#include "persistence/settings.h"

#include <QDir>
#include <QLockFile>

namespace
{
const QByteArray magic = "VEXLOR01";

#pragma pack(push, 1)
struct old_macro_record_t {
    quint8 loop_count = 1;
    char name[32] = {};
    quint16 type_and_count = 0; // type in the upper four bits
    struct {
        quint8 key_map;
        quint8 key_action;
        quint16 delay;
    } keys[480] = {};
};
#pragma pack(pop)
static_assert(sizeof(old_macro_record_t) == 1955);

struct old_macro_group_t {
    QString name;
    QVector<old_macro_record_t> macros;
};

void get(record_reader &in, old_macro_group_t &group)
{
    get(in, group.name);
    get(in, group.macros);
}

macro_record_t convert(const old_macro_record_t &old)
{
    macro_record_t macro;
    macro.loop_count = qMax<quint8>(old.loop_count, 1);
    macro.type = old.type_and_count >> 12;
    macro.set_name(read_text(old.name, sizeof old.name));
    const int count = qMin(old.type_and_count & 0xFFF, int(std::size(old.keys)));
    for (int i = 0; i < count; ++i)
        macro.keys.append({old.keys[i].key_map, old.keys[i].key_action, 0, old.keys[i].delay});
    return macro;
}

enum class found { nothing, damaged, old_format, whole };

// Reads macro by macro, so that a damaged list yields no invented ones.
found read_groups(const QByteArray &bytes, QVector<macro_group_t> &groups)
{
    record_reader in(bytes);
    in.skipRawData(magic.size());
    if (in.atEnd())
        return found::whole;
    quint32 group_count = 0;
    in >> group_count;
    for (; group_count > 0 && in.good(); --group_count) {
        macro_group_t group;
        quint32 macro_count = 0;
        in >> group.name >> macro_count;
        for (; macro_count > 0 && in.has_room(1, sizeof(macro_record_t), 4); --macro_count) {
            macro_record_t macro;
            get(in, macro);
            if (in.good())
                group.macros.append(macro);
        }
        if (in.good() || !group.macros.isEmpty())
            groups.append(group);
    }
    return in.good() && in.atEnd() ? found::whole : found::damaged;
}

found read_old_groups(const QByteArray &bytes, QVector<macro_group_t> &groups)
{
    QVector<old_macro_group_t> old_groups;
    if (!read_all(bytes, old_groups) || old_groups.isEmpty())
        return found::nothing;
    write_log("Start convert old macro to new macro");
    for (const old_macro_group_t &old : std::as_const(old_groups)) {
        macro_group_t group{old.name, {}};
        for (const old_macro_record_t &macro : old.macros)
            group.macros.append(convert(macro));
        groups.append(group);
    }
    write_log("Finish convert old macro to new macro");
    return found::old_format;
}

found read_file(const QString &path, QVector<macro_group_t> &groups)
{
    QByteArray bytes;
    if (!load_file(path, bytes))
        return found::nothing;
    QVector<macro_group_t> read;
    const found result = bytes.startsWith(magic) ? read_groups(bytes, read) : read_old_groups(bytes, read);
    if (result == found::nothing)
        write_log("no macro list: " + path);
    else
        groups = read;
    if (result == found::damaged)
        write_log("damaged macro list: " + path);
    return result;
}

bool is_out_of_reach(const QString &path)
{
    QFile file(path);
    return file.exists() && !file.open(QIODevice::ReadOnly);
}
} // namespace

bool load_macro_dat(const QString &path, QVector<macro_group_t> &groups)
{
    QVector<macro_group_t> read;
    const found result = read_file(path, read);
    const bool is_whole = result == found::whole || result == found::old_format;
    if (is_whole)
        groups = read;
    return is_whole;
}

bool load_macros_to_import(const QString &path, QVector<macro_group_t> &groups)
{
    const bool is_whole = load_macro_dat(path, groups);
    const auto is_empty = [](const macro_group_t &group) { return group.macros.isEmpty(); };
    groups.erase(std::remove_if(groups.begin(), groups.end(), is_empty), groups.end());
    return is_whole && !groups.isEmpty();
}

bool save_macro_dat(const QString &path, const QVector<macro_group_t> &groups)
{
    QByteArray bytes = magic;
    QDataStream out(&bytes, QIODevice::Append);
    put(out, groups);
    if (!is_out_of_reach(path) && save_file(path, bytes)) // what could not be read is not replaced
        return true;
    write_log("save_macro_dat, can not open the file: " + path);
    return false;
}

QString user_macro_path()
{
    return global_func_c::get_macro_path() + "macro_list.dat";
}

QVector<macro_group_t> read_user_macros(const QVector<macro_group_t> &known)
{
    QVector<macro_group_t> groups;
    const found result = read_file(user_macro_path(), groups);
    if (result == found::whole || result == found::old_format)
        return groups;
    keep_aside(user_macro_path());
    return known;
}

std::optional<QVector<macro_group_t>> save_user_macros(
    const QVector<macro_group_t> &known, const QVector<macro_group_t> &changed)
{
    if (changed == known)
        return read_user_macros(known);
    constexpr int longest_saving = 10000; // ms, of another program
    const QString folder = global_func_c::get_macro_path();
    QDir().mkpath(folder);
    QLockFile lock(folder + "macro_list.lock");
    lock.tryLock(longest_saving);
    const QVector<macro_group_t> groups = merge_macros(known, changed, read_user_macros(known));
    if (is_zirco_installed())
        save_file(folder + "macro_json.json", to_macro_json(groups));
    return save_macro_dat(user_macro_path(), groups) ? std::optional(groups) : std::nullopt;
}

bool open_macro_list(const QString &path, QVector<macro_group_t> &groups)
{
    const found result = read_file(path, groups);
    if (result == found::old_format)
        save_macro_dat(path, groups);
    if (result == found::damaged || result == found::nothing)
        keep_aside(path);
    return result != found::nothing;
}
