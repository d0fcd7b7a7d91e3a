#include "simulated/devices/nuvo_se_mouse.h"

#include "foundation/product_types.h"
#include "products/mice/mouse_keys.h"
#include "simulated/devices/devices.h"
#include "simulated/devices/mouse_firmware.h"

#include <numeric>

namespace
{
enum command : quint8 {
    settings = 0x01,
    stages = 0x07,
    last_stage = 0x08,
    color = 0x0C,
    restore = 0x13,
    version = 0x80,
    question = 0x80, // added to a command, it asks for what that has written
};

char check_byte(const QByteArray &bytes)
{
    return char(~std::accumulate(bytes.begin(), bytes.end(), 0));
}
} // namespace

std::vector<simulated_model> nuvo_se_mice()
{
    const simulated_interface control = {{0xFF01, 1, {{report_kind::feature, 0, 9}}}};
    const simulated_interface pointer = {{1, 2, {{report_kind::input, 0, 8}}}};
    std::vector<simulated_model> models;
    for (const auto &[name, type] :
        {std::pair("nuvo_se", product::vask_nuvo_se), std::pair("nuvo_sel", product::vask_nuvo_sel)})
        models.push_back({.name = name,
            .type = type,
            .interfaces = {pointer, {{1, 6, {{report_kind::input, 0, 8}}}}, {}, control},
            .look = [type = type] { return mouse_look(mouse_key_layout(type), 1); },
            .make = [](const simulated_model &model) { return std::make_unique<nuvo_se_mouse>(model); }});
    return models;
}

nuvo_se_mouse::nuvo_se_mouse(const simulated_model &model)
    : simulated_device(model)
{
    reset();
}

void nuvo_se_mouse::reset()
{
    m_held[stages] = QByteArray("\x01\x05\x08\x12\x24\x49", 6); // the second of 400, 800, 1600, 3200
    m_held[last_stage] = QByteArray("\x73\0\0\0\0\0", 6); // 5000
    m_held[settings] = QByteArray("\x03\0\0\x01\0\0", 6);
    m_held[color] = QByteArray("\0\x01\xFF\0\0\0", 6);
}

bool nuvo_se_mouse::on_set_feature(int, const QByteArray &report)
{
    if (report.size() != 9 || report[8] != check_byte(report.left(8)))
        return false;
    const quint8 code = report[1];
    m_question = code & question ? code : 0;
    if (code == restore)
        reset();
    else if (!m_question)
        m_held[code] = report.mid(2, 6);
    return true;
}

QByteArray nuvo_se_mouse::on_get_feature(int, quint8, int)
{
    const auto digits = [](int number) { return char(number / 10 * 16 + number % 10); };
    QByteArray content;
    if (m_question == version)
        content = QByteArray(1, digits(firmware_version() / 100)) + digits(firmware_version() % 100);
    else if (m_question)
        content = m_held[m_question - question];
    const QByteArray answer = QByteArray(1, 0) + char(m_question) + content.leftJustified(6, 0);
    return answer + check_byte(answer);
}

QByteArray nuvo_se_mouse::held(quint8 command) const
{
    const auto lock = this->lock();
    return m_held.at(command);
}

void nuvo_se_mouse::press(const QString &, bool down)
{
    const auto lock = this->lock();
    if (down)
        m_held[stages][0] = char((m_held[stages][0] + 1) % 5);
}

// Its buttons cannot be changed.
void nuvo_se_mouse::press_key(int id, bool down)
{
    const key_table buttons = mouse_key_table(model().type);
    const key_row *button = buttons.find(id);
    const QString name = button ? mouse_firmware::click_name(button->primary->factory.code) : QString();
    name.isEmpty() ? press("DPI", down) : m_typed.other(name, down);
}

QVector<QColor> nuvo_se_mouse::lights() const
{
    const QByteArray bytes = held(color);
    return {bytes[1] ? QColor(quint8(bytes[2]), quint8(bytes[3]), quint8(bytes[4])) : Qt::black};
}

behaviour nuvo_se_mouse::behaviour_in(int) const
{
    const QByteArray codes = held(stages).mid(2) + held(last_stage)[0];
    behaviour all = {{"dpi_stage", {held(stages)[0]}}, {"colors", {int(lights()[0].rgb() & RGB_MASK)}}};
    for (const char code : codes)
        all["dpi"] += sensor_dpi(quint8(code));
    return all;
}
