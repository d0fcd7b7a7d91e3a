#include "utility/key_assignment/function_entry.h"

#include "contracts/common_data.h"
#include "contracts/partner_devices.h"
#include "contracts/profile_records.h"
#include "foundation/bytes.h"
#include "foundation/device_kind.h"
#include "foundation/product_registry.h"
#include "foundation/ui_text.h"
#include "kit/host.h"
#include "persistence/macro_limits.h"
#include "persistence/record.h"
#include "utility/key_assignment/macro_import.h"

#include <QDropEvent>

namespace
{
constexpr int dpi_level_count = 5;

function_entry plain_entry(quint16 code)
{
    return {code, function_text(code)};
}

QVector<function_entry> macro_entries(const QString &group_name, int product_type)
{
    QVector<function_entry> entries;
    const QVector<macro_group_t> *groups = get_common_macro_data();
    for (int group = 0; groups && group < groups->size(); ++group) {
        const auto &[name, macros] = groups->at(group);
        for (int index = 0; name == group_name && index < macros.size(); ++index)
            if (product_plays_type(macros[index].type, product_type))
                entries.append({.code = function_code::macro,
                    .text = macros[index].name(),
                    .macro_group = group,
                    .macro_index = index,
                    .is_too_long = !macro_fits_product(macros[index], product_type)});
    }
    return entries;
}

QVector<function_group_entries> macro_groups(int product_type)
{
    using namespace function_group;
    QVector<function_group_entries> groups = {{none, {}, {plain_entry(function_code::record_macro)}},
        {my_macros, group_title(my_macros), macro_entries(own_macro_group, product_type)}};
    const QStringList shown = read_imported_groups();
    if (const QVector<macro_group_t> *all = get_common_macro_data())
        for (const macro_group_t &group : *all)
            if (shown.contains(group.name) && group.name != own_macro_group)
                groups.append({imported_macros, group.name, macro_entries(group.name, product_type)});
    return groups;
}

QVector<function_entry> timer_entries()
{
    QVector<function_entry> entries;
    common_data_mgr_i *common = get_common_data_mgr();
    for (int index = 0; common && index < common->timer_count(); ++index)
        if (const timer_data_t *timer = common->timer_at(index))
            entries.append({.code = function_code::timer,
                .text = read_text(timer->name, sizeof timer->name),
                .timer_id = int(timer->id)});
    return entries;
}

// Of the functions that concern other devices, those that the product has; all when it does not say.
QVector<function_entry> partner_entries(const QVector<quint16> &offered)
{
    using namespace function_code;
    QVector<const parl_device_info_t *> mice;
    parl_fx_kernel_i *partners = get_parl_fx_kernel();
    for (int index = 0; partners && index < partners->device_count(); ++index) {
        const quint16 id = partners->device_pid(index);
        if (partners->find_device(id) && global_func_c::get_device_type(id) != device_kind::keyboard)
            mice.append(partners->find_device(id));
    }

    QVector<function_entry> entries = {
        plain_entry(flip_shift), plain_entry(flip_shift_others), plain_entry(flip_shift_all)};
    const auto add = [&entries](int code, const parl_device_info_t *mouse) {
        alignas(qint32) const parl_device_info_t copy = *mouse;
        entries.append({.code = quint16(code),
            .text = partner_text(quint16(code), get_text(copy.name), copy.dpi_levels),
            .partner = copy.product_id});
    };
    for (const quint16 code : {partner_flip_shift, partner_flip_shift_lock})
        for (const parl_device_info_t *mouse : mice)
            add(code, mouse);
    for (const parl_device_info_t *mouse : mice)
        for (int level = 0; level < dpi_level_count; ++level)
            add(partner_lock_aim + level, mouse);
    if (!offered.isEmpty())
        entries.erase(std::remove_if(entries.begin(), entries.end(),
                          [&](const function_entry &entry) { return !offered.contains(entry.code); }),
            entries.end());
    return entries;
}
} // namespace

// Its title may be translated.
QString function_entry::macro_set() const
{
    return group == function_group::my_macros ? own_macro_group : group_title;
}

QVector<function_group_entries> list_functions(
    const function_catalogue &catalogue, int product_type, bool offers_macros)
{
    QVector<function_group_entries> groups;
    if (offers_macros)
        groups = macro_groups(product_type);
    const int first = groups.size();
    for (const quint8 id : catalogue.groups)
        groups.append({id, group_title(id)});

    const int timers = catalogue.groups.indexOf(function_group::timers);
    QMap<quint8, QVector<quint16>> codes = catalogue.codes;
    const QVector<quint16> for_partners = codes.take(function_group::partners);
    for (int place = first; place < groups.size(); ++place)
        for (const quint16 code : codes.value(groups[place].id))
            groups[code == function_code::timer && timers >= 0 ? first + timers : place].entries.append(
                plain_entry(code));

    for (function_group_entries &group : groups) {
        if (group.id == function_group::timers)
            group.entries += timer_entries();
        if (group.id == function_group::partners)
            group.entries += partner_entries(for_partners);
        for (function_entry &entry : group.entries) {
            entry.group = group.id;
            entry.group_title = group.title;
        }
    }
    return groups;
}

QString partner_text(quint16 code, const QString &partner_name, const qint32 (&dpi_levels)[5])
{
    constexpr int text_lock_aim = 155;
    if (const int level = code - function_code::partner_lock_aim; level >= 0 && level < dpi_level_count)
        return get_ui_text(text_lock_aim) + ' ' + partner_name + " DPI " + QString::number(dpi_levels[level]);
    return (function_text(code).trimmed() + ' ' + partner_name).trimmed();
}

function_drag::function_drag(const function_entry &dragged, bool has_byte_code)
    : m_entry(dragged)
{
    QByteArray payload;
    QDataStream out(&payload, QIODevice::WriteOnly);
    out.setVersion(QDataStream::Qt_5_4);
    if (has_byte_code)
        out << to_keyboard_byte(dragged.code);
    else
        out << dragged.code;
    if (dragged.code == function_code::macro)
        out << dragged.macro_group << dragged.macro_index;
    else
        out << dragged.text;
    if (dragged.code == function_code::timer)
        out << dragged.timer_id.has_value();
    if (dragged.timer_id)
        out << *dragged.timer_id;
    if (const quint32 partner = dragged.partner; dragged.group == function_group::partners)
        out << raw_bytes(partner);
    setData("assign_func", payload);
}

const function_entry *function_drag::entry_of(const QDropEvent *event)
{
    const auto *drag = dynamic_cast<const function_drag *>(event->mimeData());
    return drag ? &drag->m_entry : nullptr;
}
