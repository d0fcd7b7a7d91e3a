#include "hid/cmedia_flash_tool.h"

#include "foundation/log.h"
#include "platform/clock.h"

#include <algorithm>
#include <array>

namespace
{
using chip_report = std::array<quint8, 16>;
constexpr quint8 report_id = 1;
constexpr int data_at = 4; // in a request to write
constexpr int answer_at = 6;
constexpr int access_gap = 10; // ms after each access

bool is_done(bool success, const char *failure)
{
    if (success)
        sleep_ms(access_gap);
    else
        write_log(failure);
    return success;
}

bool send(hid_device *device, const chip_report &request)
{
    return hid_set_output_report(device, request.data(), int(request.size())) >= 0;
}
} // namespace

cmedia_flash_tool_c::~cmedia_flash_tool_c()
{
    if (m_device)
        hid_close(m_device);
}

bool cmedia_flash_tool_c::open_device(const QString &path)
{
    m_device = hid_open_path(path.toUtf8());
    if (!m_device)
        write_log("CMedia flash tool : open handle failed, Device Path : " + path);
    return m_device;
}

bool cmedia_flash_tool_c::write_register(quint16 address, const quint8 *data, int size)
{
    chip_report request{report_id, quint8(address >> 8), quint8(address), quint8(size)};
    if (!m_device || size < 1 || size > int(request.size()) - data_at)
        return false;
    std::copy_n(data, size, request.begin() + data_at);
    return send(m_device, request);
}

bool cmedia_flash_tool_c::read_register(quint16 address, quint8 *data, int size)
{
    const chip_report request{report_id, 0, 0xFE, quint8(size), quint8(address >> 8), quint8(address)};
    chip_report answer{report_id};
    if (!m_device || size < 1 || size > int(answer.size()) - answer_at || !send(m_device, request)
        || !hid_get_input_report(m_device, answer.data(), int(answer.size())))
        return false;
    std::copy_n(answer.begin() + answer_at, size, data);
    return true;
}

std::optional<bool> cmedia_flash_tool_c::read_model_bit()
{
    quint8 pins[2], access = 0, model[2];
    if (!is_done(read_register(0xC4, pins, 2), "Read 0xC4~0xC5 failed"))
        return {};
    pins[0] &= 0x7B;
    pins[1] &= 0xF7;
    if (!is_done(write_register(0xC4, pins, 2), "Write 0xC4~0xC5 failed")
        || !is_done(read_register(0xE8, &access, 1), "Read 0xe8 failed")
        || !is_done(write_byte(0xE8, access | 0x10), "Write 0xe8 failed")
        || !is_done(read_register(0xC2, model, 2), "Read 0xC2~0xC3 failed"))
        return {};
    return model[0] & 4;
}
