#include "foundation/product_types.h"
#include "simulated/devices/devices.h"
#include "simulated/own_effect.h"
#include "simulated/simulated_device.h"

namespace
{
using enum report_kind;

class microphone final : public simulated_device
{
public:
    using simulated_device::simulated_device;
    ~microphone() override { unplug(); }

    QVector<QColor> lights() const override
    {
        const int bits = m_color;
        const own_effect effect{!m_is_on ? own_effect::off
                : bits >> 21 == 1        ? own_effect::breathing
                                         : own_effect::steady};
        return {effect.shown(QColor((bits >> 14 & 127) * 2, (bits >> 7 & 127) * 2, (bits & 127) * 2))};
    }

protected:
    bool on_output(int, const QByteArray &report) override
    {
        if (report.size() != 5 || report[1] != '\x80')
            return report == QByteArray::fromHex("0800000000");
        const int bits = report.mid(2).toHex().toInt(nullptr, 16);
        if (bits >> 21 <= 2)
            m_color = bits;
        else
            m_is_on = bits == 0x800000;
        return bits >> 21 <= 2 || bits == 0x800000 || bits == 0x600000;
    }

private:
    std::atomic<bool> m_is_on = false;
    std::atomic<int> m_color = 0;
};
} // namespace

std::vector<simulated_model> microphones()
{
    return {{.name = "wicka",
        .type = product::wicka_microphone,
        .interfaces = {{}, {}, {}, {{0x000C, 1, {{output, 8, 5}, {input, 8, 5}}}}},
        .look =
            [] {
                return device_look{.shape = device_look::microphone, .leds = {{{0.5, 0.45}}}};
            },
        .make = [](const simulated_model &model) { return std::make_unique<microphone>(model); }}};
}
