#include "products/accessories/pad_records.h"

int pad_profile::speed_level(int speed)
{
    if (speed >= 1 && speed <= 12)
        return 13 - speed;
    return speed >= 20 && speed <= 120 && speed % 10 == 0 ? 13 - speed / 10 : 7;
}

QByteArray pad_memory::report() const
{
    return char(6) + profiles.toList().join();
}

void pad_memory::take(const QByteArray &report)
{
    if (report.size() > profile_count * pad_profile::size)
        for (int profile = 0; profile < profile_count; ++profile)
            profiles[profile] = report.mid(1 + profile * pad_profile::size, pad_profile::size);
}

void put(QDataStream &out, const pad_memory &memory)
{
    put(out, memory.report());
}

void get(record_reader &in, pad_memory &memory)
{
    QByteArray report;
    get(in, report);
    memory.take(report);
}

pad_records::pad_records()
{
    const color_image_t sky = to_image(QColor(101, 195, 247));
    key_gradient_t gradient{.stop_count = 2, .effect = 13, .speed = 6};
    gradient.stops[0] = {sky, 0};
    gradient.stops[1] = {sky, 1};
    m_gradients.fill({{0, gradient}}, profile_count);
    m_leds.fill({{.key = 0, .red = 255}, {.key = 1, .red = 255}}, profile_count);
}

void pad_records::add_fields(field_list &fields, common_device_state &common)
{
    using enum profile_field;
    add_profile_fields(fields, common, {names, programs, choice, pictures});
    fields.add(m_window_flag);
    fields.add(m_profile_report, {.part = "setting_a"});
    fields.add(m_choice_report, {.part = "header"});
    fields.add(m_memory);
    fields.add(m_memory.profiles, {.sent = false, .part = "setting_b"});
    fields.add(m_leds, {.key = "LedSettings", .part = "key_colors"});
    fields.add(m_gradients, {.key = "KeyGradients", .part = "key_gradients"});
    fields.add(m_is_switched_on);
    add_profile_fields(fields, common, {desktop});
}
