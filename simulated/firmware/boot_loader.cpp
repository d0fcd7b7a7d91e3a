#include "simulated/firmware/boot_loader.h"

#include "simulated/firmware/made_up_image.h"

QByteArray boot_loader::flash(const QByteArray &chip) const
{
    const auto lock = m_device.lock();
    return m_chips.value(chip).content();
}

void boot_loader::pull_cable_after(int transfers)
{
    const auto lock = m_device.lock();
    m_last_transfer = m_transfers + transfers;
}

void boot_loader::change_mood_after(int transfers, device_mood mood)
{
    const auto lock = m_device.lock();
    m_mood_change = {m_transfers + transfers, mood};
}

void boot_loader::spoil_writes(int count)
{
    const auto lock = m_device.lock();
    m_spoiled_writes = count;
}

bool boot_loader::power_on(bool into_boot_loader)
{
    if (m_transfers > m_last_transfer)
        m_last_transfer = -1;
    m_is_active = into_boot_loader || !m_has_application;
    const bool is_own_restart = std::exchange(m_is_restarting, false);
    m_after_answer.reset();
    m_answer.clear();
    m_serial_input.clear();
    on_power();
    return keeps_its_ids() ? into_boot_loader && !is_own_restart : bool(m_is_active);
}

bool boot_loader::is_cable_in()
{
    if (m_transfers == m_mood_change.first)
        m_device.set_mood(m_mood_change.second);
    if (++m_transfers <= m_last_transfer || m_last_transfer < 0)
        return true;
    m_device.take_steps({simulated_device::step::leave}, false);
    return false;
}

std::optional<bool> boot_loader::on_report(report_kind kind, int interface, const QByteArray &report)
{
    if (!is_cable_in())
        return false;
    if (m_after_answer) { // another program was quicker than the one that should read the answer
        restart(*m_after_answer);
        return false;
    }
    m_interface = interface;
    if (kind == report_kind::feature)
        m_answer.clear();
    const std::optional<bool> is_obeyed = take(kind, report);
    return m_is_active ? is_obeyed.value_or(false) : is_obeyed;
}

std::optional<QByteArray> boot_loader::on_get_feature(quint8 id, int size)
{
    if (!is_cable_in())
        return QByteArray();
    if (!m_answer.startsWith(char(id)))
        return m_is_active ? std::optional(QByteArray()) : std::nullopt;
    if (m_is_restarting || m_device.next_mood() != device_mood::well)
        return busy_answer(id).leftJustified(size, 0);
    if (m_after_answer)
        restart(*m_after_answer);
    return m_answer.leftJustified(size, 0);
}

// Over a serial port, reports and their answers are lines of hexadecimal digits.
void boot_loader::on_serial(const QByteArray &bytes)
{
    m_serial_input += bytes;
    for (int end; (end = m_serial_input.indexOf('\n')) >= 0;) {
        const QByteArray report = QByteArray::fromHex(m_serial_input.left(end));
        m_serial_input.remove(0, end + 1);
        on_report(report_kind::feature, 0, report);
        m_device.send_serial(on_get_feature(wire::byte(report, 0), 0).value_or(QByteArray()).toHex() + '\n');
    }
}

bool boot_loader::answer(const QByteArray &feature)
{
    m_answer = feature;
    return true;
}

bool boot_loader::reply(const QByteArray &input)
{
    if (m_device.next_mood() == device_mood::well)
        m_device.send('\0' + input.leftJustified(64, 0), m_interface);
    return true;
}

void boot_loader::restart(bool into_boot_loader)
{
    m_after_answer.reset();
    m_is_restarting = true;
    m_device.restart(into_boot_loader);
}

void boot_loader::erase_application()
{
    m_chips["FW"].erase();
    m_has_application = false;
}

bool boot_loader::write(const QByteArray &chip, qint64 at, const QByteArray &bytes)
{
    QByteArray stored = bytes;
    if (m_spoiled_writes > 0 && !bytes.isEmpty()) {
        --m_spoiled_writes;
        stored[0] = char(bytes[0] ^ 1);
    }
    return m_chips[chip].write(at, stored);
}

bool boot_loader::write_checked(const QByteArray &chip, qint64 at, const QByteArray &bytes)
{
    return write(chip, at, bytes) && m_chips[chip].read(at, bytes.size()) == bytes;
}

bool boot_loader::install()
{
    static std::atomic<int> finished;
    const std::optional<image_head> head = read_image_head(m_chips["FW"].content());
    if (!head || head->application.product != m_device.ids().product)
        return false;
    m_has_application = true;
    m_device.set_firmware_version(int(head->version));
    m_finishing_place = ++finished;
    return true;
}
