#include "foundation/product_types.h"
#include "simulated/behaviour.h"
#include "simulated/devices/devices.h"
#include "simulated/devices/radio_mouse.h"
#include "simulated/wire_bytes.h"

namespace
{
// The dock of the Vask XP Air. It shows the profile of report 2, or the last frame while report 1 says so. Up
// to version 1.09 an LED also needs effect 9 for that.
class charging_dock final : public simulated_device, public behaving_twin
{
public:
    explicit charging_dock(const simulated_model &model)
        : simulated_device(model)
    {
        set_feature(QByteArray::fromHex("0200") + QByteArray::fromHex("0a12fa00ff0000ff").repeated(4)
            + QByteArray(5, 0));
        set_feature(QByteArray(1, 3).leftJustified(17, 0));
    }
    ~charging_dock() override { unplug(); }

    QVector<desk_control> controls() const override { return {{"Mouse on it", m_mouse->is_on_dock}}; }
    void set_control(const QString &, int value) override { m_mouse->is_on_dock = value; }

    QVector<QColor> lights() const override
    {
        QVector<QColor> colors;
        for (int led = 0; led < led_count; ++led) {
            const bool is_fed = m_is_fed && (entry(led).at(0) == 9 || firmware_version() > 109);
            const own_led shown =
                is_fed ? own_led::from_color(feature(3).mid(1 + 4 * led, 4)) : own_light(led);
            colors += shown.effect.shown(shown.color, double(led) / led_count);
        }
        return colors;
    }

    behaviour behaviour_in(int) const override // the computer keeps the profiles
    {
        QVector<own_led> leds;
        for (int led = 0; led < led_count; ++led)
            leds += own_light(led);
        behaviour all;
        add_light(all, leds);
        return all;
    }

protected:
    bool on_set_feature(int interface, const QByteArray &report) override
    {
        const QMap<char, int> sizes = {{1, 8}, {2, 39}, {3, 17}, {8, firmware_version() > 112 ? 4 : 0}};
        if (report.size() != sizes.value(report[0]))
            return false;
        if (report[0] == 1)
            m_is_fed = report[1] && report[2];
        return simulated_device::on_set_feature(interface, report);
    }

    QByteArray on_get_feature(int interface, quint8 id, int size) override
    {
        return id == 1 ? ('\1' + wire::bcd_version(firmware_version())).leftJustified(size, 0)
                       : simulated_device::on_get_feature(interface, id, size);
    }

private:
    static constexpr int led_count = 4;

    QByteArray entry(int led) const { return feature(2).mid(2 + 8 * led, 8); }

    own_led own_light(int led) const { return own_led::from_entry(entry(led), entry(led)[1] / 25.0); }

    const std::shared_ptr<radio_unit> m_mouse = radio_unit::of(product::vask_xp_air);
    std::atomic<bool> m_is_fed = false;
};
} // namespace

std::vector<simulated_model> charging_docks()
{
    constexpr auto feature = report_kind::feature;
    return {{.name = "xp_air_dock",
        .type = product::vask_xp_air_dock,
        .interfaces = {{{0xFF01, 1, {{feature, 1, 8}, {feature, 2, 39}, {feature, 3, 17}, {feature, 8, 4}}}},
            {}, {{0xFF02, 1, {{report_kind::input, 4, 4}}}}},
        .look =
            [] {
                return device_look{.shape = device_look::dock,
                    .leds = {{{0.2, 0.7}}, {{0.2, 0.3}}, {{0.8, 0.3}}, {{0.8, 0.7}}}};
            },
        .make = [](const simulated_model &model) { return std::make_unique<charging_dock>(model); }}};
}
