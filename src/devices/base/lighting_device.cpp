#include "devices/base/lighting_device.h"

#include "foundation/custom_event.h"
#include "foundation/product_registry.h"
#include "persistence/stream.h"

namespace
{
constexpr int frame_event = 1008;

class frame_receiver final : public QObject
{
public:
    explicit frame_receiver(orva_device_base_c::frame_handler on_frame)
        : m_on_frame(std::move(on_frame))
    {
    }

protected:
    void customEvent(QEvent *event) override
    {
        orva_device_base_c::zone_map frame;
        if (event->type() == frame_event
            && read_all(static_cast<custom_event_c *>(event)->payload.toByteArray(), frame))
            m_on_frame(frame);
    }

private:
    const orva_device_base_c::frame_handler m_on_frame;
};

zone_grid make_grid(int columns, int rows, bool enabled)
{
    lighting_effect_t cell;
    cell.color = to_image(Qt::red);
    cell.mark = 1;
    cell.level = 255;
    cell.enabled = enabled;
    return zone_grid(columns, QVector<lighting_effect_t>(rows, cell));
}
} // namespace

orva_device_base_c::orva_device_base_c(interface_i &device, int product_type, frame_handler on_frame)
    : m_device(device)
    , m_product_type(product_type)
    , m_receiver(new frame_receiver(std::move(on_frame)))
{
}

orva_device_base_c::~orva_device_base_c() = default;

int orva_device_base_c::frame_event_type()
{
    return frame_event;
}

void orva_device_base_c::set_counts(int leds, int zones)
{
    m_led_count = leds;
    m_zone_count = zones;
}

// --- zones ---

void orva_device_base_c::build_key_layout(int zone, int columns, int rows)
{
    m_zones[zone] = make_grid(columns, rows, true);
}

lighting_effect_t *orva_device_base_c::cell(int zone, int column, int row)
{
    const auto grid = m_zones.find(zone);
    const bool is_there = grid != m_zones.end() && column >= 0 && column < grid->size() && row >= 0
        && row < grid->at(column).size();
    return is_there ? &(*grid)[column][row] : nullptr;
}

void orva_device_base_c::move_key_to_zone(int zone, int column, int row)
{
    for (const int other : m_zones.keys())
        if (lighting_effect_t *key = other == -1 ? nullptr : cell(other, column, row))
            key->enabled = false;
    if (!m_zones.contains(zone))
        m_zones[zone] = make_grid(zone_columns(-1), zone_rows(-1), false);
    if (lighting_effect_t *key = cell(zone, column, row))
        key->enabled = true;
}

void orva_device_base_c::offer_effects(std::initializer_list<page_effect::id> modes)
{
    static const QMap<int, int> usual = {
        {page_effect::fully_lit, orva_effect::fully_lit},
        {page_effect::blinking, orva_effect::blinking},
        {page_effect::breathing, orva_effect::breath},
        {page_effect::heartbeat, orva_effect::heartbeat},
        {page_effect::snake, orva_effect::snake},
        {page_effect::color_breathing, orva_effect::spreading_breath},
        {page_effect::color_heartbeat, orva_effect::heartbeat_from_middle},
        {page_effect::orva, orva_effect::spatial},
        {page_effect::color_wave, orva_effect::wave},
        {page_effect::cycle_fully_lit, orva_effect::cycle_fully_lit},
        {page_effect::cycle_breathing, orva_effect::cycle_breathing},
        {page_effect::cycle_heartbeat, orva_effect::cycle_heartbeat},
        {page_effect::fade, orva_effect::fade},
        {page_effect::ripple, orva_effect::ripple},
        {page_effect::battery, orva_effect::battery_indication},
    };
    for (const int mode : modes)
        set_mode_effect_id(mode, usual[mode]);
}

QColor get_light(const lighting_effect_t &cell)
{
    const QColor color = to_color(cell.color);
    const auto part = [&color](int value) { return value * color.alpha() / 255; };
    return QColor(part(color.red()), part(color.green()), part(color.blue()));
}
