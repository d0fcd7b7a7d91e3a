#include "contracts/monitor_kernel.h"
#include "foundation/message_center.h"
#include "foundation/product_registry.h"
#include "keydeck/core/functions.h"
#include "keydeck/core/manager.h"
#include "updates/update_list.h"

namespace
{
bool is_any_update_pending()
{
    return std::ranges::any_of(read_update_list(), &update_entry::is_pending);
}

// Blinks while an update is on offer; any value starts the configuration program.
class vexlor_func_c final : public smart_function, public msg_observer_i
{
    using smart_function::smart_function;

    void *query_interface(const guid &id) override
    {
        return find_interface<keydeck_function_i, msg_observer_i>(this, id);
    }
    void release() override { }

    void start_function() override
    {
        m_is_offered = is_any_update_pending();
        if (message_center_i *messages = m_manager.get_message_center())
            messages->add_observer(updates_are_known, this);
    }

    void stop_function() override
    {
        if (message_center_i *messages = m_manager.get_message_center())
            messages->remove_observer(updates_are_known, this);
    }

    void on_msg_notify(uint, QByteArray) override
    {
        m_is_offered = is_any_update_pending();
        refresh();
    }

    void set_value(int value, keydeck_listener_i *keyboard) override
    {
        smart_function::set_value(value, keyboard);
        start_program("Vexlor_Plexa");
    }

    bool is_lit(keydeck_listener_i *) override { return m_is_offered; }

    bool m_is_offered = false;
};
} // namespace

std::unique_ptr<smart_function> make_update_function(const smart_key_row &row, keydeck_mgr_c &manager)
{
    return std::make_unique<vexlor_func_c>(row, manager);
}
