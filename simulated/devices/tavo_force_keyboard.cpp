#include "simulated/devices/tavo_force_keyboard.h"

namespace
{
constexpr quint8 pressure_report = 0x19, key_stroke = 0xFA;
constexpr int joystick_interface = 2;

// Of its six pressure keys W, A, S and D move the stick, Q and E the triggers. A slider says how hard the
// finger presses.
class tavo_force_keyboard final : public table_keyboard
{
public:
    tavo_force_keyboard(const simulated_model &model, const table_keyboard_row &row)
        : table_keyboard(model, row)
    {
        set_factory_keys();
    }
    ~tavo_force_keyboard() override { unplug(); }

    QVector<desk_control> controls() const override { return {{"Pressure", m_pressure, 100}}; }
    void set_control(const QString &, int value) override { m_pressure = value; }

    behaviour behaviour_in(int profile) const override
    {
        behaviour all = table_keyboard::behaviour_in(profile);
        for (int key = 0; const char *name : {"Q", "W", "E", "A", "S", "D"})
            all[QByteArray("pressure_") + name] = {entry_of(key++, profile)[0]};
        return all;
    }

    void press_key(int id, bool down) override
    {
        enum mode { stick = 1, two_stages };
        const auto lock = this->lock();
        if (down)
            tell(key_stroke, 0, 1);
        const int key = QVector<int>{46, 47, 48, 68, 69, 70}.indexOf(id);
        const QByteArray entry = key < 0 ? QByteArray(11, 0) : entry_of(key, profile());
        if (entry[0] == char(stick))
            return move_stick(key, down);
        const QByteArray hotkey = entry.mid(m_pressure < 50 ? 5 : 8, 3);
        if (entry[0] == char(two_stages) && hotkey[0])
            return m_typed.hotkey(quint8(hotkey[1]), quint8(hotkey[2]), down);
        table_keyboard::press_key(id, down);
    }

    void press(const QString &button, bool down) override
    {
        const auto lock = this->lock();
        table_keyboard::press(button, down);
        if (down && button == "Reset")
            set_factory_keys();
    }

private:
    QByteArray entry_of(int key, int profile) const
    {
        return table(pressure_report, profile).mid(5 + 11 * key, 11);
    }

    void set_factory_keys()
    {
        QByteArray keys;
        for (const char *key : {"6DB80014", "6AB8001A", "6CB80008", "69B80004", "6BB80016", "68B80007"})
            keys += ('\0' + QByteArray::fromHex(key)).leftJustified(11, 0);
        keys += QByteArray::fromHex("053264").repeated(6);
        for (int profile = 0; profile < 5; ++profile)
            set_table(table(pressure_report, profile).replace(5, keys.size(), keys));
    }

    void move_stick(int key, bool down)
    {
        constexpr std::pair<int, int> ways[] = {
            {2, 1}, {1, -1}, {2, -1}, {0, -1}, {1, 1}, {0, 1}}; // axis, sign
        const auto [axis, sign] = ways[key];
        m_joystick[axis] = char(128 + (down ? sign * 127 * m_pressure / 100 : 0));
        send('\0' + m_joystick, joystick_interface);
    }

    QByteArray m_joystick = QByteArray::fromHex("80808080 00000000");
    std::atomic<int> m_pressure = 100;
};
} // namespace

simulated_model make_tavo_force_model(const table_keyboard_row &row)
{
    simulated_model model = make_model(row);
    model.interfaces.insert(
        model.interfaces.begin() + joystick_interface, {{1, 4, {{report_kind::input, 0, 9}}}});
    model.make = [row](const simulated_model &made) {
        return std::make_unique<tavo_force_keyboard>(made, row);
    };
    return model;
}
