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

enum flash_register : quint16 { buffer = 0x38, status = 0x3C, control = 0x3D, setup = 0x3E, count = 0x3F };
constexpr int most_polls = 10;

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

// --- the serial flash ---

// A chip that stays busy is tried all the same.
bool cmedia_flash_tool_c::wait_ready()
{
    for (int polls = 0; polls < most_polls; ++polls) {
        quint8 state = 0;
        if (!read_register(control, &state, 1))
            return false;
        if (!(state & 0x80))
            break;
        sleep_ms(access_gap);
    }
    return true;
}

bool cmedia_flash_tool_c::prepare_flash_access()
{
    quint8 mode = 0;
    return wait_ready() && write_byte(0xB5, 0x1C) && write_byte(0xB7, 0) && write_byte(status, 0x40)
        && wait_ready() && read_register(setup, &mode, 1) && wait_ready()
        && write_byte(setup, (mode & 0xCF) | 0x20);
}

bool cmedia_flash_tool_c::run_flash_command(std::initializer_list<quint8> command)
{
    return wait_ready() && write_register(buffer, command.begin(), int(command.size()))
        && write_byte(count, quint8(command.size())) && write_byte(control, 0xA0);
}

std::optional<QByteArray> cmedia_flash_tool_c::read_flash(quint32 address, int size)
{
    enum : quint8 { write_status = 1, read = 3, write_disable = 4, write_enable = 6 };
    if (!prepare_flash_access() || !run_flash_command({write_enable})
        || !run_flash_command({write_status, 0}))
        return {};
    sleep_ms(15);
    if (!run_flash_command({write_disable}) || !wait_ready())
        return {};

    QByteArray bytes;
    while (bytes.size() < size) {
        const quint32 at = address + quint32(bytes.size());
        const quint8 command[] = {read, quint8(at >> 16), quint8(at >> 8), quint8(at)};
        const int block = std::min(size - bytes.size(), 255);
        if (!write_register(buffer, command, 4) || !write_byte(count, quint8(block))
            || !write_byte(control, 0x80))
            return {};
        sleep_ms(1);
        if (!collect(bytes, block))
            return {};
    }
    return bytes;
}

// The buffer holds four bytes at a time.
bool cmedia_flash_tool_c::collect(QByteArray &bytes, int size)
{
    for (int misses = 0; size > 0;) {
        quint8 state = 0, piece[4];
        if (!read_register(status, &state, 1) || !(state & 2)) {
            sleep_ms(access_gap);
            if (++misses == most_polls)
                return false;
            continue;
        }
        const int taken = std::min(size, int(sizeof piece));
        if (!read_register(buffer, piece, taken))
            return false;
        bytes.append(reinterpret_cast<const char *>(piece), taken);
        size -= taken;
    }
    return true;
}
