#include "devices/accessories/orva_pad.h"

#include "contracts/effect_setting.h"
#include "contracts/ipc.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "persistence/product_notes.h"

using namespace pad_profile;

orva_pad_c::orva_pad_c(int product_type)
    : computer_set_device_c(product_type)
    , device_face(this)
    , m_light(*this,
          {.plan = [this](orva_device_base_c &face) { return plan(face); },
              .streams = {{.compose = [this](const auto &frame) { return compose(frame); },
                  .send =
                      [](device_link &device, const QByteArray &frame) {
                          device.send_feature(frame); // the next one mends a failure
                          return true;
                      }}}})
{
    add_fields(m_fields, *this);
    orva_device_base_c &face = m_light.face();
    face.set_counts(zones, 2);
    using namespace page_effect;
    face.offer_effects({orva, color_wave, cycle_fully_lit, cycle_breathing, cycle_heartbeat});
}

// Firmware that tells its version in five bytes takes five here, too.
QByteArray orva_pad_c::driver_mode(bool is_on) const
{
    return QByteArray(is_on ? "\x01\xFF" : "\x01")
        .leftJustified(m_firmware.info().language_region == 99 ? 5 : 3, 0);
}

void orva_pad_c::start_listening()
{
    reset_once();
    m_worker.run([handler = input_handler(), id = product_id()](device_link &device) {
        if (hid_device *button = device.open_more(maker_vendor_id, id, 1, 0xFF02, 2))
            device.listen(button, handler, 4);
    });
}

// Some firmware leaves the memory in a form that its successor does not understand.
void orva_pad_c::reset_once()
{
    product_notes noted(product_type());
    const int last_concerned = settings_file(global_func_c::get_firmware_ini_path(product_type()))
                                   .plain_value("auto_reset_version", 0)
                                   .toInt();
    if (!noted.get(notes::auto_reset)
        && (noted.get(notes::auto_reset_finish) || last_concerned < mcu_version()))
        return;
    send_reports(QVector{m_memory.report()} + choose_profile(), 15);
    noted.set_later(notes::auto_reset, false);
    noted.set_later(notes::auto_reset_finish, true);
}

void orva_pad_c::read_device_info()
{
    m_worker.run(
        [reports = QVector{m_profile_report, m_choice_report, m_memory.report()}](
            device_link &device) mutable {
            for (QByteArray &report : reports)
                device.get_feature(report);
            return reports;
        },
        [this](const QVector<QByteArray> &reports) {
            m_profile_report = reports[0];
            m_choice_report = reports[1];
            m_memory.take(reports[2]);
            load_settings();
            const quint8 shown = quint8(m_profile_report[1]);
            m_profile.current = shown < profile_count ? shown : 0;
        });
    activate_driver_status(true);
}

void orva_pad_c::send_reports(const QVector<QByteArray> &reports, int pause)
{
    m_worker.run([=](device_link &device) {
        for (const QByteArray &report : reports) {
            if (!device.send_feature(report))
                device.note_miss();
            device.pause(pause);
        }
    });
}

QVector<QByteArray> orva_pad_c::choose_profile()
{
    const char profile = char(current_profile());
    m_profile_report = QByteArray(1, 2) + profile + record().mid(1, common_state);
    m_choice_report = QByteArray(1, 4) + profile + record().at(mark) + m_choice_report.at(3);
    return {m_profile_report, m_choice_report};
}

void orva_pad_c::write_changes()
{
    write_log("m_total_setting apply start");
    send_reports({m_memory.report()});
    m_worker.after_jobs([] { write_log("m_total_setting apply end"); });
    send_reports(choose_profile());
}

void orva_pad_c::follow_profile(bool)
{
    write_log("void orva_pad_base_device_c::on_profile_id_changed(int f_profile) start");
    send_reports(choose_profile());
}

// What follows a reset reads the pad: by then it must hold the factory's light.
void orva_pad_c::send_reset()
{
    m_memory = {};
    m_profile.current = 0;
    write_changes();
    computer_set_device_c::send_reset();
}

