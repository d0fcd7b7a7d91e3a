#include "devices/base/wireless_link.h"

#include "contracts/ipc.h"
#include "foundation/product_registry.h"
#include "persistence/product_notes.h"

wireless_link::wireless_link(monitor_device_c &device, link_rules rules)
    : m_device(device)
    , m_rules(std::move(rules))
    , m_poll(
          device, m_rules.ask, [this](std::optional<bool> told) { set_linked(told.value_or(m_is_linked)); })
    , m_is_linked(!m_rules.ask)
{
    if (m_rules.pair)
        device.on_command(
            CSC_BLUETOOTH_PAIR, [this](const QByteArray &) { m_device.worker().run(m_rules.pair); });
}

void wireless_link::start()
{
    m_stage = stage::asking;
    if (m_rules.ask)
        m_poll.ask_now();
    else
        set_linked(true);
}

void wireless_link::set_linked(bool is_linked)
{
    const bool is_change = std::exchange(m_is_linked, is_linked) != is_linked;
    const bool has_missed_read =
        is_change && m_stage == stage::served && m_device.is_ready() && !m_device.has_read_all();
    if (is_linked && (m_stage == stage::asking || m_stage == stage::waiting || has_missed_read)) {
        m_stage = stage::served;
        if (has_missed_read) // what else it has missed comes first: the read would undo it
            m_device.set_reaches_unit(true);
        m_device.start_first_read();
        schedule();
    } else if (m_stage == stage::asking) {
        m_stage = stage::waiting;
        m_device.wait_for_unit();
        schedule();
    }
    if (is_change && m_rules.on_change)
        m_rules.on_change(is_linked);
    if (m_rules.ask)
        m_device.set_reaches_unit(is_linked);
}

void wireless_link::set_paused(bool is_paused)
{
    m_is_paused = is_paused;
    schedule();
}

void wireless_link::schedule()
{
    const int period = m_stage == stage::served ? m_rules.period
        : m_stage == stage::waiting             ? m_rules.period_at_first
                                                : 0;
    if (m_rules.ask && period && !m_is_paused)
        m_poll.start(period);
    else
        m_poll.stop();
}

bool wireless_link::note_unit_version(std::optional<int> version)
{
    const int unit = get_partner(m_device.product_type());
    const int supported = global_func_c::get_firmware_ini_version(unit);
    product_notes noted(m_device.product_type());
    if (!version && noted.get(notes::mouse_check) != 1)
        return false;
    const int known = version ? *version : noted.get(notes::mouse_version);
    const bool is_supported = !supported || known == supported;
    noted.set(notes::mouse_version, known); // before the device list, with which the window reads it
    noted.set(notes::mouse_check, is_supported);
    if (known < supported)
        m_device.firmware().offer_update(unit);
    return is_supported;
}

void wireless_link::note_absent_unit()
{
    if (product_notes(m_device.product_type()).get(notes::mouse_check) < 0)
        note_unit_version(global_func_c::get_firmware_ini_version(get_partner(m_device.product_type())));
}
