#include "keydeck/core/functions.h"
#include "keydeck/core/manager.h"

// Each keyboard is on a profile of its own, and says so through set_value.

namespace
{
// Lit while the keyboard says 1.
class profile_func_c final : public smart_function
{
    using smart_function::smart_function;

    bool is_active() override { return false; } // only each keyboard knows
    void on_bound(keydeck_listener_i *keyboard) override { m_is_current[keyboard] = true; }
    bool is_lit(keydeck_listener_i *keyboard) override { return m_is_current.value(keyboard); }
    void set_value(int value, keydeck_listener_i *keyboard) override
    {
        m_is_current[keyboard] = value > 0;
        refresh();
    }

    QHash<keydeck_listener_i *, bool> m_is_current;
};

// Looks like the function of the profile that the keyboard names.
class cycle_profile_func_c final : public smart_function
{
public:
    cycle_profile_func_c(const smart_key_row &row, keydeck_mgr_c &manager)
        : smart_function(row, manager)
    {
        for (int id = SKF_PROFILE1; id <= SKF_PROFILE5; ++id)
            connect(manager.find(id), &smart_function::settings_changed, this, [this] { refresh(); });
    }

private:
    bool is_active() override { return true; }
    void on_bound(keydeck_listener_i *keyboard) override { m_function_of[keyboard] = SKF_PROFILE1; }
    level_look look(keydeck_listener_i *keyboard) override
    {
        return keyboard ? m_manager.find(m_function_of[keyboard])->settings().levels.first()
                        : smart_function::look(keyboard);
    }
    void set_value(int profile, keydeck_listener_i *keyboard) override
    {
        m_function_of[keyboard] =
            profile >= 0 && profile < SKF_PROFILE5 ? SKF_PROFILE1 + profile : SKF_PROFILE1;
        refresh();
    }

    QHash<keydeck_listener_i *, int> m_function_of;
};
} // namespace

std::unique_ptr<smart_function> make_profile_function(const smart_key_row &row, keydeck_mgr_c &manager)
{
    if (row.source == function_source::profile)
        return std::make_unique<profile_func_c>(row, manager);
    return std::make_unique<cycle_profile_func_c>(row, manager);
}
