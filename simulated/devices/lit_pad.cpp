#include "foundation/product_types.h"
#include "simulated/behaviour.h"
#include "simulated/devices/devices.h"
#include "simulated/simulated_device.h"
#include "simulated/wire_bytes.h"

namespace
{
using enum report_kind;

// The pad shows the profile of report 2, or in the modes 9 and 11 the last frame.
class lit_pad final : public simulated_device, public behaving_twin
{
public:
    explicit lit_pad(const simulated_model &model)
        : simulated_device(model)
    {
        const QByteArray zones = QByteArray::fromHex("0a07ff0000a0ffff").repeated(2);
        set_feature(char(6) + ('\0' + zones + QByteArray(2, 0)).repeated(5));
        set_feature(QByteArray::fromHex("0200") + zones + '\0');
        set_feature(QByteArray::fromHex("04000000"));
        set_feature(QByteArray(1, 3).leftJustified(9, 0));
    }
    ~lit_pad() override { unplug(); }

    QStringList buttons() const override { return {"Brightness", "Effect"}; }

    void press(const QString &name, bool is_down) override
    {
        if (!is_down)
            return;
        const auto lock = this->lock();
        QByteArray shown = this->feature(2);
        const bool is_effect = name == "Effect";
        const int at = is_effect ? 2 : 4;
        const QByteArray steps = QByteArray::fromHex(is_effect ? "0103040a09" : "4080c0ff");
        const char next = steps[(steps.indexOf(shown.at(at)) + 1) % steps.size()];
        shown[at] = shown[at + 8] = next;
        set_feature(shown);
        set_feature(this->feature(6).replace(2 + 19 * shown.at(1), 17, shown.mid(2)));
        send(QByteArray::fromHex("0400") + char(is_effect) + next);
    }

    QVector<QColor> lights() const override
    {
        QVector<QColor> colors;
        for (const int zone : {0, 1}) {
            const int mode = this->feature(2).at(2 + 8 * zone);
            const own_led shown = m_is_driven && (mode == 9 || mode == 11)
                ? own_led::from_color(this->feature(3).mid(1 + 4 * zone, 4))
                : own_light(this->feature(2), zone);
            colors += shown.effect.shown(shown.color, zone);
        }
        return colors;
    }

    behaviour behaviour_in(int profile) const override
    {
        constexpr int size = 19;
        const QByteArray kept = this->feature(6).mid(size * profile, 1 + size); // begins as in report 2
        behaviour all;
        add_light(all, {own_light(kept, 0), own_light(kept, 1)});
        return all;
    }

protected:
    bool on_set_feature(int interface, const QByteArray &report) override
    {
        static const QMap<char, int> sizes = {{1, 3}, {2, 19}, {3, 9}, {4, 4}, {5, 3}, {6, 96}};
        if (report.size() != sizes.value(report[0])
            || ((report[0] == 2 || report[0] == 4) && quint8(report[1]) > 4))
            return false;
        if (report[0] == 1)
            m_is_driven = report[1];
        return simulated_device::on_set_feature(interface, report);
    }

    QByteArray on_get_feature(int interface, quint8 id, int size) override
    {
        return id == 1 ? ('\1' + wire::bcd_version(firmware_version())).leftJustified(size, 0)
                       : simulated_device::on_get_feature(interface, id, size);
    }

private:
    static own_led own_light(const QByteArray &profile, int zone)
    {
        const QByteArray entry = profile.mid(2 + 8 * zone, 8);
        return own_led::from_entry(entry, (13 - entry[1]) / 11.0); // the speed counts down from 12 to 2
    }

    std::atomic<bool> m_is_driven = false;
};

simulated_model pad_model(const char *name, int type)
{
    return {.name = name,
        .type = type,
        .interfaces = {{{0xFF01, 1,
                           {{feature, 1, 3}, {feature, 2, 19}, {feature, 3, 9}, {feature, 4, 4},
                               {feature, 5, 3}, {feature, 6, 96}}}},
            {}, {{0xFF02, 1, {{input, 4, 4}}}}},
        .look =
            [] {
                return device_look{.shape = device_look::pad, .leds = {{{0.1, 0.5}}, {{0.9, 0.5}}}};
            },
        .make = [](const simulated_model &model) { return std::make_unique<lit_pad>(model); }};
}
} // namespace

std::vector<simulated_model> lit_pads()
{
    return {pad_model("orva_pad", product::orva_pad), pad_model("orva_pad_wide", product::orva_pad_wide)};
}
