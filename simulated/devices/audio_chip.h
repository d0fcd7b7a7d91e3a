#pragma once

#include "simulated/simulated_device.h"

// The audio chip of a headset whose firmware is being written: a device of the chip's maker, which only gives
// its registers away. A request names an address and how many bytes; the next input report brings them.
class audio_chip_registers
{
public:
    explicit audio_chip_registers(bool is_ixu);

    bool take(const QByteArray &report);
    QByteArray answer() const;

private:
    bool tells_model() const;
    void run_flash_command();

    QMap<int, char> m_registers;
    QByteArray m_flash_data; // read, and not yet fetched
    QByteArray m_answer;
};

// Such a chip that takes no firmware.
class audio_chip : public simulated_device
{
public:
    explicit audio_chip(const simulated_model &model)
        : simulated_device(model)
        , m_registers(QByteArray(model.name).startsWith("ixu"))
    {
    }
    ~audio_chip() override { unplug(); }

protected:
    bool on_output(int, const QByteArray &report) override { return m_registers.take(report); }
    QByteArray on_get_input(int, quint8, int) override { return m_registers.answer(); }

private:
    audio_chip_registers m_registers;
};
