#include "utility/macro/macro_components.h"

#include "utility/macro/macro_manager.h"
#include "utility/macro/quick_recorder.h"

std::span<const component_row> macro_components()
{
    static const component_row rows[] = {
        {component::macro_manager, make_component<macro_manager_fm_c>},
        {component::macro_quick_recorder, make_component<macro_quick_recording_fm_c>},
    };
    return rows;
}
