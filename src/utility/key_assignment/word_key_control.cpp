#include "keys/own_lock_aim.h"
#include "kit/host.h"
#include "platform/keys.h"
#include "utility/key_assignment/key_control.h"

namespace
{
class word_keys final : public assignment_model
{
public:
    word_keys(product_kernel_i &product, key_data_provider_ex_i &keys, key_state_provider_ex_i *states)
        : assignment_model(product)
        , m_keys(keys)
        , m_states(states)
    {
    }

    bool offers_macros() override { return product.has_macros(); }
    key_sections_t sections() override { return m_keys.key_sections(); }

    key_facts facts(quint16 key) override
    {
        return {.is_remappable = m_keys.is_remappable(key),
            .is_caps_lock = m_keys.is_caps_lock_key(key),
            .is_fn = m_keys.is_fn_key(key),
            .takes_second = m_keys.remappable_has_second(key),
            .is_flip_shift = m_keys.has_second_function(key),
            .has_alt_second = m_keys.has_alt_second_function(key),
            .is_thumb = m_keys.is_thumb_key(key),
            .thumb = m_keys.thumb_index(key),
            .can_delete = !m_states || m_states->primary_delete_state(key),
            .lacks_primary = !record({key_layer::primary, key}, present),
            .lacks_second = !record({key_layer::second, key}, present)};
    }

    QVector<function_place> used_places() override
    {
        QVector<function_place> places;
        for (const key_function_use_t &use : m_keys.used_functions())
            places.append({use.layer, use.key});
        return places;
    }

    bool can_drop(function_place place, const function_entry &entry) override
    {
        return m_keys.can_drop(place.layer, entry.code, place.key);
    }

    // One function of the partners stands for all of them.
    void offer_for(quint16 key, function_list &list) override
    {
        QByteArray refused_groups;
        QVector<qint16> codes;
        m_keys.allowed_functions(key, &refused_groups, &codes);
        const bool takes_partners = std::ranges::any_of(codes, [](quint16 code) {
            return function_code::type_of(code) == function_code::type_of(function_code::flip_shift);
        });
        const auto is_refused = [&](const function_entry &entry) {
            const quint16 code =
                entry.code == function_code::record_macro ? quint16(function_code::macro) : entry.code;
            return !(entry.group == function_group::partners ? takes_partners : codes.contains(qint16(code)));
        };
        if (key != no_key)
            list.set_available(is_refused, false);
    }

    QString remap_name(quint16 key) override { return get_usage_key_name(remap(key)); }
    quint8 remap(quint16 key) override { return m_keys.key_remap(key); }
    quint8 default_remap(quint16 key) override { return m_keys.default_key_remap(key); }
    void set_remap(quint16 key, quint8 usage) override { m_keys.set_key_remap(key, usage); }

    key_function function(function_place place) override
    {
        const auto [layer, key] = place;
        key_function function{word(place, present)};
        const function_kind kind = kind_of(function.word.code);
        if (kind == function_kind::path)
            function.path = m_keys.function_path(profile(), layer, key);
        if (kind == function_kind::macro) {
            function.macro_group = m_keys.macro_group_name(layer, key);
            function.macro_name = m_keys.macro_name(layer, key);
        }
        if (const auto *timer =
                kind == function_kind::timer ? m_keys.timer_record(profile(), layer, key) : nullptr)
            function.timer_id = int(timer->timer_id);
        if (auto *info =
                kind == function_kind::partner ? m_keys.dpi_record(profile(), layer, key) : nullptr) {
            const bool has_changed = follow_partner(*info);
            function.partner = *info;
            if (has_changed)
                m_keys.dpi_records_changed();
        }
        return function;
    }

    function_word default_function(function_place place) override { return word(place, factory); }

    void set_function(function_place place, function_word word) override
    {
        const function_kind kind = kind_of(word.code);
        if (kind == function_kind::hotkey || kind == function_kind::path || word.code == own_lock_aim::code)
            set_word(place, word.pack());
        else if (kind != function_kind::plain || word.code == function_code::none
            || is_flip_shift_key(word.code))
            m_keys.set_function_code(profile(), place.layer, place.key, word.code, 0);
        else
            m_keys.set_function_from_record(
                profile(), place.layer, place.key, quint8(word.code >> 8), quint8(word.code), nullptr);
    }

    void restore(function_place place) override
    {
        if (place.layer == key_layer::second
            && is_flip_shift_key(word({key_layer::primary, place.key}, factory).code))
            return;
        if (const quint32 *original = record(place, factory))
            tell_word(place, *original);
    }

