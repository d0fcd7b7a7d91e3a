#include "foundation/ini_file.h"
#include "foundation/message_center.h"
#include "foundation/product_registry.h"
#include "keydeck/core/functions.h"
#include "keydeck/core/manager.h"

namespace
{
bool is_new_version_available()
{
    const auto updates = open_ini(global_func_c::get_update_path() + "update.ini");
    const QStringList aliases = updates->childGroups();
    return std::any_of(aliases.begin(), aliases.end(), [&updates](const QString &alias) {
        const int installed =
            global_func_c::get_product_version(global_func_c::get_product_type_by_alias(alias)).toInt();
        return updates->value(alias + "/CDN").toBool()
            && installed < updates->value(alias + "/lasted_version").toInt();
    });
}

// Blinks while an update is on offer; any value starts the configuration program.
class vexlor_func_c final : public smart_function, public msg_observer_i
{
    using smart_function::smart_function;
    static constexpr uint search_has_ended = 0;

    void *query_interface(const guid &id) override
    {
        return find_interface<keydeck_function_i, msg_observer_i>(this, id);
    }
    void release() override { }

    void start_function() override
    {
        m_is_offered = is_new_version_available();
        if (message_center_i *messages = m_manager.get_message_center())
            messages->add_observer(search_has_ended, this);
    }

    void stop_function() override
    {
        if (message_center_i *messages = m_manager.get_message_center())
            messages->remove_observer(search_has_ended, this);
    }

    void on_msg_notify(uint, QByteArray) override
    {
        m_is_offered = is_new_version_available();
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
