#include "devices/mice/radio_store.h"

#include "products/base/common_state.h"

static constexpr char suffix[] = "_profile";

radio_store::radio_store(const radio_model &model, radio_records &records, profile_setting_t &profiles)
    : m_model(model)
    , m_records(records)
{
    records.add_stored_fields(model, m_fields);
    if (!model.is_kept_on_computer)
        return;
    m_fields.add(profiles, {.key = "m_profile_setting"}, common_device_state::is_valid);
    m_fields.add(marker, {.key = "CheckRestOnSetting"});
}

void radio_store::fetch(const QString &settings_path)
{
    settings_file(settings_path + suffix).plain_value("m_main_setting");
}

bool radio_store::load(const QString &settings_path)
{
    const settings_file plain(settings_path), own(settings_path + suffix);
    if (!m_model.is_kept_on_computer) {
        m_fields.load(plain);
        return true;
    }
    if (!own.plain_value("m_main_setting").toByteArray().isEmpty()) {
        m_fields.load(own);
        for (QByteArray &buttons : m_records.m_buttons)
            buttons = with_mouse_buttons(m_model, buttons);
        return true;
    }
    for (const settings_file *old : {&own, &plain})
        if (old->plain_value("m_extra_settings").isValid()) {
            load_old_file(*old);
            return true;
        }
    return false;
}

// Settings stored for earlier firmware do not suit this one, apart from the macros and the dock's light.
void radio_store::load_old_file(const settings_file &file)
{
    m_fields.load(file);
    radio_records fresh(m_model);
    fresh.m_macros = m_records.m_macros;
    fresh.m_sync_lighting = m_records.m_sync_lighting;
    fresh.m_sync_lighting_effect = m_records.m_sync_lighting_effect;
    fresh.m_custom_colors_enable = m_records.m_custom_colors_enable;
    m_records = fresh;
}

void radio_store::save(const QString &settings_path)
{
    settings_file file(m_model.is_kept_on_computer ? settings_path + suffix : settings_path);
    const QVector<QByteArray> shown = m_records.m_buttons;
    for (QByteArray &buttons : m_records.m_buttons)
        buttons = with_browser_keys(m_model, buttons);
    m_fields.save(file);
    m_records.m_buttons = shown;
    file.save_later();
}
