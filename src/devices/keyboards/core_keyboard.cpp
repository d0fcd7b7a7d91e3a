#include "devices/keyboards/core_keyboard.h"

#include "contracts/monitor_kernel.h"
#include "devices/keyboards/pro_transfer.h"
#include "foundation/log.h"
#include "platform/clock.h"

#include <QFile>

using enum pro_keyboard_model::record;

core_keyboard_c::core_keyboard_c(const pro_keyboard_model &model)
    : pro_keyboard_c(model)
    , m_held(*this, "ProfileSettings", model.on_computer->first_settings)
{
    if (model.macro_count > 0)
        m_keys.expect_macros();
    m_saving_timer.setSingleShot(true);
    m_saving_timer.callOnTimeout([this] { save_settings(); });
}

core_keyboard_c::~core_keyboard_c()
{
    if (m_saving_timer.isActive())
        save_settings();
}

// --- the start ---

void core_keyboard_c::read_device_info()
{
    m_region = m_firmware.info().language_region;
    read_state_report();
    if (m_model.has_color_state)
        m_worker.run(pro_transfer::read_color_state, [this](qint8 state) { m_color_state = state; });
}

void core_keyboard_c::after_read_device_info()
{
    if (std::exchange(m_was_read, true)) { // after a reset the first settings hold again
        forget_settings();
        m_held.load_first_settings();
        save_settings();
    }
    load_settings();
    for (int profile = 0; kernel() && kernel()->macro_list() && profile < profile_count; ++profile)
        if (join_played_macros(profile, *kernel()->macro_list()))
            save_settings();
    m_profile_report.write();
    m_held.bring(records_in_use({caps_lock, flip_shift, function_keys, key_map, backlight}));
    activate_driver_status(true);
}

// The delivered settings fill in what the user's file does not have.
void core_keyboard_c::load_settings()
{
    const auto &[first_settings, missing_text, log_word] = *m_model.on_computer;
    if (!QFile::exists(get_default_file(first_settings)))
        write_log(missing_text);
    else if (m_held.is_new())
        write_log(QString("Create %1's default settings.").arg(log_word));
    m_held.load_first_settings();
    pro_keyboard_c::load_settings();
    mend_key_maps();
    for (int record = key_map; record <= backlight; ++record)
        for (int profile = 0; QByteArray & bytes : m_tables[record])
            bytes = m_model.tables[record].block.sealed(bytes, profile++);
}

// A key map without its FN key is damaged, and the keyboard would type nonsense by it.
void core_keyboard_c::mend_key_maps()
{
    for (int profile = 0; profile < profile_count; ++profile)
        if (QByteArray &map = m_tables[key_map][profile]; map.at(m_model.fn_mark_at()) != m_model.fn_mark) {
            write_log(QString("%1's setting corruption, reset to default setting!")
                          .arg(m_model.on_computer->log_word));
            map = pro_keyboard_records(m_model).m_tables[key_map][profile];
        }
}

// --- writing ---

device_record_list core_keyboard_c::records_in_use(std::initializer_list<int> records) const
{
    device_record_list list;
    for (const int record : records)
        list.push_back(
            {m_model.tables[record].block, current_profile(), m_tables[record][current_profile()]});
    return list;
}

void core_keyboard_c::write_changes()
{
    mend_key_maps();
    m_held.bring({});
    m_profile_report.write();
    m_held.bring(records_in_use({caps_lock, key_map, backlight, flip_shift, function_keys}));
}

void core_keyboard_c::follow_profile(bool from_device)
{
    m_held.bring(records_in_use({caps_lock}));
    m_profile_report.follow_switch(from_device);
    m_held.bring(records_in_use({key_map, backlight, flip_shift, function_keys}));
    m_held.save_choice();
}

// --- what the user does on the keyboard ---

void core_keyboard_c::on_hid_report(const QByteArray &bytes)
{
    enum function : quint8 { macro_key = 0x03, microphone = 0xCD, typing = 0xFB, flipped = 0xFD };
    if (bytes.size() != function_report_size)
        return;
    const function_report report{bytes, 0};
    switch (report.function()) {
    case macro_key:
        return play_macro(report.value(), report.at(5));
    case microphone: // none of them has a wheel for it
        return;
    case typing:
        if (m_model.is_striped)
            return light_stripe(report.value(), report.state() != 0);
        break;
    case flipped:
        if (m_model.is_striped)
            return m_light.input().on_flip_shift(report.value() == 1, 0);
        break;
    }
    pro_keyboard_c::on_hid_report(bytes);
}

void core_keyboard_c::play_macro(int wire, int key_state)
{
    const QVector<macro_data_t> &macros = m_played_macros.at(current_profile());
    if (const int key = place_of(wire, 1).key; key > 0 && key < macros.size())
        m_keys.play_macro(wire, key_state, macros[key]);
}

void core_keyboard_c::light_stripe(int wire, bool is_down)
{
    const int stripe = m_model.stripe_of(place_of(wire, 1).key);
    if (stripe < 0)
        return;
    m_light.input().on_key_state(is_down, stripe);
    if (is_down)
        play_typing_sound();
}

void core_keyboard_c::follow_light(int at, quint8 value)
{
    constexpr int saving_delay = 1000; // ms; users turn the wheel for a while
    light_record()[at] = char(value);
    follow_record(m_worker, records_in_use({backlight}).front());
    if (!m_saving_timer.isActive())
        m_saving_timer.start(real_ms(saving_delay));
}

// --- stripes, which the effects count from 0 ---

lit_keys::description core_keyboard_c::describe_keys()
{
    if (!m_model.is_striped)
        return pro_keyboard_c::describe_keys();
    const QMap<int, QColor> colors = listed_colors(current_profile());
    lit_keys::description stripes = {.grid = m_model.grid, .theme = colors.values().toVector()};
    for (const auto &[led, cell] : m_model.cells.toStdMap()) {
        stripes.cells[led - 1] = cell;
        stripes.colors[led - 1] = colors.value(led, Qt::black);
    }
    return stripes;
}

QByteArray core_keyboard_c::compose(const orva_device_base_c::zone_map &zones)
{
    if (!m_model.is_striped)
        return pro_keyboard_c::compose(zones);
    const QMap<int, QColor> colors = key_colors(zones);
    QByteArray frame = "\xA1\x01\x40";
    for (const auto channel : {&QColor::red, &QColor::green, &QColor::blue})
        for (int stripe = 0; stripe < m_model.leds.size(); ++stripe)
            frame += char((colors.value(stripe, Qt::black).*channel)());
    return frame;
}
