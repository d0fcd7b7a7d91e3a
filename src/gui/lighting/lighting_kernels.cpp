#include "gui/lighting/lighting_kernels.h"

#include "contracts/ctrl_center_kernel.h"
#include "contracts/ipc.h"
#include "contracts/lighting.h"
#include "contracts/lighting_system.h"
#include "foundation/product_types.h"
#include "foundation/share_memory.h"
#include "gui/lighting/feature_switches.h"
#include "gui/lighting/global_settings_form.h"
#include "gui/lighting/partner_devices.h"
#include "gui/lighting/supported_products_form.h"
#include "persistence/stream.h"
#include "platform/processes.h"

#include <QScopedValueRollback>

namespace
{
class orva_kernel final : public local_kernel, public orva_kernel_i
{
public:
    explicit orva_kernel(const shared_switches &switches)
        : local_kernel(product::gui_lighting)
        , m_switches(switches)
    {
        constexpr int text_global_settings = 351, text_supported_products = 3260;
        add_page(10, text_global_settings, [switches] { return new global_settings_form(*switches); });
        add_page(11, text_supported_products, [] { return new supported_products_form; });
        QObject::connect(switches.get(), &feature_switches::changed, &m_life, [this](int feature) {
            if (feature != product::gui_lighting)
                on_light_changed(); // some may have gone on in ORVA
            else if (!m_follows_devices)
                m_listeners.notify(&orva_kernel_listener_i::on_enabled_changed, is_enabled());
        });
    }

    void *query_interface(const guid &id) override
    {
        return find_interface<product_kernel_i, listener_mgr_i, orva_kernel_i>(this, id);
    }
    void release() override { delete this; }
    bool is_enabled() override { return m_switches->is_on(product::gui_lighting); }
    void set_enabled(bool is_on) override { m_switches->set(product::gui_lighting, is_on); }

    // A device may have come in ORVA, or changed to a profile with another light. It keeps that.
    void on_light_changed() override
    {
        std::optional<bool> is_any_lit;
        m_listeners.visit<orva_light_i>([&is_any_lit](orva_light_i *light) {
            if (const std::optional<bool> is_lit = light->is_in_orva())
                is_any_lit = *is_lit || is_any_lit.value_or(false);
        });
        const QScopedValueRollback no_echo(m_follows_devices, true);
        if (is_any_lit)
            m_switches->follow_devices(*is_any_lit);
    }

    void show_page(int page_id) override
    {
        on_light_changed();
        local_kernel::show_page(page_id);
    }

    bool apply() override
    {
        m_switches->apply();
        return false;
    }

    void on_monitor_record(const ipc_data_s *record) override
    {
        qint32 brightness = 0;
        if (record->command != MSC_GET_BACK_LIGHT || !read_all(read_share_memory(record->text()), brightness))
            return;
        if (orva_effect_controller_i *effects =
                get_ctrl_center() ? get_ctrl_center()->get_effect_controller() : nullptr)
            effects->set_brightness(brightness);
        m_listeners.notify(&orva_kernel_listener_i::on_brightness_changed, brightness);
    }

private:
    const shared_switches m_switches;
    bool m_follows_devices = false; // while it does, they need not hear of it
    QObject m_life;
};
} // namespace

std::vector<component_ptr<product_kernel_i>> make_lighting_kernels()
{
    const auto switches = std::make_shared<feature_switches>();
    std::vector<component_ptr<product_kernel_i>> kernels;
    if (is_wow64())
        kernels.emplace_back(new feature_kernel(alien_fx_feature, switches));
    kernels.emplace_back(new partner_devices(switches));
    kernels.emplace_back(new orva_kernel(switches));
    return kernels;
}
