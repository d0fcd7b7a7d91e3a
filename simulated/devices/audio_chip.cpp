#include "simulated/devices/audio_chip.h"

#include "simulated/devices/devices.h"

namespace
{
constexpr char report_id = 1;
constexpr int report_size = 16;
constexpr int model_register = 0xC2;
constexpr int flash_buffer = 0x38, flash_status = 0x3C, flash_control = 0x3D, flash_setup = 0x3E,
              flash_count = 0x3F;
constexpr char ixu_model = 4;
} // namespace

std::vector<simulated_model> audio_chips()
{
    std::vector<simulated_model> models;
    for (const char *name : {"ixu_usb_chip", "tobu_orva_chip"})
        models.push_back({.name = name,
            .interfaces = {{}, {},
                {{0x000C, 1,
                    {{report_kind::input, report_id, report_size},
                        {report_kind::output, report_id, report_size}}}}},
            .ids = {0x0D8C, 0x0018},
            .make = [](const simulated_model &model) { return std::make_unique<audio_chip>(model); }});
    return models;
}

audio_chip_registers::audio_chip_registers(bool is_ixu)
{
    m_registers[0xC4] = char(0x85);
    m_registers[0xC5] = 0x0A;
    m_registers[0xE8] = 0x01;
    m_registers[model_register] = is_ixu ? ixu_model : 0;
}

// The pins that hold the model serve other purposes until they are told not to.
bool audio_chip_registers::tells_model() const
{
    return m_registers[0xC4] == 0x01 && m_registers[0xC5] == 0x02 && m_registers[0xE8] == 0x11;
}

// Each byte of the flash holds the sum of the bytes of its address. It is read only after its preparation.
void audio_chip_registers::run_flash_command()
{
    const auto byte = [this](int address) { return quint8(m_registers[address]); };
    if (byte(flash_control) == 0x80 && byte(flash_buffer) == 3 && byte(0xB5) == 0x1C
        && (byte(flash_setup) & 0x30) == 0x20) {
        const int first = byte(flash_buffer + 1) << 16 | byte(flash_buffer + 2) << 8 | byte(flash_buffer + 3);
        for (int at = first; at < first + byte(flash_count); ++at)
            m_flash_data += char(at + (at >> 8) + (at >> 16));
    }
    m_registers[flash_control] = 0;
}

bool audio_chip_registers::take(const QByteArray &report)
{
    const bool is_question = report.size() == report_size && report[1] == 0 && quint8(report[2]) == 0xFE;
    const int size = quint8(report.size() == report_size ? report[3] : 0);
    if (size < 1 || size > (is_question ? 10 : 12))
        return false;
    const auto address = [&report](int at) { return quint8(report[at]) << 8 | quint8(report[at + 1]); };
    if (!is_question) {
        for (int i = 0; i < size; ++i)
            m_registers[address(1) + i] = report[4 + i];
        if (address(1) == flash_control)
            run_flash_command();
        return true;
    }
    m_answer = QByteArray(1, report_id).leftJustified(6, 0);
    m_registers[flash_status] = m_flash_data.isEmpty() ? 0 : 2;
    if (address(4) == flash_buffer) {
        m_answer += m_flash_data.left(size);
        m_flash_data.remove(0, size);
        return size <= 4;
    }
    for (int i = 0; i < size; ++i) {
        const int from = address(4) + i;
        m_answer += from != model_register || tells_model() ? m_registers[from] : char(~m_registers[from]);
    }
    return true;
}

QByteArray audio_chip_registers::answer() const
{
    return m_answer.leftJustified(report_size, 0);
}
