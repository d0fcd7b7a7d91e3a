// Pictures of the lighting controls that products can place on their pages:  lighting_gallery <language>
// <folder>

#include "../suite/pictures.h"
#include "contracts/effect_setting.h"
#include "contracts/function_controls.h"
#include "contracts/preset_effects.h"
#include "control_center.h"
#include "foundation/product_registry.h"
#include "kit/style.h"
#include "utility/lighting/lighting_table.h"

struct no_client final : effect_setting_client_i {
    void *query_interface(const guid &) override { return nullptr; }
    void release() override { }
    void on_effect_changed(int) override { }
    void on_speed_changed(quint8) override { }
    void on_brightness_changed(quint8) override { }
    void on_effect_shown() override { }
    void on_effect_shown_done() override { }
    void on_settings_changed() override { }
    void on_byte_setting(quint8) override { }
    void on_block_setting(int, int) override { }
    void on_theme_changed(quint8) override { }
    void on_color_mode_changed(bool) override { }
};

struct page final : QWidget {
    page(int width, int height)
    {
        setProperty("look", "page");
        setAttribute(Qt::WA_StyledBackground);
        resize(width, height);
    }
};

static void save_preset_buttons()
{
    page host(249, 590);
    const auto buttons =
        create_component<preset_effect_btn_setting_funcs_i>(component::preset_effect_control);
    query<ctrl_funcs_i>(buttons.get())->create_panel(&host);
    buttons->set_checked_effect(preset_effect::wave);
    host.show();
    gallery::save("preset_effects", host);
}

static void save_preset_settings()
{
    using namespace preset_effect;
    for (const int effect : {off, breathing, equalizer, heat_map}) {
        page host(900, 120);
        const auto settings =
            create_component<preset_effect_setting_ex_funcs_i>(component::preset_effect_control_ex);
        query<ctrl_funcs_i>(settings.get())->create_panel(&host);
        settings->set_heatmap_key_choice(true);
        settings->set_colors({{.red = 255, .position = 0}, {.blue = 255, .position = 1}});
        settings->set_brightness(3);
        settings->set_equalizer_mode(1);
        settings->set_key_mode(1);
        settings->show_effect(effect);
        host.show();
        gallery::save(QString("preset_settings_%1").arg(effect), host);
    }
}

static void save_effect_page(const QString &name, int component, QSize size)
{
    for (const int effect : {page_effect::orva, page_effect::breathing}) {
        no_client client;
        page host(size.width(), size.height());
        const auto effects = create_component<effect_setting_i>(component);
        effects->set_client(&client);
        effects->attach(&host);
        effects->set_effects({page_effect::orva, page_effect::breathing});
        effects->set_color_selection(0x83);
        effects->set_brightness(128);
        effects->select_effect(effect);
        effects->apply_effect_layout(effect);
        effects->show_effect(effect);
        host.show();
        gallery::save(QString("%1_%2").arg(name).arg(effect), host);
    }
}

int main(int argc, char **argv)
{
    const gallery application(argc, argv);
    global_func_c::init();
    load_style();
    control_center center;
    center.set_language(gallery::language());
    for (const component_row &one : lighting_components())
        center.registry().register_factory(one.factory, one.id);

    save_preset_buttons();
    save_preset_settings();
    save_effect_page("mouse_effects", component::mouse_effect_setting, {600, 440});
    save_effect_page("keyboard_effects", component::keyboard_effect_setting, {280, 440});
}