void orva_pad_c::set_in_both_zones(place at, quint8 value)
{
    record()[at] = record()[at + zone_step] = char(value);
}

void orva_pad_c::on_hid_report(const QByteArray &report)
{
    enum kind { new_brightness, new_mode, new_speed, light_switch };
    if (report.size() < 4)
        return;
    const quint8 value = quint8(report[3]);
    auto &leds = m_leds[current_profile()];
    auto &gradients = m_gradients[current_profile()];
    switch (report[2]) {
    case new_brightness:
        set_in_both_zones(brightness, value);
        for (kaldor_led_setting_t &led : leds)
            led.brightness = value;
        for (key_gradient_t &gradient : gradients)
            gradient.brightness = value;
        if (record().at(mode) == page_effect::orva)
            m_light.input().set_global_brightness(value);
        break;
    case new_mode:
        set_in_both_zones(mode, value);
        m_light.apply();
        break;
    case new_speed:
        set_in_both_zones(speed, value);
        for (kaldor_led_setting_t &led : leds)
            led.speed = quint8(speed_level(value));
        for (key_gradient_t &gradient : gradients)
            gradient.speed = speed_level(value);
        break;
    case light_switch:
        m_is_switched_on = value == 0;
    }
    if (record().at(mode) == page_effect::custom && (report[2] == new_brightness || report[2] == new_speed)) {
        m_light.refresh();
        save_settings();
    }
    send_to_gui(MSC_GET_BACK_LIGHT, write_all(record(), leds, m_is_switched_on, gradients));
}

key_gradient_t orva_pad_c::key_gradient(int group)
{
    key_gradient_t black{.preset_index = -1, .stop_count = 2, .effect = 13};
    black.stops[0].color = black.stops[1].color = to_image(QColor(Qt::black));
    return m_gradients.at(current_profile()).value(group, black);
}

light_plan orva_pad_c::plan(orva_device_base_c &face)
{
    const auto byte = [this](int at) { return quint8(record().at(at)); };
    face.zones().clear();
    face.build_key_layout(-1, zones, 1);
    for (int zone = 0; zone < zones; ++zone) {
        const int at = zone * zone_step;
        lighting_effect_t &cell = *face.cell(-1, zone, 0);
        cell.key_id = quint8(zone);
        cell.color =
            to_image(QColor(byte(at + red), byte(at + red + 1), byte(at + red + 2), byte(at + alpha)));
    }
    face.set_effect({byte(mode), 6, byte(brightness)});

    const bool is_by_suite = byte(mode) == page_effect::orva || byte(mode) == page_effect::custom;
    light_plan plan{is_by_suite, is_by_suite, byte(common_state)};
    if (byte(mode) != page_effect::custom)
        return plan;
    const auto &gradients = m_gradients.at(current_profile());
    for (int column = 0; const kaldor_led_setting_t led : m_leds.at(current_profile())) {
        if (led.zone >= 0 && column < zones) {
            face.move_key_to_zone(led.zone, column, 0);
            face.cell(led.zone, column, 0)->key_id = quint8(led.key);
        }
        ++column;
    }
    for (auto group = gradients.begin(); group != gradients.end(); ++group)
        face.set_effect({group->effect, group->speed, group->brightness}, group.key());
    plan.zones = gradients.keys().toVector();
    return plan;
}

QByteArray orva_pad_c::compose(const orva_device_base_c::zone_map &frame)
{
    QByteArray report = QByteArray(1, 3).leftJustified(9, 0);
    if (record().at(mode) == page_effect::custom)
        for (int zone = 0; zone < zones; ++zone)
            report[4 + 4 * zone] = char(m_leds.at(current_profile()).value(zone).brightness);
    for (const zone_grid &grid : frame)
        for (const auto &column : grid)
            for (const lighting_effect_t &cell : column) {
                const QColor color = to_color(cell.color);
                const char bytes[] = {
                    char(color.red()), char(color.green()), char(color.blue()), char(color.alpha())};
                if (cell.enabled && cell.key_id < zones)
                    report.replace(1 + 4 * cell.key_id, 4, bytes, 4);
            }
    return report;
}
