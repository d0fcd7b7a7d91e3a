#include "dormant/gui/shared_modules.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/system_helpers.h"

void copy_shared_product_modules()
{
    using namespace product;
    constexpr std::pair<int, int> copies[] = {{brel_black, brel_white}, {halm_black, halm_white},
        {halm_black, halm_gray}, {halm_orva_gray, halm_orva_black}, {halm_orva_gray, halm_orva_white},
        {ostra, ostra_stand}, {kaldor_100_orva, kaldor_orva}, {kaldor_100_orva, kaldor_tkl}};
    const auto get_path = [](int type) {
        return global_func_c::get_dll_path(global_func_c::get_dll_name(type, true).toLower(), type);
    };
    for (const auto &[from, to] : copies)
        copy_file_over(get_path(from), get_path(to));
}
