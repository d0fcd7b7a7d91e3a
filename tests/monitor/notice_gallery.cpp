#include "../suite/pictures.h"
#include "contracts/audio_driver.h"
#include "devices/mice/macro_warning.h"
#include "foundation/product_registry.h"
#include "kit/style.h"
#include "monitor/kernel.h"
#include "monitor/services/battery_tip.h"
#include "monitor/services/keyboard_layout_check.h"
#include "monitor/services/mic_enable_form.h"
#include "monitor/updates/update_notice.h"
#include "persistence/product_notes.h"
#include "persistence/suite_settings.h"
#include "simulated/simulated_device.h"
#include "switched_off.h"

// Saves pictures of what the monitor shows by itself.

int main(int argc, char **argv)
{
    const gallery application(argc, argv);
    global_func_c::init();
    write_language_setting(gallery::language());
    load_style();
    const component_ptr<monitor_kernel_c> monitor(new monitor_kernel_c);
    monitor_kernel_i *kernel = monitor.get();

    battery_tip_fm_c battery(kernel, "://image/battery/Vask_Air_Notification.png");
    battery.set_battery_percent(15);
    battery.set_time_left(200);
    gallery::visit("notice_battery", [&] { battery.show(); });
    battery.set_disconnected();
    gallery::visit("notice_battery_away", [&] { battery.show(); });

    update_notify_fm_c update(kernel);
    gallery::visit("notice_update", [&] { update.show(); });
    gallery::visit("notice_level", [&] { kernel->show_value_indicator(60, 100, 0, {}); });
    product_notes(product::vask_xp_air).set_later(notes::macros_outdated, true);
    gallery::visit("notice_macros", [&] { show_warning_reset_macro(kernel, true); });

    auto *driver = query<audio_driver_notice_i>(kernel);
    gallery::visit("notice_driver_install", [&] { driver->show_install(); });
    gallery::visit("notice_driver_update", [&] { driver->show_update(); });
    gallery::visit("notice_driver_reboot", [&] { driver->show_reboot(); });

    switched_off ends;
    std::unique_ptr<mic_enable_fm_c> sound;
    const auto tell_of_sound = [&] { sound = std::make_unique<mic_enable_fm_c>(ends, "Qir Vuz Odu"); };
    ends.speaker = true;
    gallery::visit("notice_speaker_off", tell_of_sound);
    ends.microphone = true;
    gallery::visit("notice_both_off", tell_of_sound);
    ends.speaker = false;
    gallery::visit("notice_microphone_off", tell_of_sound);

    const simulated_model *model = find_simulated_model("kaldor_tkl_without_layout");
    const auto keyboard = model->make(*model);
    keyboard->plug();
    std::unique_ptr<keyboard_layout_check> layout;
    gallery::visit("notice_keyboard_layout",
        [&] { layout = std::make_unique<keyboard_layout_check>(product::kaldor_tkl, [](bool) {}); });
}
