#include "foundation/product_pairs.h"
#include "foundation/siblings.h"
#include "simulated/audio/audio_notes.h"
#include "simulated/devices/devices.h"
#include "simulated/own_effect.h"
#include "simulated/wire_bytes.h"
#include "simulated/wireless_twin.h"

#include <QDateTime>
#include <QtEndian>

namespace
{
using enum report_kind;
using wire::hex;

QColor color_at(const QByteArray &report, int at)
{
    return QColor(QRgb(report.mid(at, 3).toHex().toUInt(nullptr, 16)));
}

QString sound_note(int product_id)
{
    const settings_file notes = audio_notes(QString::number(product_id));
    QStringList bands;
    for (int band = 1; band <= 10; ++band)
        bands += notes.plain_value(QString("eq_%1").arg(band), 0).toString();
    return QString("Surround %1, equalizer %2")
        .arg(notes.plain_value("surround_headphone_status").toInt() ? "on" : "off", bands.join(' '));
}

// Its LED shows what came last, from the SDK or in a report.
class usb_headset final : public simulated_device
{
public:
    using simulated_device::simulated_device;
    ~usb_headset() override { unplug(); }

    QVector<QColor> lights() const override
    {
        return {QColor(audio_notes(QString::number(ids().product)).plain_value("led").toUInt())};
    }
    QString note() const override { return sound_note(ids().product); }

protected:
    bool on_output(int, const QByteArray &report) override
    {
        m_is_asked_for_version = report.startsWith(hex("a10101"));
        if (!report.startsWith('\xFF'))
            return true;
        audio_notes(QString::number(ids().product))
            .set_plain_value("led", color_at(report, 4).rgb() & 0xFFFFFF);
        return report.size() == 16 && report.startsWith(hex("ff040000"));
    }

    QByteArray on_get_input(int, quint8, int size) override
    {
        const QByteArray answer = hex("a1010100") + wire::bcd_version(firmware_version());
        return m_is_asked_for_version ? answer.leftJustified(size, 0) : QByteArray();
    }

private:
    bool m_is_asked_for_version = false;
};

struct headset_unit : wireless_unit {
    std::atomic<int> version = 105;
};

// Dongle, dock or cable. Commands and answers stand here without the report's id.
class headset_receiver : public wireless_twin
{
public:
    explicit headset_receiver(const simulated_model &model)
        : wireless_twin(model, is_cable(model.type) ? way::cable : way::receiver,
            unit_named<headset_unit>(
                "headset " + QByteArray::number(std::min(model.type, get_partner(model.type)))))
    {
    }

    QVector<desk_control> controls() const override
    {
        return wireless_twin::controls()
            + QVector<desk_control>(is_receiver(), {"Old firmware", version() < 105});
    }

    void set_control(const QString &name, int value) override
    {
        name == "Old firmware" ? void(version() = value ? 104 : 105)
                               : wireless_twin::set_control(name, value);
    }

protected:
    virtual bool on_command(const QByteArray &command) = 0; // false: there is none such

    bool on_output(int, const QByteArray &report) override
    {
        const QByteArray command = report.mid(1);
        if (command.size() != 64)
            return false;
        if (command.startsWith(hex("820406")) || (command.startsWith(hex("820306")) && reaches_unit()))
            return say(command.left(1) + char(command[1] | 0x80) + hex("06000000")
                + QByteArray::number(command[1] == 4 ? firmware_version() : version().load()));
        return on_command(command);
    }

    bool say(const QByteArray &answer)
    {
        send(('\0' + answer).leftJustified(65, 0));
        return true;
    }

    char level() const { return char((unit().battery + 19) / 20); }
    std::atomic<int> &version() const { return static_cast<headset_unit &>(unit()).version; }

private:
    static bool is_cable(int type) { return get_rival(type) && !is_preferred_to_rival(type); }
};

class ixu_air final : public headset_receiver
{
public:
    using headset_receiver::headset_receiver;
    ~ixu_air() override { unplug(); }

