#include "monitor/services.h"

#include "audio_driver/waves_driver.h"
#include "monitor/device_commands.h"
#include "monitor/input/dinput_controller.h"
#include "monitor/input/macro_player.h"
#include "monitor/kernel.h"
#include "monitor/services/audio_driver_notices.h"
#include "monitor/services/battery_display.h"
#include "monitor/services/desktop_keys.h"
#include "monitor/services/desktop_pointer.h"
#include "monitor/services/desktop_volume.h"
#include "monitor/services/global_brightness.h"
#include "monitor/services/long_warning.h"
#include "monitor/services/mic_monitor_listener.h"
#include "monitor/services/smart_key_batteries.h"
#include "monitor/services/value_indicator.h"
#include "monitor/services/volume_news.h"
#include "monitor/updates/update_service.h"

// Each service adds its line here.
void add_services(monitor_kernel_c &kernel, std::vector<component_ptr<interface_i>> &services)
{
    service_host &host = kernel.host();
    services.emplace_back(new device_commands(host, kernel.arrival()));
    services.emplace_back(new global_brightness(host));
    services.emplace_back(new desktop_keys(host));
    services.emplace_back(new macro_player);
    services.emplace_back(
        static_cast<dinput_controller_i *>(new dinput_controller_c(query<listener_mgr_i>(&host.kernel))));
    services.emplace_back(new desktop_pointer(host));
    services.emplace_back(new volume_news(host));
    auto *volume = new desktop_volume(*query<vol_change_client_i>(&host.kernel), host.listeners);
    services.emplace_back(volume);
    auto *mic_monitor = new mic_monitor_listener_c(volume->audio());
    services.emplace_back(mic_monitor);
    services.emplace_back(new battery_display(kernel));
    services.emplace_back(new value_indicator);
    services.emplace_back(new long_warning_notice);
    auto *audio_driver = new waves_driver_c(waves_link::monitor);
    services.emplace_back(static_cast<waves_driver_i *>(audio_driver));
    services.emplace_back(new audio_driver_notices(*audio_driver, *mic_monitor, volume->audio()));
    services.emplace_back(new smart_key_batteries(host));
    services.emplace_back(new update_service(host, [&kernel] { return kernel.needs_audio_driver(); }));
}
