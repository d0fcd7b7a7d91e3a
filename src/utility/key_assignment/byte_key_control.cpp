#include "keys/keyboard_layout.h"
#include "kit/host.h"
#include "persistence/macro_layouts.h"
#include "utility/key_assignment/key_control.h"
#include "utility/key_assignment/key_rules.h"

#include <QDragEnterEvent>

namespace
{
class byte_keys final : public assignment_model
{
public:
    byte_keys(product_kernel_i &product, key_data_provider_i &keys, const int &most_modifiers)
        : assignment_model(product)
        , m_keys(keys)
        , m_most_modifiers(most_modifiers)
    {
    }

    bool offers_macros() override { return true; }
    int most_modifiers() override { return m_most_modifiers; }
    key_sections_t sections() override { return m_keys.key_lists(); }

    key_facts facts(quint16 key) override
    {
        return {.is_remappable = m_keys.is_remap_key(key),
            .is_caps_lock = m_keys.is_caps_lock_key(key),
            .is_fn = m_keys.is_fn_key(key),
            .takes_second = m_keys.has_second_function(key),
            .is_flip_shift = m_keys.layer_flag(key),
            .is_thumb = m_keys.is_thumb_key(key),
            .thumb = m_keys.thumb_index(key)};
    }

    QVector<function_place> used_places() override
    {
        QVector<function_place> places;
        for (const QVector<quint16> &keys : sections())
            for (const quint16 key : keys)
                for (const quint8 layer : {key_layer::primary, key_layer::second})
                    if (word({layer, key}, false).code != function_code::none)
                        places.append({layer, key});
        return places;
    }

    bool can_drop(function_place place, const function_entry &entry) override
    {
        if (needs_knob(entry.code) && !is_knob(product.get_product_type(), place.key))
            return false;
        const function_drag dragged(entry, true);
        QDragEnterEvent event({}, Qt::MoveAction, &dragged, Qt::LeftButton, {});
        m_keys.drag_enter(place.layer, to_keyboard_byte(entry.code), place.key, &event);
        return event.isAccepted();
    }

    void report_used() override { m_keys.report_assignments(); }
    void offer_for(quint16 key, function_list &) override { m_keys.select_key(key); }

    QString remap_name(quint16 key) override { return m_keys.remap_name(key); }
    quint8 remap(quint16 key) override { return m_keys.remap_target(key); }
    quint8 default_remap(quint16 key) override { return m_keys.default_usage(key); }
    void set_remap(quint16 key, quint8 usage) override { m_keys.set_remap(key, usage); }

    key_function function(function_place place) override
    {
        key_function function{word(place, false)};
        const function_kind kind = kind_of(function.word.code);
        if (kind == function_kind::path)
            function.path = m_keys.function_path(profile(), slot(place));
        if (kind == function_kind::macro) {
            const void *macro = m_keys.macro_record(place.layer, place.key);
            function.macro_group = macro ? macro_data_layout.group(macro) : QString();
            function.macro_name = m_keys.macro_name(place.layer, place.key);
        }
        if (const qint32 *id = kind == function_kind::timer ? m_keys.timer_ref(slot(place)) : nullptr)
            function.timer_id = qFromUnaligned<qint32>(id);
        if (auto *info =
                kind == function_kind::partner ? m_keys.parl_key_info(partner_slot(place)) : nullptr) {
            const bool has_changed = follow_partner(*info);
            function.partner = *info;
            if (has_changed)
                m_keys.parl_key_infos_changed();
        }
        return function;
    }

    function_word default_function(function_place place) override { return word(place, true); }

    void set_function(function_place place, function_word word) override
    {
        const quint8 code = to_keyboard_byte(word.code);
        if (word.code == function_code::hotkey)
            if (hotkey_data_t *record = m_keys.get_key_function(place.layer, place.key, false))
                *record = {code, word.modifiers, word.usage};
        m_keys.set_key_function(place.layer, place.key, code);
    }

    void restore(function_place place) override
    {
        if (place.layer != key_layer::second
            || !is_flip_shift_key(word({key_layer::primary, place.key}, false).code))
            set_function(place, default_function(place));
    }

    void set_macro(function_place place, quint8 group, quint8 index) override
    {
        m_keys.set_macro(place.layer, place.key, group, index);
    }
    void clear_macro(function_place place) override { m_keys.clear_macro(place.layer, place.key); }
    void set_path(function_place place, const QString &path) override
    {
        m_keys.set_function_path(profile(), slot(place), path);
    }
    void set_timer(function_place place, int id) override
    {
        m_keys.set_timer_ref(profile(), slot(place), &id);
    }
    void set_partner(function_place place, const parl_key_info_t &info) override
    {
        m_keys.set_parl_key_info(profile(), partner_slot(place), &info);
    }

private:
    quint8 profile() { return quint8(product.current_profile()); }
    quint8 slot(function_place place) { return m_keys.function_slot(place.layer, place.key); }
    quint8 partner_slot(function_place place)
    {
        return m_keys.is_caps_lock_key(place.key) ? caps_lock_slot : slot(place);
    }

