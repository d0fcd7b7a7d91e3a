#pragma once

#include "simulated/firmware/flash_memory.h"
#include "simulated/simulated_device.h"
#include "simulated/wire_bytes.h"

#include <optional>

// The part of a simulated device that takes new firmware. It sees every transfer before the device's twin
// does, and while it is active it alone answers. A device whose application was erased comes up in it; one
// that was given a whole image of its own has that image's version from then on.
//
// Every device of simulated_models() has the one of its product (loader_table.cpp).
class boot_loader
{
public:
    explicit boot_loader(simulated_device &device)
        : m_device(device)
    {
    }
    virtual ~boot_loader() = default;

    // For tests. Chips are called like the keys of their images.
    QByteArray flash(const QByteArray &chip = "FW") const;
    bool is_active() const { return m_is_active; }
    int transfers() const { return m_transfers; }
    int finishing_place() const
    {
        return m_finishing_place;
    } // among all devices; 0: it never got new firmware
    void pull_cable_after(int transfers); // from now
    void change_mood_after(int transfers, device_mood mood);
    void spoil_writes(int count); // so many writes into the flash lose a bit
    void switch_on(bool on) { m_is_switched_on = on; } // the slider of a Nuvo Air, which must be off

    // For the device, which is locked. Nothing means: this is for the twin.
    bool power_on(bool into_boot_loader); // true: under the boot loader's ids
    std::optional<bool> on_report(report_kind kind, int interface, const QByteArray &report);
    std::optional<QByteArray> on_get_feature(quint8 id, int size);
    void on_serial(const QByteArray &bytes);
    virtual QByteArray on_get_input() { return {}; }

protected:
    // Whether it was obeyed, or nothing for a report that is none of the protocol.
    virtual std::optional<bool> take(report_kind kind, const QByteArray &report) = 0;
    virtual QByteArray busy_answer(quint8 id) const { return QByteArray(1, char(id)); }
    virtual bool keeps_its_ids() const { return false; }
    virtual void on_power() { }

    bool answer(const QByteArray &feature); // to be read; both give true
    bool reply(const QByteArray &input); // without an id
    void restart(bool into_boot_loader);
    void restart_after_answer(bool into_boot_loader) { m_after_answer = into_boot_loader; }

    void erase_application();
    bool write(const QByteArray &chip, qint64 at, const QByteArray &bytes); // whatever the cells then hold
    bool write_checked(const QByteArray &chip, qint64 at, const QByteArray &bytes);
    bool install(); // takes what the main flash holds, if that is firmware for this product

    simulated_device &m_device;
    QMap<QByteArray, flash_memory> m_chips;
    bool m_has_application = true;
    std::atomic<bool> m_is_switched_on = false;

private:
    bool is_cable_in();

    std::atomic<bool> m_is_active = false;
    bool m_is_restarting = false;
    std::optional<bool> m_after_answer;
    QByteArray m_answer;
    QByteArray m_serial_input;
    int m_interface = 0; // of the last report
    std::atomic<int> m_transfers = 0;
    std::atomic<int> m_finishing_place = 0;
    int m_last_transfer = -1; // before the cable goes
    std::pair<int, device_mood> m_mood_change = {-1, device_mood::well};
    int m_spoiled_writes = 0;
};
