#include "modules/product_pages/key_provider.h"

#include "keys/keyboard_layout.h"
#include "kit/host.h"

#include <QtEndian>

key_provider::key_provider(product_state &state, key_access &keys, std::function<void(refusal)> on_refused)
    : m_state(state)
    , m_keys(keys)
    , m_on_refused(std::move(on_refused))
{
}

// --- the keys ---

const key_row &key_provider::row(quint16 key) const
{
    static const key_row none;
    const key_row *found = m_keys.table().find(key);
    return found ? *found : none;
}

key_sections_t key_provider::key_sections()
{
    key_sections_t sections;
    for (const layout_key &key : m_keys.layout().keys)
        if (!key.is_fixed)
            sections[key.section].append(quint16(key.id));
    return sections;
}

bool key_provider::is_caps_lock_key(quint16 key)
{
    return key == key_id::caps_lock && row(key).primary;
}

bool key_provider::is_fn_key(quint16 key)
{
    return key == key_id::fn && row(key).primary;
}

int key_provider::thumb_index(quint16 key)
{
    return std::max(row(key).id - key_id::first_thumb_key, -1);
}

quint8 key_provider::default_key_remap(quint16 key)
{
    return keyboard_key(key).usage;
}

// --- functions ---

// The second layer of the Flip-Shift key itself could never be reached.
bool key_provider::can_drop(quint8 layer, quint16 code, quint16 key)
{
    const std::optional<key_entry> &primary = row(key).primary;
    if (layer == key_layer::second && primary && is_flip_shift_key(m_keys.function(profile(), *primary).code))
        return false;
    return m_keys.table().takes(key, layer, code);
}

void key_provider::allowed_functions(quint16 key, QByteArray *, QVector<qint16> *codes)
{
    for (const quint16 code : m_keys.table().functions + QVector<quint16>{function_code::macro})
        if (can_drop(key_layer::remap, code, key) || can_drop(key_layer::primary, code, key)
            || can_drop(key_layer::second, code, key))
            codes->append(qint16(code));
}

QVector<key_function_use_t> key_provider::used_functions()
{
    QVector<key_function_use_t> uses;
    for (const key_row &key : m_keys.table().keys)
        for (const quint8 layer : {key_layer::primary, key_layer::second})
            if (const key_entry *entry = key.entry(layer))
                if (const quint16 code = m_keys.function(profile(), *entry).code)
                    uses.append({code, quint16(key.id), layer});
    return uses;
}

void key_provider::keys_with_function(quint8 type, quint8 value, QVector<key_ref_t> *keys)
{
    for (const key_function_use_t &use : used_functions())
        if (use.code == (type << 8 | value))
            keys->append({use.layer, use.key});
}

quint32 *key_provider::function_record(quint8, quint8 layer, quint16 key, quint8 which)
{
    const key_entry *entry = row(key).entry(layer);
    if (!entry)
        return nullptr;
    m_word = (which ? entry->factory : m_keys.function(profile(), *entry)).pack();
    return &m_word;
}

quint32 *key_provider::caps_lock_record(quint8 which)
{
    return function_record(0, key_layer::primary, key_id::caps_lock, which);
}

quint32 *key_provider::fn_key_record(quint8 which)
{
    return function_record(0, key_layer::primary, key_id::fn, which);
}

void key_provider::set_function_from_record(
    quint8, quint8 layer, quint16 key, quint8 type, quint8 value, const void *record)
{
    const quint32 word = record ? qFromUnaligned<quint32>(record) : quint32(type) << 24 | value << 16;
    set_function(layer, key, function_word::unpack(word));
}

void key_provider::set_function_code(quint8, quint8 layer, quint16 key, quint16 code, int)
{
    set_function(layer, key, {code});
}

void key_provider::set_function(quint8 layer, quint16 key, function_word function)
{
    const key_entry *entry = row(key).entry(layer);
    if (entry && (function == m_keys.function(profile(), *entry) || may_replace(*entry)))
        m_keys.set_function(profile(), *entry, function);
}

bool key_provider::may_replace(const key_entry &entry)
{
    if (!m_keys.is_last_click(profile(), entry))
        return true;
    m_on_refused(refusal::last_click);
    return false;
}

// --- macros ---

QString key_provider::macro_group_name(quint8 layer, quint16 key)
{
    const key_entry *entry = row(key).entry(layer);
    return entry ? m_keys.macro_group(profile(), *entry) : QString();
}

QString key_provider::macro_name(quint8 layer, quint16 key)
{
    const key_entry *entry = row(key).entry(layer);
    return entry ? m_keys.macro_name(profile(), *entry) : QString();
}

void key_provider::set_macro(quint8, quint8 layer, quint16 key, quint8 group, quint8 index)
{
    const key_entry *entry = row(key).entry(layer);
    const QVector<macro_group_t> *groups = get_common_macro_data();
    if (entry && groups && index < groups->value(group).macros.size() && may_replace(*entry)
        && !m_keys.set_macro(profile(), *entry, groups->at(group).name, groups->at(group).macros[index]))
        m_on_refused(refusal::no_room);
}

// --- paths, timers, partners ---

template <class Value> Value *key_provider::find_in(map_of<Value> map, quint8 layer, quint16 key)
{
    const key_entry *entry = row(key).entry(layer);
    return entry && (m_keys.*map)(profile(), *entry).contains(entry->slot)
        ? &(m_keys.*map)(profile(), *entry)[entry->slot]
        : nullptr;
}

template <class Value>
void key_provider::put_in(map_of<Value> map, quint8 layer, quint16 key, const Value &value)
{
    if (const key_entry *entry = row(key).entry(layer); entry && may_replace(*entry))
        (m_keys.*map)(profile(), *entry)[entry->slot] = value;
}

QString key_provider::function_path(quint8, quint8 layer, quint16 key)
{
    const QString *path = find_in(&key_access::launches, layer, key);
    return path ? *path : QString();
}

void key_provider::set_function_path(quint8, quint8 layer, quint16 key, const QString &path)
{
    put_in(&key_access::launches, layer, key, path);
}

const button_timer_t *key_provider::timer_record(quint8, quint8 layer, quint16 key)
{
    return find_in(&key_access::timers, layer, key);
}

void key_provider::set_timer_record(quint8, quint8 layer, quint16 key, const button_timer_t *timer)
{
    put_in(&key_access::timers, layer, key, *timer);
}

parl_key_info_t *key_provider::dpi_record(quint8, quint8 layer, quint16 key)
{
    return find_in(&key_access::partners, layer, key);
}

void key_provider::set_dpi_record(quint8, quint8 layer, quint16 key, const parl_key_info_t *info)
{
    put_in(&key_access::partners, layer, key, *info);
}
