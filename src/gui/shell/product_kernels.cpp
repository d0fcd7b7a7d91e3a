#include "gui/shell/product_kernels.h"

#include "contracts/product_modules.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"

#include <QFileInfo>

product_kernel_i *product_kernels::create(int type)
{
    const int component = get_product_component(type);
    if (!component || find(type))
        return find(type);
    entry created{.module = get_module(type)};
    if (created.module)
        created.kernel = create_component<product_kernel_i>(&m_registry, component);
    if (!created.kernel)
        return nullptr;
    return (m_kernels[type] = std::move(created)).kernel.get();
}

product_kernel_i *product_kernels::add(int type, component_ptr<product_kernel_i> kernel)
{
    return (m_kernels[type] = {.kernel = std::move(kernel)}).kernel.get();
}

product_kernel_i *product_kernels::find(int type) const
{
    const auto found = m_kernels.find(type);
    return found == m_kernels.end() ? nullptr : found->second.kernel.get();
}

QList<int> product_kernels::types() const
{
    QList<int> types;
    for (const auto &[type, entry] : m_kernels)
        types.append(type);
    return types;
}

// The suite and the product name the same number when they fit together.
bool is_module_compatible(int type)
{
    const auto read = [type](int folder) {
        return global_func_c::get_compatibility(
            global_func_c::get_product_data_path(folder) + "version.ini", type);
    };
    return !read(type).isEmpty() && read(type) == read(product::suite);
}

std::shared_ptr<loaded_module> product_kernels::get_module(int type)
{
    const int group = get_product_group(get_product_component(type));
    for (const auto &[other, entry] : m_kernels)
        if (entry.module && get_product_group(get_product_component(other)) == group)
            return entry.module;

    const QString name = global_func_c::get_dll_name(type, true).toLower();
    if (name.isEmpty())
        return {};
    if (!is_module_compatible(type)) {
        write_log(name + " not compatible");
        return {};
    }
    // Several products may lead to one file.
    const QString path = QFileInfo(global_func_c::get_dll_path(name, type)).canonicalFilePath();
    for (const auto &[other, entry] : m_kernels)
        if (entry.module && entry.module->path() == path)
            return entry.module;
    auto module = path.isEmpty() ? nullptr : std::make_shared<loaded_module>(path, &m_registry);
    return module && module->is_loaded() ? module : nullptr;
}