    void set_firmware_version(int number) override
    {
        headset_receiver::set_firmware_version(number);
        if (!is_receiver())
            version() = number;
    }

    QString note() const override { return sound_note(ids().product); }
    QStringList buttons() const override { return {"Sidetone up", "Sidetone down"}; }

    void press(const QString &name, bool is_down) override
    {
        if (is_down)
            say(hex(name.endsWith("up") ? "e206030001" : "e206030002"));
    }

    QVector<QColor> lights() const override
    {
        const auto lock = this->lock();
        const int steps = std::max(m_shown.size() / 3, 1);
        const int step = m_period ? int(QDateTime::currentMSecsSinceEpoch() / m_period % steps) : 0;
        return {reaches_unit() ? color_at(m_shown, 3 * step) : QColor(Qt::black)};
    }

private:
    bool on_command(const QByteArray &command) override
    {
        const auto is = [&](const char *head) { return command.startsWith(hex(head)); };
        if (is("820301") && !is_receiver()) {
            const int version = firmware_version();
            return say(
                hex("828301000000") + char(version / 100) + char(version / 10 % 10) + char(version % 10));
        }
        if (is("a104064f"))
            return say(hex("a18406004f") + char(reaches_unit() ? 5 : 0));
        if (is("8a0706"))
            return !reaches_unit() || say(hex("8a830600") + level());
        if (is("ff02"))
            m_colors.clear();
        else if (is("ff03"))
            m_period = command[2] ? qFromLittleEndian<quint16>(command.constData() + 5) : 0;
        else if (is("ff04"))
            m_colors += command.mid(4, 12);
        else if (is("ff01"))
            m_shown = m_colors;
        else if (is("bb070604"))
            return quint8(command[4]) <= 23;
        else
            return std::ranges::any_of(
                std::array{"e0070600", "e0040600", "dd07060d", "a107064a", "b8040601", "a1040654"}, is);
        return true;
    }

    void on_unit_changed(change what) override
    {
        say(hex(what != change::link ? "8a830600" : reaches_unit() ? "e6060300" : "e6060400") + level());
    }

    QByteArray m_colors, m_shown;
    int m_period = 0;
};

class qir final : public headset_receiver
{
public:
    using headset_receiver::headset_receiver;
    ~qir() override { unplug(); }

    QStringList buttons() const override { return {"Dial up", "Dial down"}; }

    void press(const QString &name, bool is_down) override
    {
        if (is_down)
            say(hex(name.endsWith("up") ? "e2060300010001" : "e2060300020001"));
    }

    QVector<desk_control> controls() const override
    {
        return headset_receiver::controls() + QVector<desk_control>(is_dock(), {"Docked", m_is_docked})
            + QVector<desk_control>{{"Own wave", m_has_own_wave}};
    }

    void set_control(const QString &name, int value) override
    {
        if (name == "Docked")
            m_is_docked = value;
        else if (name == "Own wave")
            m_has_own_wave = value;
        else
            headset_receiver::set_control(name, value);
    }

    QString note() const override
    {
        const settings_file notes = audio_notes(is_max() ? "QIR MAX AIR" : "QIR PRO AIR");
        return QString("Bass %1, treble %2, mix %3")
            .arg(notes.plain_value("1_4_0").toString(), notes.plain_value("1_7_0").toString(),
                notes.plain_value("1_2772_1").toString());
    }

    QVector<QColor> lights() const override
    {
        const auto lock = this->lock();
        QVector<QColor> colors;
        for (const int place : QVector{0, 1, 10, 11, 12}.mid(0, is_dock() ? 5 : 2)) {
            const light &told = place < 10 ? m_own_light : m_dock_light;
            const own_effect effect{told.is_fed ? own_effect::steady : own_effect::of_mode(told.mode)};
            colors += effect.shown(color_at(told.colors, 4 + 3 * place), colors.size() / 5.0);
        }
        return colors;
    }

private:
    struct light {
        int mode = 10;
        bool is_fed = false;
        QByteArray colors = {};
    };

