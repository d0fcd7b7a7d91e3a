#include "devices/mice/melo_mouse.h"

#include "devices/mice/macro_modes.h"
#include "foundation/log.h"

melo_mouse_c::melo_mouse_c(const mouse_model &model)
    : block_mouse_c(model)
    , device_face<automatic_dpi_listener_i>(this)
{
    if (model.is_kept_on_computer)
        m_held.emplace(*this, "m_profile_setting", "zinth/Zinth_default_profile.dat");
}

// These mice have no driver status: report 14 is for their lights.
void melo_mouse_c::introduce()
{
    write_log("Send device information to Vexlor Parl.");
    tell_partners();
}

// --- the profiles ---

// Where the computer keeps them they are loaded before the first read, so that the mouse has the last word.
void melo_mouse_c::load_settings()
{
    if (m_held && is_ready())
        return;
    if (m_held && m_held->is_new()) {
        write_log("rt_base_c::read_setting, file not exist");
        m_held->load_first_settings();
    }
    block_mouse_c::load_settings();
}

// Another profile may have been chosen on the mouse while nobody was there to bring it. Then the mouse still
// has the records of the old one.
void melo_mouse_c::read_device_info()
{
    if (!m_held)
        return block_mouse_c::read_device_info();
    if (is_busy()) // with a reset, after which the first settings hold again
        m_held->load_first_settings();
    else
        load_settings();
    const mouse_records stored = *this;
    block_mouse_c::read_device_info();
    m_worker.run([](device_link &device) { return device.has_read_all(); },
        [this, stored](bool is_whole) {
            write_log(QString("rt_base_c::read_device_info, get profile No.: %1").arg(current_profile()));
            const bool is_known = is_whole && !m_held->is_new();
            m_held->assume(is_known ? setting(m_model.settings.profile_at) : current_profile());
            if (!is_whole || !m_held->is_current())
                static_cast<mouse_records &>(*this) = stored;
            seal_records();
        });
}

void melo_mouse_c::after_read_device_info()
{
    if (!m_held)
        for (int profile = 0; profile < profile_count; ++profile)
            convert_macro_modes_for_page(m_model, *this, profile);
    else if (!m_held->is_current())
        upload_profile();
    else if (has_read_all())
        convert_macro_modes_for_page(m_model, *this, current_profile());
    if (m_held && has_read_all())
        save_settings();
    block_mouse_c::after_read_device_info();
}

mouse_records melo_mouse_c::as_held() const
{
    mouse_records held = *this;
    for (int profile = 0; profile < profile_count; ++profile)
        convert_macro_modes_for_mouse(m_model, held, profile);
    return held;
}

// The RT mice take their settings before their buttons.
void melo_mouse_c::upload_profile()
{
    m_held->bring(held_records(std::array{mouse_item::settings, mouse_item::buttons}));
    write_macros();
}

void melo_mouse_c::write_changes()
{
    if (m_held)
        upload_profile();
    block_mouse_c::write_changes();
}

void melo_mouse_c::follow_profile(bool from_device)
{
    if (m_held) {
        write_log(QString("rt_base_c::on_profile_id_changed: %1").arg(current_profile()));
        m_owed.put(m_fields.write_answer());
        m_owed.bring([this] { upload_profile(); });
    }
    block_mouse_c::follow_profile(from_device);
}

// --- functions that need the computer ---

void melo_mouse_c::on_hid_report(const QByteArray &bytes)
{
    constexpr int first_media_code = 2;
    const function_report report{bytes};
    const bool is_press = report.at(5) != 1;
    switch (report.function()) {
    case 0xEE:
        return on_buttons_report(quint16(report.at(4) | report.at(5) << 8));
    case 0xF0: // the other media codes are those of all mice
        if (is_press)
            m_keys.run_media_function(report.value() - first_media_code);
        break;
    case 0xF1:
        if (is_press)
            m_keys.run_function(report.value(), {report.at(4) - 1});
        return;
    }
    block_mouse_c::on_hid_report(bytes);
}

void melo_mouse_c::on_buttons_report(quint16 released)
{
    if (m_light)
        m_light->on_buttons_changed(block_mouse_light::pressed_buttons(released, m_model.button.count / 2),
            {[this](int button) { return is_flip_shift(button); },
                [this](int button) { return side_of(button); }});
}

int melo_mouse_c::side_of(int button) const
{
    constexpr int thumb_button = 6;
    return button == thumb_button;
}

bool melo_mouse_c::is_flip_shift(int button) const
{
    const QByteArray assignment = m_buttons[current_profile()].mid(m_model.button.place_of(button), 4);
    return assignment[2] == char(1) && assignment[3] == char(10);
}

// --- DPI that adapts to the user ---

bool melo_mouse_c::is_dpi_automatic() const
{
    return m_model.dpi.is_automatic(m_settings[current_profile()], setting(m_model.dpi.current_at));
}

QByteArray melo_mouse_c::dpi_report(bool stays) const
{
    const QByteArray &record = m_settings[current_profile()];
    const int offset = 2 * setting(m_model.dpi.current_at);
    return QByteArray("\x12\x40\0", 3) + record.mid(m_model.dpi.at + offset, 2)
        + record.mid(m_model.dpi.y_at + offset, 2) + QByteArray(1, char(stays)).leftJustified(57, 0);
}

void melo_mouse_c::on_dpi_automatic_calibrate_finish(bool add_dpi)
{
    if (!is_ready() || !is_dpi_automatic())
        return;
    const int stage = setting(m_model.dpi.current_at);
    m_model.dpi.move(m_settings[current_profile()], stage, add_dpi);
    send_settings(); // the mouse's own record stays as it is
    m_worker.run(set_features({dpi_report(m_model.is_kept_on_computer)}));
    write_log(QString("Change DPI : %1").arg(get_dpi(current_profile(), stage)));
}

QVector<QByteArray> melo_mouse_c::farewell_reports()
{
    QVector<QByteArray> reports = block_mouse_c::farewell_reports();
    if (is_dpi_automatic())
        reports.append(dpi_report(true));
    return reports;
}
