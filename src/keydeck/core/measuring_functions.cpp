#include "keydeck/core/functions.h"
#include "keydeck/core/manager.h"

namespace
{
// Shows the level in which a value lies. A level that is not used leaves the key to the keyboard.
class measuring_function : public smart_function
{
protected:
    using smart_function::smart_function;

    bool is_active() override { return smart_function::is_active() && look(nullptr).is_used; }
    level_look look(keydeck_listener_i *) override { return settings().levels[settings().level_of(m_value)]; }
    void on_twin_state(QDataStream &data) override { data >> m_value; }

    int m_value = 0;
};

// Processor, memory, graphics card.
class load_function final : public measuring_function
{
public:
    load_function(const smart_key_row &row, keydeck_mgr_c &manager)
        : measuring_function(row, manager)
    {
        connect(&manager.meters(), &load_meters::measured, this, [this](int function, int value) {
            if (function == get_func_id() && std::exchange(m_value, value) != value)
                refresh();
        });
        connect(this, &smart_function::settings_changed, [this] {
            if (is_running())
                start_function(); // perhaps with another reading
        });
    }

private:
    void start_function() override
    {
        m_manager.meters().start(row().id, m_manager.parts().make_meter(row().id, settings().reading));
    }
    void stop_function() override { m_manager.meters().stop(row().id); }
};

// The monitor reports the charge whether or not a key shows it.
class device_battery_func_c final : public measuring_function, public battery_keydeck_function_i
{
public:
    device_battery_func_c(const smart_key_row &row, keydeck_mgr_c &manager)
        : measuring_function(row, manager)
    {
    }

private:
    void *query_interface(const guid &id) override
    {
        return find_interface<keydeck_function_i, battery_keydeck_function_i>(this, id);
    }
    void release() override { }
    int get_battery_value() override { return m_value; }

    void set_value(int value, keydeck_listener_i *keyboard) override
    {
        if (std::exchange(m_has_report, true) && value == m_value)
            return;
        m_value = value;
        smart_function::set_value(value, keyboard);
        if (value <= SKB_GONE)
            refresh();
    }

    bool is_lit(keydeck_listener_i *) override { return m_has_report && m_value != SKB_GONE; }
    level_look look(keydeck_listener_i *keyboard) override
    {
        return m_value >= SKB_CHARGING ? level_look{QColor(81, 255, 0), SKE_BREATHING}
                                       : measuring_function::look(keyboard);
    }

    bool m_has_report = false;
};
} // namespace

std::unique_ptr<smart_function> make_measuring_function(const smart_key_row &row, keydeck_mgr_c &manager)
{
    if (row.source == function_source::load)
        return std::make_unique<load_function>(row, manager);
    return std::make_unique<device_battery_func_c>(row, manager);
}
