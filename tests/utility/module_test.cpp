#include "contracts/bubbles.h"
#include "contracts/color_pickers.h"
#include "contracts/dpi_switcher.h"
#include "contracts/drop_down.h"
#include "contracts/effect_setting.h"
#include "contracts/function_controls.h"
#include "contracts/image_button.h"
#include "contracts/key_assignment.h"
#include "contracts/macro_manager.h"
#include "contracts/menus.h"
#include "contracts/microphone.h"
#include "contracts/popups.h"
#include "contracts/preset_effects.h"
#include "contracts/profile_manager.h"
#include "contracts/progress.h"
#include "contracts/sliders.h"
#include "foundation/component_registry.h"
#include "foundation/language.h"
#include "foundation/listener.h"

#include <QLibrary>
#include <QtTest>

static const std::map<int, std::vector<guid>> faces_by_number = {
    {0x0101, {ctrl_funcs_i::iid, value_ctrl_funcs_i::iid}},
    {0x0201, {ctrl_funcs_i::iid, value_ctrl_funcs_i::iid, pointer_speed_ctrl_funcs_i::iid}},
    {0x0301, {ctrl_funcs_i::iid, value_ctrl_funcs_i::iid, v_scroll_ctrl_funcs_i::iid}},
    {0x0401, {slider_i::iid}},
    {0x0501, {ctrl_funcs_i::iid, value_ctrl_funcs_i::iid}},
    {0x0601, {ctrl_funcs_i::iid, value_ctrl_funcs_i::iid, ctrl_funcs_box_fm_event_client_i::iid}},
    {0x0701, {menu_i::iid, standard_menu_i::iid, menu_item_i::iid}},
    {0x0801, {assign_short_cut_fm_i::iid}},
    {0x0901, {macro_mgr_fm_i::iid}},
    {0x0A01, {create_timer_fm_i::iid}},
    {0x0B01, {edit_timer_fm_i::iid}},
    {0x0C01, {select_player_fm_i::iid}},
    {0x0D01, {ctrl_info_fm_i::iid}},
    {0x0E01, {quick_info_fm_i::iid}},
    {0x0F01, {ctrl_funcs_i::iid, adv_sen_ctrl_funcs_i::iid}},
    {0x1001, {ctrl_funcs_i::iid, value_ctrl_funcs_i::iid}},
    {0x1101, {ctrl_funcs_i::iid}},
    {0x1201, {ctrl_funcs_i::iid, sound_feedback_ctrl_funcs_i::iid}},
    {0x1301, {profile_mgr_i::iid}},
    {0x1401, {ctrl_funcs_i::iid, character_repeat_ctrl_funcs_i::iid}},
    {0x1501, {image_editor_window_i::iid}},
    {0x1601, {info_fm_i::iid}},
    {0x1701, {tool_tip_fm_i::iid}},
    {0x1801, {menu_i::iid, standard_menu_i::iid, menu_item_i::iid}},
    {0x1901, {menu_button_item_i::iid, menu_item_i::iid}},
    {0x1A01, {combobox_fm_i::iid}},
    {0x1B01, {generic_popup_fm_i::iid}},
    {0x1C01, {request_fm_i::iid}},
    {0x1D01, {scaled_button_i::iid}},
    {0x1E01, {reset_to_default_fm_i::iid}},
    {0x1F01, {ctrl_funcs_i::iid, caps_lock_ctrl_funcs_i::iid}},
    {0x2001, {ctrl_funcs_i::iid, fn_ctrl_funcs_i::iid}},
    {0x2201, {ctrl_funcs_i::iid, screen_saver_ctrl_funcs_i::iid}},
    {0x2401, {ctrl_funcs_i::iid, led_fb_ctrl_funcs_i::iid}},
    {0x2501, {open_website_fm_i::iid}},
    {0x2601, {custom_dpi_fm_i::iid}},
    {0x2701, {slider_ex_i::iid}},
    {0x2801, {ctrl_funcs_i::iid, value_ctrl_funcs_i::iid}},
    {0x2901, {macro_quick_recording_fm_i::iid}},
    {0x2A01, {ctrl_funcs_box_fm_i::iid}},
    {0x2B01, {ctrl_info_fm_i::iid}},
    {0x2C01, {ctrl_funcs_i::iid, key_assignment_ctrl_funcs_i::iid}},
    {0x2D01, {generic_warning_fm_i::iid}},
    {0x2E01, {mosue_btn_warning_fm_i::iid}},
    {0x2F01, {preset_effect_btn_setting_funcs_i::iid, ctrl_funcs_i::iid}},
    {0x3001, {ctrl_funcs_i::iid, sound_feedback_ctrl_funcs_i::iid, sound_feedback_ex_ctrl_funcs_i::iid}},
    {0x3101, {ctrl_funcs_i::iid, led_fb_ex_ctrl_funcs_i::iid}},
    {0x3201, {preset_effect_setting_ex_funcs_i::iid, ctrl_funcs_i::iid}},
    {0x3301, {ctrl_funcs_i::iid, angle_snapping_ctrl_funcs_i::iid}},
    {0x3401, {ctrl_funcs_i::iid, debounce_time_ctrl_funcs_i::iid}},
    {0x3501, {eq_slider_ex_i::iid, slider_ex_i::iid}},
    {0x3601, {progress_i::iid}},
    {0x3701, {btn_color_picker_i::iid}},
    {0x3801, {effect_setting_i::iid}},
    {0x3901, {effect_setting_i::iid}},
    {0x3A01, {btn_color_picker_ex_i::iid}},
    {0x3B01, {combobox_fm_i::iid}},
    {0x3C01, {ctrl_funcs_i::iid, led_fb_ex_ctrl_funcs_i::iid}},
    {0x3D01,
        {ctrl_funcs_i::iid, dpi_switcher_ex_ctrl_funcs_i::iid, dpi_switcher_ex_ctrl_funcs_attribute_i::iid}},
    {0x3E01, {animation_tool_i::iid}},
    {0x3F01, {ctrl_funcs_i::iid, debounce_time_ctrl_funcs_i::iid}},
    {0x4001, {ctrl_funcs_i::iid, key_assignment_ctrl_funcs_ex_i::iid}},
    {0x4101, {profile_color_indicator_window_i::iid}},
    {0x4201, {ctrl_funcs_i::iid, debounce_time_ctrl_funcs_i::iid}},
    {0x4301, {wireless_pair_fm_i::iid}},
    {0x4401, {generic_resizable_popup_fm_i::iid}},
    {0x4501, {mic_recorder_i::iid}},
    {0x4601, {ctrl_funcs_i::iid}},
    {0x4701, {btn_color_picker_i::iid}},
    {0x4801, {ctrl_funcs_i::iid, debounce_time_ctrl_funcs_i::iid}},
};

