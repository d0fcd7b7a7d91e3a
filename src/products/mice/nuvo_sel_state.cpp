#include "contracts/ipc.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "products/mice/macro_slots.h"
#include "products/mice/mouse_state.h"
#include "products/mice/nuvo_mice.h"

using namespace nuvo_sel_setting;

namespace
{
constexpr int selected_at = 5;

QVector<QByteArray> new_records(const char *head)
{
    return QVector<QByteArray>(profiles, QByteArray::fromHex(head).leftJustified(64, 0));
}

// The Nuvo SEL as its pages know it: three profiles, whose buttons share eight macros.
class nuvo_sel_state final : public mouse_state
{
public:
    explicit nuvo_sel_state(const command_mouse_model &model)
        : mouse_state(model.mouse, model.mouse.type, {}, {})
    {
        add_nuvo_sel_fields(*this, m_profile, m_fields);
        add_ability<key_access>(*this, with_second_record(model.keys()),
            key_access::sources{.layout = [&model] { return model.layout(); },
                .record = [this](int layer, int profile) -> QByteArray & { return buttons(layer, profile); },
                .macro = [this](int profile, int slot) { return unpack_macro(profile, slot); },
                .macros = &mcu_macro_layout,
                .share_macro = [this](int profile, const key_entry &entry,
                                   const void *) { return share_macro(profile, entry); }});
        add_value(value::debounce, value_in(m_debounces, {.at = debounce, .factory = 10}));
        m_panels.insert(m_panels.begin() + 2, {.control = component::debounce_time_control});
    }

    void take_news(quint32 command, const QByteArray &data, product_state &known) override
    {
        mouse_state::take_news(command, data, known);
        QByteArray record;
        if (command == MSC_GET_PROFILE_SETTING && read_all(data, record) && record.size() > selected_at
            && quint8(record[selected_at]) < profiles)
            m_profile.current = known.m_profile.current = quint8(record[selected_at]);
    }

    // A profile from a file names macros that it has not brought along.
    void settle_profile(int profile) override
    {
        mouse_state::settle_profile(profile);
        key_access &keys = *ability<key_access>();
        for (const key_row &key : keys.table().keys)
            for (const key_entry &entry : {*key.primary, *key.second})
                if (keys.function(profile, entry).code == function_code::macro
                    && !unpack_macro(profile, entry.slot)->units[0])
                    keys.set_function(profile, entry, entry.factory);
    }

private:
    static constexpr int layer_size = 8;

    static key_table with_second_record(key_table table)
    {
        for (key_row &key : table.keys)
            key.second = {1, key.primary->at, key.primary->slot + layer_size, key.second->factory, true};
        return table;
    }

    QByteArray &buttons(int layer, int profile)
    {
        return (*std::array{&m_buttons, &m_second_buttons}.at(layer))[profile];
    }

    // Buttons count through both layers.
    int slot_of(int profile, int button)
    {
        const int at = model().button.place_of(button % layer_size);
        return macro_slot::named_by(buttons(button / layer_size, profile).mid(at, 4));
    }

    mouse_macro_info_t *unpack_macro(int profile, int button)
    {
        const int slot = slot_of(profile, button);
        m_unpacked = slot < 0 ? mouse_macro_info_t() : macro_slot::unpack(m_macro_slots.at(slot));
        return &m_unpacked;
    }

    // The slot that has this macro already, or else one that no other button plays.
    int share_macro(int of_profile, const key_entry &entry)
    {
        const macro_slot::packets wanted = macro_slot::pack(m_unpacked);
        QSet<int> taken;
        for (int profile = 0; profile < profiles; ++profile)
            for (int button = 0; button < 2 * layer_size; ++button)
                if (profile != of_profile || button != entry.slot)
                    taken += slot_of(profile, button);
        for (int slot = 0; slot < macro_slot::count; ++slot)
            if (macro_slot::pack(macro_slot::unpack(m_macro_slots.at(slot))) == wanted)
                return slot;
        for (int slot = 0; slot < macro_slot::count; ++slot)
            if (!taken.contains(slot)) {
                m_macro_slots[slot] = wanted;
                return slot;
            }
        return -1;
    }

    mouse_macro_info_t m_unpacked; // the macro that the page is at
};
} // namespace

QByteArray nuvo_sel_selection(int profile)
{
    return (QByteArray::fromHex("51 05 07 02 00") + char(profile)).leftJustified(64, 0);
}

void put(QDataStream &out, const profile_selection &selection)
{
    put(out, nuvo_sel_selection(selection.profile->current));
}

void get(record_reader &in, profile_selection &)
{
    QByteArray record;
    get(in, record);
}

void add_nuvo_sel_fields(mouse_records &records, profile_setting_t &profile, field_list &fields)
{
    records.m_settings = new_records("51 06 2E");
    for (QByteArray &settings : records.m_settings)
        settings[effect] = 9;
    records.m_buttons = records.m_second_buttons = new_records("51 07 26");
    records.m_debounces = new_records("51 11 08");
    records.m_macro_slots.fill(macro_slot::empty(), macro_slot::count);
    records.m_unit_macros.clear();
    profile.count = profiles;

    records.m_selection.profile = &profile;
    fields.add(records.m_selection, {.key = "m_sel_profile_setting"});
    fields.add(records.m_buttons, {.key = "m_btn_setting", .part = "buttons"});
    fields.add(records.m_second_buttons, {.part = "flip_shift"});
    fields.add(records.m_settings, {.key = "m_main_setting", .part = "settings"});
    fields.add(records.m_custom_colors, {.key = "CustomColors", .part = "colors"});
    fields.add(records.m_macro_slots);
    fields.add(records.m_debounces, {.part = "debounce"});
}

std::unique_ptr<product_state> make_nuvo_sel_state(int type)
{
    return is_like(type, {product::nuvo_sel})
        ? std::make_unique<nuvo_sel_state>(*find_command_mouse_model(type))
        : nullptr;
}
