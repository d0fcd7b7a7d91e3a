#pragma once

#include "contracts/components.h"
#include "foundation/component_registry.h"

#include <span>

// A folder of widgets offers its components as a table; the module that holds the folder registers it.
struct component_row {
    component::id id;
    component_factory_fn factory;
};

template <class Component, auto... arguments> interface_i *make_component()
{
    auto *component = new Component(arguments...);
    return static_cast<interface_i *>(component->query_interface(interface_i::iid));
}

std::span<const component_row> kit_components();
