#include "devices/mice/rt_mouse.h"

#include "foundation/log.h"

namespace
{
// How a button plays its macro. The user's pages tell "so many times" from "until released"; the mouse has
// one way for both, and a count of 0 means the latter.
enum page_mode : quint8 { page_times = 0, once = 1, page_until_released = 2 };
constexpr quint8 mouse_repeats = 2;

struct assignment { // in the record of the buttons
    quint8 reserved;
    quint8 repeats;
    quint8 mode;
    quint8 function;
};

void to_mouse(assignment &button, mouse_macro_info_t &macro)
{
    if (button.mode == once || button.mode == page_until_released)
        macro.loop_count = 0;
    if (button.mode == page_times || button.mode == page_until_released) {
        button.mode = mouse_repeats;
        button.repeats = 1;
    }
}

void to_page(assignment &button, mouse_macro_info_t &macro)
{
    write_log(QString("convert_FW_macro_to_UI_macro before %1").arg(button.mode));
    if (button.mode == mouse_repeats && macro.loop_count)
        button.mode = page_times;
    else if (button.mode == mouse_repeats || button.mode == once)
        macro.loop_count = 1;
    write_log(QString("convert_FW_macro_to_UI_macro after %1").arg(button.mode));
}

template <class Convert>
void convert_macros(const mouse_model &model, mouse_records &records, int profile, Convert convert)
{
    QByteArray &buttons = records.m_buttons[profile];
    for (int button = 0; button < model.button.count; ++button)
        if (model.button.plays_macro(buttons, button))
            convert(*reinterpret_cast<assignment *>(buttons.data() + model.button.place_of(button)),
                records.m_unit_macros[profile][button]);
}
} // namespace

rt_mouse_c::rt_mouse_c(const mouse_model &model)
    : melo_mouse_c(model)
{
    m_fields.add(m_profile, {.key = "m_profile_setting", .sent = false}, is_valid);
}

bool rt_mouse_c::is_new() const
{
    QByteArray known;
    return !read_setting(settings_path(), "m_profile_setting", known);
}

// The first time, the profiles that come with the mouse. Later the mouse has told the one that it uses.
void rt_mouse_c::load_settings()
{
    if (is_ready())
        return;
    if (is_new()) {
        write_log("rt_base_c::read_setting, file not exist");
        m_fields.load(get_default_file("zinth/Zinth_default_profile.dat"));
    }
    melo_mouse_c::load_settings();
}

// Another profile may have been chosen on the mouse while nobody was there to bring it. Then the mouse still
// has the records of the old one.
void rt_mouse_c::read_device_info()
{
    load_settings();
    const mouse_records stored = *this;
    melo_mouse_c::read_device_info();
    m_worker.run([](device_link &) {},
        [this, stored] {
            const int profile = current_profile();
            m_held_profile = is_new() ? profile : setting(m_model.settings.profile_at);
            if (m_held_profile != profile)
                static_cast<mouse_records &>(*this) = stored;
        });
}

void rt_mouse_c::after_read_device_info()
{
    const int profile = current_profile();
    write_log(QString("rt_base_c::read_device_info, get profile No.: %1").arg(profile));
    seal_records();
    if (m_held_profile == profile)
        convert_macros(m_model, *this, profile, to_page);
    else
        upload_profile();
    if (is_new())
        save_settings();
    melo_mouse_c::after_read_device_info();
}

mouse_records rt_mouse_c::as_held() const
{
    mouse_records held = *this;
    convert_macros(m_model, held, current_profile(), to_mouse);
    return held;
}

void rt_mouse_c::upload_profile()
{
    bring_profile();
    write_macros();
}

void rt_mouse_c::write_changes()
{
    upload_profile();
    melo_mouse_c::write_changes();
}

void rt_mouse_c::on_profile_id_changed(int profile, bool from_device)
{
    write_log(QString("rt_base_c::on_profile_id_changed: %1").arg(profile));
    m_profile.current = quint8(profile);
    upload_profile();
    melo_mouse_c::on_profile_id_changed(profile, from_device);
}
