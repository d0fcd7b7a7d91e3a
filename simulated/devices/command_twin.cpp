#include "simulated/devices/command_twin.h"

#include "foundation/product_pairs.h"
#include "products/mice/command_mouse_model.h"

command_twin::command_twin(const simulated_model &model)
    : wireless_twin(model, model.type == mouse_of(model.type) ? way::cable : way::receiver,
        unit_named<command_unit>("mouse " + QByteArray::number(mouse_of(model.type))))
    , m_first_version(firmware_version())
{
}

device_look command_twin::look_of(int type)
{
    return mouse_look(find_command_mouse_model(type)->layout(), 2);
}

int command_twin::mouse_of(int type)
{
    return find_command_mouse_model(type)->mouse.type;
}

int command_twin::receiver_of(int type)
{
    return get_partner(type);
}

QByteArray command_twin::held(const QByteArray &name) const
{
    const std::lock_guard lock(mouse().mutex);
    return mouse().memory.value(name);
}

void command_twin::hold(const QByteArray &name, const QByteArray &content)
{
    const std::lock_guard lock(mouse().mutex);
    mouse().memory[name] = content;
}

int command_twin::mouse_version() const
{
    const std::lock_guard lock(mouse().mutex);
    if (!is_receiver())
        mouse().version = firmware_version();
    return mouse().version ? mouse().version : m_first_version;
}

bool command_twin::refuse()
{
    ++m_refused;
    return false;
}

// A touch wakes it.
void command_twin::press_key(int id, bool down)
{
    set_control("Awake", 1);
    const auto device = lock();
    const std::lock_guard lock(mouse().mutex);
    if (reaches_unit())
        move_button(id - 1, down, layer_size, m_typed);
}

quint16 command_twin::media_function(int usage)
{
    enum {
        next_track = 0xB5,
        previous_track,
        stop_track,
        play_pause = 0xCD,
        mute = 0xE2,
        volume_up = 0xE9,
        volume_down,
        media_player = 0x183,
        mail = 0x18A,
        calculator = 0x192,
        file_manager = 0x194,
        search = 0x221,
        home = 0x223,
        stop_loading = 0x226,
        refresh,
        bookmarks = 0x22A
    };
    static const QMap<int, quint16> functions = {{media_player, 0x0301}, {previous_track, 0x0302},
        {next_track, 0x0303}, {play_pause, 0x0304}, {stop_track, 0x0305}, {mute, 0x0306}, {volume_up, 0x0307},
        {volume_down, 0x0308}, {home, 0x0309}, {bookmarks, 0x030A}, {search, 0x030B}, {stop_loading, 0x030C},
        {refresh, 0x030D}, {file_manager, 0x0310}, {calculator, 0x0311}, {mail, 0x0312}};
    return functions.value(usage);
}

QColor command_twin::color_at(const QByteArray &colors, int led)
{
    const QByteArray parts = colors.mid(3 * led, 3).leftJustified(3, 0);
    return {quint8(parts[0]), quint8(parts[1]), quint8(parts[2])};
}

int command_twin::next_of(int current, int direction, int count, const std::function<bool(int)> &is_there)
{
    for (int step = 1; step < count; ++step) {
        const int next = direction == cycle ? (current + step) % count : current + direction * step;
        if (next >= 0 && next < count && is_there(next))
            return next;
    }
    return current;
}

QVector<QColor> command_twin::battery_lights() const
{
    return QVector<QColor>(2, QColor::fromHsv(unit().battery * 120 / 100, 255, 255));
}