    function_word word(function_place place, bool defaults)
    {
        const int fixed_at = m_keys.is_caps_lock_key(place.key) ? 3 : m_keys.is_fn_key(place.key) ? 4 : 0;
        if (fixed_at) {
            const quint8 *record =
                place.layer == key_layer::primary ? m_keys.caps_fn_functions(defaults) : nullptr;
            return {from_keyboard_byte(record ? record[fixed_at] : 0)};
        }
        const hotkey_data_t *record = m_keys.get_key_function(place.layer, place.key, defaults);
        const quint16 code = from_keyboard_byte(record ? record->code : 0);
        return code == function_code::hotkey ? function_word{code, record->modifiers, record->usage}
                                             : function_word{code};
    }

    key_data_provider_i &m_keys;
    const int &m_most_modifiers;
};

class CKey_Assignment_Ctrl_Funcs final : public control_with<key_assignment_ctrl_funcs_i, key_control>
{
public:
    void set_host(key_assignment_host_i *host) override { m_host = host; }
    void set_hotkey_option(int most_modifiers) override { m_most_modifiers = most_modifiers; }
    QString group_title(quint8 group) override { return ::group_title(group); }
    QString function_name(quint8 code) override { return function_text(from_keyboard_byte(code)); }

    void refresh_page() override
    {
        if (m_page)
            m_page->refresh();
    }
    void refresh_function_marks() override { refresh_page(); }
    void reload_functions() override
    {
        if (m_page)
            m_page->reload_functions();
    }

    void set_keyboard_layout(quint8 region, const QVector<QString> &files, int view_mode) override
    {
        if (files.size() >= 6)
            set_files({region, files[0], files[5], files[1], files[2], {files[3]}, files[4],
                          files.mid(6, 1).toList()},
                view_mode);
    }
    void set_layout_size(int width, int height) override { set_design_size({width, height}); }
    void add_layout_variant(int key, int min_width, int min_height, const QString &base, const QString &lit,
        const QString &key_image, const QString &color_layer) override
    {
        m_picture.variants[key] = {{min_width, min_height}, base, lit, {key_image}, {color_layer}};
    }

    void set_groups(const QByteArray &groups) override { m_catalogue.groups = groups; }
    QMap<quint8, QByteArray> group_functions() override { return m_functions; }
    void set_group_functions(const QMap<quint8, QByteArray> &functions) override
    {
        m_functions = functions;
        m_catalogue.codes.clear();
        for (auto group = functions.begin(); group != functions.end(); ++group)
            for (const quint8 code : *group)
                m_catalogue.codes[group.key()].append(from_keyboard_byte(code));
    }

    void mark_function(const QString &group_title, const QString &name) override
    {
        mark(named(group_title, name));
    }
    void mark_function_code(quint8 code) override { mark(with_code(code)); }
    void mark_timer_function(const QString &group_title, int id) override
    {
        mark([&](const function_entry &entry) {
            return entry.group_title == group_title && entry.timer_id == id;
        });
    }

    void set_function_code_unavailable(quint8 code, bool is_so) override
    {
        refuse_one(with_code(code), is_so);
    }
    void set_function_unavailable(const QString &group_title, const QString &name, bool is_so) override
    {
        refuse_one(named(group_title, name), is_so);
    }
    void set_macro_functions_unavailable() override
    {
        refuse_one(with_code(to_keyboard_byte(function_code::macro)), true);
    }
    void set_all_functions_unavailable(bool is_so) override { refuse(function_list::every, is_so); }
    void set_parl_functions_unavailable(bool is_so) override
    {
        refuse(in_group(function_group::partners), is_so);
    }
    void set_timer_functions_unavailable(bool is_so) override
    {
        refuse(in_group(function_group::timers), is_so);
    }

private:
    std::unique_ptr<assignment_model> make_model(product_kernel_i &product, interface_i *providers) override
    {
        auto *keys = query<key_data_provider_i>(providers);
        return keys ? std::make_unique<byte_keys>(product, *keys, m_most_modifiers) : nullptr;
    }

    static entry_test named(const QString &title, const QString &name)
    {
        return [=](const function_entry &entry) { return entry.group_title == title && entry.text == name; };
    }
    // A code does not tell which timer or partner is meant.
    static entry_test with_code(quint8 code)
    {
        return [=](const function_entry &entry) {
            return entry.code == from_keyboard_byte(code) && !entry.timer_id && !entry.partner;
        };
    }
    static entry_test in_group(quint8 group)
    {
        return [=](const function_entry &entry) { return entry.group == group; };
    }

    void mark(const entry_test &which)
    {
        if (m_page)
            m_page->functions().set_used(which, true);
    }
    void refuse(const entry_test &which, bool is_refused)
    {
        if (m_page)
            m_page->functions().set_available(which, !is_refused);
    }
    // A key that refuses some function records no macro either.
    void refuse_one(const entry_test &which, bool is_refused)
    {
        refuse(which, is_refused);
        refuse(in_group(function_group::none), is_refused);
    }

    QMap<quint8, QByteArray> m_functions;
    int m_most_modifiers = 4;
};
} // namespace

interface_i *make_byte_key_control()
{
    return static_cast<ctrl_funcs_i *>(new CKey_Assignment_Ctrl_Funcs);
}
