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
