#include "persistence/macro_sync.h"

#include "foundation/log.h"
#include "persistence/record.h"

#include <algorithm>

namespace
{
void log(const QString &text)
{
    write_log(text, false);
}

// A device keeps only the beginning of a long name.
bool same_on_device(const QString &one, const QString &other, int most_bytes)
{
    return cut_text(one, most_bytes) == cut_text(other, most_bytes);
}

QVector<macro_record_t> &find_or_add_group(QVector<macro_group_t> &groups, const QString &name)
{
    for (macro_group_t &group : groups)
        if (same_on_device(group.name, name, macro_layout::longest_group))
            return group.macros;
    const bool own = name.contains(own_macro_group);
    log(own ? "Macro group name is not exist, create [My Macros] group."
            : "Macro group name is not exist, create new macro group.");
    const int place = own ? 0 : groups.size();
    groups.insert(place, {name, {}});
    return groups[place].macros;
}

bool sync_macro(const macro_layout &layout, QVector<macro_group_t> &groups, void *record, int type)
{
    const QString name = layout.name(record);
    write_log(
        QString("Prepare synchronize macro to data base, target group name = %1,target member name = %2")
            .arg(layout.group(record), name));
    QVector<macro_record_t> &macros = find_or_add_group(groups, layout.group(record));
    macro_record_t macro = layout.as_stored(layout.decode(record, type));
    write_log(
        QString("Checking macro detail, member name = %1, key count = %2").arg(name).arg(macro.keys.size()));

    const auto is_known = [&](const macro_record_t &known) {
        return same_on_device(known.name(), name, macro_layout::longest_name)
            && layout.as_stored(known).plays_like(macro);
    };
    if (std::any_of(macros.cbegin(), macros.cend(), is_known))
        return false;

    macro.set_name(check_macro_name(macros, macro).value_or(name));
    macros.append(macro);
    if (same_on_device(macro.name(), name, macro_layout::longest_name))
        return false;
    layout.set_name(macro.name(), record);
    log(QString("New macro name = %1.").arg(macro.name()));
    return true;
}

void reset_macro_data(macro_data_t &record)
{
    log("This key macro is invalid, reset to default macro.");
    macro_record_t macro;
    macro.loop_count = record.loop_count;
    macro.set_name("My Macro");
    macro_data_layout.encode(own_macro_group, macro, &record);
}

// The log is told what differs; of the keys the first other one will do.
bool is_same_macro(const macro_record_t &known, const macro_record_t &macro)
{
    QStringList differences;
    const auto compare = [&differences](const char *what, auto old_value, auto new_value) {
        if (old_value != new_value)
            differences += QString("Old %1 : %2, new %1 : %3").arg(what).arg(old_value).arg(new_value);
    };
    compare("macro type", known.type, macro.type);
    compare("macro LoopCount", known.loop_count, macro.loop_count);
    compare("macro KeyInfoCount", known.keys.size(), macro.keys.size());
    compare("macro MacroVer", known.macro_ver, macro.macro_ver);
    const char *what = differences.isEmpty() ? "key data" : "parameter";
    for (int i = 0; differences.isEmpty() && i < macro.keys.size(); ++i) {
        const macro_key_info_t &old_key = known.keys[i], &new_key = macro.keys[i];
        compare("key Delay", old_key.delay, new_key.delay);
        compare("key KeyAction", old_key.key_action, new_key.key_action);
        compare("key KeyMap", old_key.key_map, new_key.key_map);
        compare("key TimeBase", old_key.time_base, new_key.time_base);
    }
    if (differences.isEmpty())
        return true;
    log(QString("This Macro's %1 is different, needs to rename it.").arg(what));
    for (const QString &difference : std::as_const(differences))
        log(difference);
    return false;
}

QString with_number(const QString &name, int number, int most_bytes)
{
    const QString suffix = QString("[%1]").arg(number);
    const int length = name.toUtf8().size();
    if (length + suffix.size() <= most_bytes)
        return name + suffix;
    const int kept = (length - suffix.size() - 1) | 1; // an odd number of bytes
    return QString::fromUtf8(cut_text(name, kept)) + suffix;
}

template <class Groups>
auto find_group(Groups &groups, const QString &name) -> decltype(&groups.begin()->macros)
{
    const auto has_name = [&](const macro_group_t &group) { return group.name == name; };
    const auto found = std::find_if(groups.begin(), groups.end(), has_name);
    return found == groups.end() ? nullptr : &found->macros;
}

template <class Names> int count_default_names(const QString &pattern, const Names &is_taken)
{
    int number = 0;
    while (is_taken(pattern.arg(number + 1, 3, 10, QChar('0'))))
        ++number;
    return number;
}
} // namespace

