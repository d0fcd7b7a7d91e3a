#include "devices/keyboards/marqen_keyboard.h"

#include "contracts/ipc.h"
#include "devices/keyboards/frame_report.h"

using namespace marqen_bluetooth;

marqen_keyboard_c::marqen_keyboard_c(const keyboard_model &model)
    : preset_keyboard_c(model, send_frame_report)
{
    for (const quint32 command : {CSC_BLUETOOTH_PAIR, CSC_BLUETOOTH_PAIR_DISCONNECT})
        on_command(command, [this](const QByteArray &) { write_bluetooth(); });
}

// A keyboard in the custom mode takes its light back only while it is out of that mode for a moment.
void marqen_keyboard_c::after_read_device_info()
{
    QByteArray plain = light_record();
    plain[m_presets.custom_at] = 0;
    store_block_sum(plain.data(), plain.size() - 2);
    m_worker.run(
        [record = m_bluetooth, profile = current_profile()](device_link &device) mutable {
            device.read_record(block, profile, record);
            return record;
        },
        [this](const QByteArray &record) {
            m_bluetooth = record;
            send_to_gui(MSC_GET_BLUETOOTH_CONNECT, write_all(m_bluetooth));
        });
    if (has_read_all())
        m_worker.run(set_features({plain, light_owner_report(false), light_record()}));
    preset_keyboard_c::after_read_device_info();
}

void marqen_keyboard_c::write_changes()
{
    preset_keyboard_c::write_changes();
    write_bluetooth();
}

void marqen_keyboard_c::write_bluetooth()
{
    m_bluetooth = block.sealed(m_bluetooth);
    m_bluetooth[from_suite_at] = 1;
    m_worker.run(set_features({m_bluetooth}));
}

void marqen_keyboard_c::on_hid_report(const QByteArray &bytes)
{
    constexpr int bluetooth_news = 0xE0;
    const function_report report{bytes, 0};
    if (bytes.size() == 5 && report.function() == bluetooth_news
        && m_bluetooth[connected_at] != char(report.value())) {
        m_bluetooth[connected_at] = char(report.value());
        send_to_gui(MSC_GET_BLUETOOTH_CONNECT, write_all(m_bluetooth));
    }
    preset_keyboard_c::on_hid_report(bytes);
}

QByteArray marqen_keyboard_c::frame() const
{
    QByteArray frame = empty_frame_report(17).left(2);
    for (const key_button &zone : m_lights.field.keys) {
        const QColor light = zone.is_lit ? zone.light() : Qt::black;
        frame.append(char(light.red())).append(char(light.green())).append(char(light.blue()));
    }
    return frame;
}

// All keys belong to zone 0.
void marqen_keyboard_c::on_light_input(const function_report &report)
{
    enum function : quint8 { typing = 9, flip_shift = 10 };
    if (report.function() == flip_shift && is_custom())
        m_reactions.set_flip_shift(report.state() != 1);
    else if (report.function() == typing && is_custom())
        m_reactions.on_key(0, report.is_press(), report.value());
    else if ((report.function() == typing || report.function() == flip_shift) && report.state() == 1)
        m_lights.on_press(0);
}
