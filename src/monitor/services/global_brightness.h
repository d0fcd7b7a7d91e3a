#pragma once

#include "contracts/lighting.h"
#include "monitor/base/service_host.h"
#include "persistence/stream.h"

// Takes the brightness of all devices from the configuration program.
class global_brightness final : public faceless_service
{
public:
    explicit global_brightness(service_host &host)
    {
        host.clients.on_command(IPC_GUI, CSC_GLOBAL_BRIGHTNESS, this, [&host](const client_request &request) {
            orva_effect_controller_i *effects = host.kernel.effect_controller();
            qint32 brightness = 0;
            if (!effects || !read_all(request.shared_data(), brightness))
                return;
            effects->set_brightness(brightness);
            effects->save_brightness();
            effects->load_brightness();
        });
    }
};