// The module as a program meets it: loaded by name, its components known by number alone.
class module_test : public QObject
{
    Q_OBJECT
private slots:
    void the_module_offers_all_70_components_until_it_leaves()
    {
        QLibrary module(SUITE_FOLDER "/libutility.so");
        const auto init = reinterpret_cast<void (*)(comp_creator_i *)>(module.resolve("init_module"));
        const auto exit = reinterpret_cast<void (*)()>(module.resolve("exit_module"));
        QVERIFY2(init && exit, qPrintable(module.errorString()));
        init(nullptr);
        exit();

        comp_creator_c registry;
        init(&registry);
        QCOMPARE(faces_by_number.size(), 70u);
        QVERIFY(!registry.has_factory(0x2101) && !registry.has_factory(0x2301));
        for (const auto &[id, faces] : faces_by_number) {
            const auto component = create_component<interface_i>(&registry, id);
            QVERIFY2(component, qPrintable(QString::number(id, 16)));
            std::vector<guid> expected = faces;
            expected.push_back(interface_i::iid);
            if (faces[0] == ctrl_funcs_i::iid)
                expected.insert(expected.end(), {listener_mgr_i::iid, ctrl_funcs_box_fm_client_i::iid});
            for (const guid &face : expected)
                QVERIFY2(component->query_interface(face), qPrintable(QString::number(id, 16)));
        }
        exit();
        for (int id = 0x0101; id <= 0x4801; id += 0x100)
            QVERIFY(!registry.has_factory(id));
    }
};

QTEST_MAIN(module_test)
#include "module_test.moc"
