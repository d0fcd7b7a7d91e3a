#include "kit/component_table.h"

#include "kit/drop_down.h"
#include "kit/hover_bubbles.h"
#include "kit/image_button.h"
#include "kit/info_bubble.h"
#include "kit/info_panel.h"
#include "kit/menus.h"
#include "kit/popups.h"
#include "kit/progress.h"
#include "kit/requests.h"
#include "kit/reset_to_default.h"
#include "kit/sliders.h"

static constexpr component_row rows[] = {
    {component::search_menu, make_component<standard_menu_c, true>},
    {component::standard_menu, make_component<standard_menu_c>},
    {component::menu_button_item, make_component<btn_menu_item_c>},
    {component::drop_down, make_component<combobox_fm_c>},
    {component::upward_drop_down, make_component<combobox_fm_c, true>},
    {component::slider, make_component<slider_c>},
    {component::slider_ex, make_component<slider_ex_c, Qt::Horizontal>},
    {component::equaliser_slider, make_component<slider_ex_c, Qt::Vertical>},
    {component::image_button, make_component<CScaled_Button>},
    {component::progress_bar, make_component<CProgress>},
    {component::frame_animation, make_component<animation_tool_c>},
    {component::info_bubble, make_component<ctrl_info_fm_c, callout::top>},
    {component::info_bubble_left, make_component<ctrl_info_fm_c, callout::left>},
    {component::quick_info, make_component<quick_info_fm_c>},
    {component::info_panel, make_component<info_fm_c>},
    {component::tool_tip, make_component<tool_tip_fm_c>},
    {component::reset_to_default, make_component<reset_to_default_fm_c>},
    {component::popup, make_component<generic_popup_fm_c>},
    {component::resizable_popup, make_component<generic_resizable_popup_fm_c>},
    {component::warning_popup, make_component<generic_warning_fm_c>},
    {component::request, make_component<request_fm_c>},
    {component::website, make_component<website_fm_c>},
    {component::media_player_choice, make_component<MediaSelectDialog>},
};

std::span<const component_row> kit_components()
{
    return rows;
}