    bool is_max() const
    {
        return !is_like(model().type, {product::qir_pro_air, product::qir_pro_air_dongle});
    }
    bool is_dock() const { return is_max() && is_receiver(); }
    bool reaches_headset() const { return reaches_unit() && !m_is_docked; }

    static bool light_up(light &light, const QByteArray &command)
    {
        if (command.startsWith(hex("fe01")))
            light.mode = command[5];
        else if (command.startsWith(hex("fe02")))
            light.is_fed = command[4];
        else if (command.startsWith(hex("fe03")))
            light.colors = command;
        else
            return command.startsWith(hex("fe04"));
        return true;
    }

    bool on_command(const QByteArray &command) override
    {
        const auto is = [&](const char *head) { return command.startsWith(hex(head)); };
        if (!is_receiver()
            && command.mid(1, 2) == hex("0301")) // steps of a firmware update, without an answer
            return true;
        if (is("a104064f01"))
            return say(hex("a18406004f") + char(reaches_headset() ? 5 : 0));
        if (is("a1040658"))
            return is_dock() && say(hex("a1840600") + char(m_is_docked));
        if (is("a1070620"))
            return say(hex("a18306000000000000") + char(!m_has_own_wave));
        if (is("a1040650"))
            return say(hex("a184060000") + char(reaches_unit() ? 2 : 0));
        if (is("8a070601")) { // 4100 mV; the dock tells elsewhere than the others whether the headset charges
            QByteArray answer = hex("8a830600") + level() + hex("00 0410 0000 00");
            answer[is_dock() ? 5 : 10] = unit().has_cable;
            return !reaches_unit() || say(answer);
        }
        if (std::ranges::any_of(
                std::array{"dd07060d", "a1070603", "b8070607", "a1040660", "a1070660", "a1040661"}, is))
            return say(command.left(1) + hex("8306"));
        return light_up(m_dock_light, command) && (!reaches_headset() || light_up(m_own_light, command));
    }

    std::atomic<bool> m_is_docked = false, m_has_own_wave = false;
    light m_own_light, m_dock_light; // the headset and its dock
};

template <class Twin>
simulated_model model_of(
    const char *name, int type, int leds, const std::vector<simulated_interface> &interfaces)
{
    std::vector<device_look::led> places = {
        {{0.15, 0.65}}, {{0.85, 0.65}}, {{0.35, 0.95}}, {{0.5, 0.95}}, {{0.65, 0.95}}};
    places.resize(size_t(leds));
    return {.name = name,
        .type = type,
        .interfaces = interfaces,
        .release = 0,
        .look = [places] { return device_look{.shape = device_look::headset, .leds = places}; },
        .make = [](const simulated_model &model) { return std::make_unique<Twin>(model); }};
}

std::vector<simulated_interface> on_cable(quint8 id)
{
    return {{{0x000A, 0, {{feature, 3, 65}, {input, 3, 65}}}}, {}, {},
        {{0x000C, 1, {{feature, id, 65}, {output, 0xFF, 16}}}}};
}
} // namespace

std::vector<simulated_model> headsets()
{
    const std::vector<simulated_interface> receiver = {
        {{0xFF00, 1, {{feature, 0, 65}, {input, 0, 65}, {output, 0, 65}}}}, {}};
    return {
        model_of<usb_headset>("tobu_orva", product::tobu_orva, 1, on_cable(1)),
        model_of<usb_headset>("ixu_usb", product::ixu_usb, 1, on_cable(0xA1)),
        model_of<ixu_air>("ixu_air", product::ixu_air_dongle, 1, receiver),
        model_of<ixu_air>("ixu_air_headset", product::ixu_air_headset, 1, receiver),
        model_of<qir>("qir_max_air_dock", product::qir_max_air_dock, 5, receiver),
        model_of<qir>("qir_pro_air_dongle", product::qir_pro_air_dongle, 2, receiver),
        model_of<qir>("qir_max_air", product::qir_max_air, 2, receiver),
        model_of<qir>("qir_pro_air", product::qir_pro_air, 2, receiver),
    };
}
