#pragma once

#include "contracts/components.h"
#include "foundation/component_registry.h"

#include <QVector>

class common_data_mgr_i;
class ctrl_center_kernel_i;
class form_base_c;
class orva_effect_controller_i;
class parl_fx_kernel_i;
struct macro_group_t;

// The way from a widget to the program around it. Any part may be missing, as in small programs without
// a control centre: then pointers are null and texts empty.

// Every program or module says once, at its start, which registry it uses. Texts come from there too.
void set_component_registry(comp_creator_i *registry);
comp_creator_i *get_component_registry();

interface_i *get_host(); // what forms attach to
ctrl_center_kernel_i *get_ctrl_center();
common_data_mgr_i *get_common_data_mgr();
orva_effect_controller_i *get_effect_controller();
QVector<macro_group_t> *get_common_macro_data();
parl_fx_kernel_i *get_parl_fx_kernel();
int get_current_profile_index(); // 0 when there is none
int get_host_language(); // English when there is none

// The last step of every form's constructor: the form follows the host's language, if there is a host.
void attach_to_host(form_base_c *form);

template <class Interface> component_ptr<Interface> create_component(int id)
{
    return create_component<Interface>(get_component_registry(), id);
}

// Keeps the mouse wheel from scrolling the page under a bubble. Lets go when it is destroyed.
class page_wheel_lock
{
public:
    page_wheel_lock() = default;
    ~page_wheel_lock() { set_locked(false); }
    Q_DISABLE_COPY(page_wheel_lock)

    void set_locked(bool locked);

private:
    bool m_locked = false;
};
