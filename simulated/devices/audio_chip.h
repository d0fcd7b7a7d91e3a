#pragma once

#include "simulated/simulated_device.h"

// The audio chip of a headset whose firmware is being written: a device of the chip's maker, which only gives
// its registers away. A request names an address and how many bytes; the next input report brings them.
class audio_chip : public simulated_device
{
public:
    explicit audio_chip(const simulated_model &model);
    ~audio_chip() override { unplug(); }

protected:
    bool on_output(int interface, const QByteArray &report) override;
    QByteArray on_get_input(int interface, quint8 id, int size) override;

private:
    bool tells_model() const;

    QMap<int, char> m_registers;
    QByteArray m_answer;
};
