#pragma once

#include "contracts/product_kernel.h"
#include "foundation/component_registry.h"
#include "gui/shell/loaded_module.h"

#include <QList>

bool is_module_compatible(int type); // with this version of the suite

// The kernels of the products, and the modules that they come from. A module is started for its first kernel
// and ended after its last.
class product_kernels
{
public:
    explicit product_kernels(comp_creator_c &registry)
        : m_registry(registry)
    {
    }

    product_kernel_i *create(int type); // null, with a line in the log, without a fitting module
    product_kernel_i *add(int type, component_ptr<product_kernel_i> kernel); // it needs no module
    void remove(int type) { m_kernels.erase(type); }
    product_kernel_i *find(int type) const;
    QList<int> types() const; // ascending

private:
    struct entry { // the kernel goes before its module
        std::shared_ptr<loaded_module> module;
        component_ptr<product_kernel_i> kernel;
    };

    std::shared_ptr<loaded_module> get_module(int type);

    comp_creator_c &m_registry;
    std::map<int, entry> m_kernels;
};