bool sync_macro_to_database(QVector<macro_group_t> &groups, macro_data_t &record)
{
    if (!is_valid_macro_data(record))
        reset_macro_data(record);
    return sync_macro(macro_data_layout, groups, &record, 0);
}

bool sync_mouse_macro_to_database(QVector<macro_group_t> &groups, mouse_macro_info_t &record, int mode)
{
    const int type = mode == 1 || mode == 129 ? MT_EXECUTE_INFINITE
        : mode == 2                           ? MT_EXECUTE_WHILE_PRESSING
                                              : MT_EXECUTE_ON_PRESS;
    return sync_macro(mouse_macro_layout, groups, &record, type);
}

bool sync_mcu_macro_to_database(QVector<macro_group_t> &groups, mouse_macro_info_t &record, int mode)
{
    return sync_macro(mcu_macro_layout, groups, &record, mode);
}

bool sync_kb_macro_to_database(QVector<macro_group_t> &groups, kaldor_macro_t &record, int mode)
{
    return sync_macro(kb_macro_layout, groups, &record, mode);
}

QString find_free_name(const QString &name, const QStringList &taken, int most_bytes)
{
    QString free_name = name;
    for (int number = 1; taken.contains(free_name); ++number)
        free_name = with_number(name, number, most_bytes);
    return free_name;
}

std::optional<QString> check_macro_name(const QVector<macro_record_t> &macros, const macro_record_t &macro)
{
    QStringList names;
    for (const macro_record_t &known : macros)
        names.append(known.name());

    const QString name = macro.name();
    const int known = names.indexOf(name);
    if (known < 0) {
        log(QString("There are no macro have same name, need to create a new one [%1].").arg(name));
        return name;
    }
    log(QString("There are another macro have the same name(%1), prepare compare the detail").arg(name));
    if (is_same_macro(macros[known], macro)) {
        log("This is the same macro, no need to rename it.");
        return {};
    }
    const QString free_name = find_free_name(name, names, macro_layout::longest_name);
    log(QString("New macro name is [%1].").arg(free_name));
    return free_name;
}

QVector<macro_group_t> merge_macro_groups(
    const QVector<macro_group_t> &imported, QVector<macro_group_t> &groups)
{
    QVector<macro_group_t> added;
    for (const macro_group_t &group : imported) {
        QVector<macro_record_t> *known = find_group(groups, group.name);
        if (!known) {
            groups.append(group);
            added.append(group);
            continue;
        }
        added.append({group.name, {}});
        for (macro_record_t macro : group.macros) {
            const std::optional<QString> name = check_macro_name(*known, macro);
            if (!name)
                continue;
            macro.set_name(*name);
            known->append(macro);
            added.last().macros.append(macro);
        }
    }
    return added;
}

QVector<macro_record_t> *find_macro_group(QVector<macro_group_t> &groups, const QString &group)
{
    return find_group(groups, group);
}

const macro_record_t *find_macro_member(
    const QVector<macro_group_t> &groups, const QString &group, const QString &name)
{
    if (const QVector<macro_record_t> *macros = find_group(groups, group))
        for (const macro_record_t &macro : *macros)
            if (macro.name() == name)
                return &macro;
    return nullptr;
}

bool macro_member_exists(const QVector<macro_group_t> &groups, const QString &group, const QString &name)
{
    return find_macro_member(groups, group, name);
}

int count_macros(const QVector<macro_group_t> &groups)
{
    int count = 0;
    for (const macro_group_t &group : groups)
        count += group.macros.size();
    return count;
}

int last_default_member_number(const QVector<macro_group_t> &groups, const QString &group)
{
    return count_default_names(
        "My Macro %1", [&](const QString &name) { return macro_member_exists(groups, group, name); });
}