    void set_macro(function_place place, quint8 group, quint8 index) override
    {
        m_keys.set_macro(profile(), place.layer, place.key, group, index);
    }
    void clear_macro(function_place place) override { m_keys.clear_macro(profile(), place.layer, place.key); }
    void set_path(function_place place, const QString &path) override
    {
        m_keys.set_function_path(profile(), place.layer, place.key, path);
    }
    void set_timer(function_place place, int id) override
    {
        const button_timer_t timer{id, {quint8(place.key), quint8(place.key >> 8)}};
        m_keys.set_timer_record(profile(), place.layer, place.key, &timer);
    }
    void set_partner(function_place place, const parl_key_info_t &info) override
    {
        m_keys.set_dpi_record(profile(), place.layer, place.key, &info);
    }

private:
    enum version : quint8 { present, factory };

    quint8 profile() { return quint8(product.current_profile()); }

    quint32 *record(function_place place, version which)
    {
        if (place.layer == key_layer::primary && m_keys.is_caps_lock_key(place.key))
            return m_keys.caps_lock_record(which);
        if (place.layer == key_layer::primary && m_keys.is_fn_key(place.key))
            return m_keys.fn_key_record(which);
        return m_keys.function_record(profile(), place.layer, place.key, which);
    }

    function_word word(function_place place, version which)
    {
        const quint32 *found = record(place, which);
        return function_word::unpack(found ? *found : 0);
    }

    // Some products expect the word in place, others keep another form and have to hear of it.
    void set_word(function_place place, quint32 word)
    {
        if (quint32 *held = record(place, present))
            tell_word(place, *held = word);
    }

    void tell_word(function_place place, quint32 word)
    {
        m_keys.set_function_from_record(
            profile(), place.layer, place.key, quint8(word >> 24), quint8(word >> 16), &word);
    }

    key_data_provider_ex_i &m_keys;
    key_state_provider_ex_i *const m_states;
};

class CKey_Assignment_Ctrl_Funcs_ex final : public control_with<key_assignment_ctrl_funcs_ex_i, key_control>
{
public:
    void set_host(key_assignment_host_i *host) override { m_host = host; }

    void refresh() override
    {
        if (m_page)
            m_page->refresh();
    }

    void reload() override
    {
        if (m_page)
            m_page->reload_functions();
    }

    void set_layout_strings(quint8 region, const QVector<QString> &strings, int view_mode) override
    {
        constexpr int single_strings = 5;
        if (strings.size() <= single_strings)
            return;
        const int layers = (strings.size() - single_strings) / 2;
        set_files({.region = region,
                      .layout = strings[0],
                      .key_settings = strings[layers + 4],
                      .base = strings[1],
                      .lit = strings[2],
                      .key_images = strings.mid(3, layers).toList(),
                      .legends = strings[layers + 3],
                      .color_layers = strings.mid(layers + 5, layers).toList()},
            view_mode);
    }

    void set_view_pair(int width, int height) override { set_design_size({width, height}); }

    void add_layout_variant(int key, int min_width, int min_height, const QString &base, const QString &lit,
        const QString &key_image, const QString &color_layer) override
    {
        add_layout_variant_lists(key, min_width, min_height, base, lit, {key_image}, {color_layer}, 1);
    }

    void add_layout_variant_lists(int key, int min_width, int min_height, const QString &base,
        const QString &lit, const QVector<QString> &key_images, const QVector<QString> &color_layers,
        int count) override
    {
        m_picture.variants[key] = {{min_width, min_height}, base, lit, key_images.mid(0, count).toList(),
            color_layers.mid(0, count).toList()};
    }

    void set_function_catalogue(const QMap<quint8, QVector<qint16>> &functions) override
    {
        m_catalogue.codes.clear();
        for (auto group = functions.begin(); group != functions.end(); ++group)
            m_catalogue.codes[group.key()] = QVector<quint16>(group->begin(), group->end());
    }

    void set_group_order(const QByteArray &groups) override { m_catalogue.groups = groups; }

private:
    std::unique_ptr<assignment_model> make_model(product_kernel_i &product, interface_i *providers) override
    {
        auto *keys = query<key_data_provider_ex_i>(providers);
        return keys ? std::make_unique<word_keys>(product, *keys, query<key_state_provider_ex_i>(providers))
                    : nullptr;
    }
};
} // namespace

interface_i *make_word_key_control()
{
    return static_cast<ctrl_funcs_i *>(new CKey_Assignment_Ctrl_Funcs_ex);
}
