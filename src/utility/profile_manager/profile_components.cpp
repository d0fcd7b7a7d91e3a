#include "utility/profile_manager/profile_components.h"

#include "utility/profile_manager/image_editor.h"
#include "utility/profile_manager/profile_manager.h"

std::span<const component_row> profile_components()
{
    static constexpr component_row components[] = {
        {component::profile_manager, make_component<profile_manager_c>},
        {component::image_editor, make_component<image_editor_fm_c>},
    };
    return components;
}
