#include "kit/host.h"

#include "contracts/common_data.h"
#include "contracts/ctrl_center_kernel.h"
#include "contracts/partner_devices.h"
#include "contracts/product_kernel.h"
#include "foundation/form_base.h"
#include "foundation/ui_text.h"

static comp_creator_i *component_registry;

void set_component_registry(comp_creator_i *registry)
{
    component_registry = registry;
    set_text_source([]() -> text_provider_i * {
        ctrl_center_kernel_i *kernel = get_ctrl_center();
        return kernel ? kernel->get_text_table() : nullptr;
    });
}

comp_creator_i *get_component_registry()
{
    return component_registry;
}

interface_i *get_host()
{
    return component_registry ? component_registry->get_host() : nullptr;
}

ctrl_center_kernel_i *get_ctrl_center()
{
    return query<ctrl_center_kernel_i>(get_host());
}

common_data_mgr_i *get_common_data_mgr()
{
    ctrl_center_kernel_i *kernel = get_ctrl_center();
    return kernel ? kernel->get_common_data_mgr() : nullptr;
}

orva_effect_controller_i *get_effect_controller()
{
    ctrl_center_kernel_i *kernel = get_ctrl_center();
    return kernel ? kernel->get_effect_controller() : nullptr;
}

QVector<macro_group_t> *get_common_macro_data()
{
    common_data_mgr_i *data = get_common_data_mgr();
    return data ? data->macro_groups() : nullptr;
}

parl_fx_kernel_i *get_parl_fx_kernel()
{
    constexpr int parl_fx_type = 6;
    ctrl_center_kernel_i *kernel = get_ctrl_center();
    return kernel ? query<parl_fx_kernel_i>(kernel->get_product_kernel(parl_fx_type)) : nullptr;
}

int get_current_profile_index()
{
    ctrl_center_kernel_i *kernel = get_ctrl_center();
    const auto index = quint8(kernel ? kernel->get_current_profile() : 0);
    return index == 255 ? 0 : index;
}

int get_host_language()
{
    auto *languages = query<language_listener_mgr_i>(get_host());
    return languages ? languages->get_language() : 0;
}

void attach_to_host(form_base_c *form)
{
    if (interface_i *host = get_host())
        form->attach_host(host);
    else
        form->apply_language(0);
}

void page_wheel_lock::set_locked(bool locked)
{
    if (m_locked == locked)
        return;
    m_locked = locked;
    if (ctrl_center_kernel_i *kernel = get_ctrl_center())
        kernel->set_wheel_enabled(!locked);
}
