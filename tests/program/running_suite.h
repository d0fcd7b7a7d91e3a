#pragma once

#include "gui/shell/control_center.h"
#include "gui/shell/loaded_module.h"
#include "gui/shell/main_window.h"
#include "kit/style.h"
#include "persistence/settings.h"
#include "persistence/suite_settings.h"
#include "tests/monitor/running_monitor.h"

// Once, before the first suite runs.
inline void prepare_suite()
{
    global_func_c::init();
    for (const char *pictures : {"resource", "plexa_resource", "plexa_resource2"})
        loaded_module(global_func_c::get_dll_path(pictures, product::suite));
    load_style();
}

// The whole suite, as its user has it: a device on the desk, the monitor behind, the window in front.
template <class Device> struct running_suite {
    explicit running_suite(const char *model, int speed = 10) // of the monitor and the device
        : device(plug(model))
        , monitor(speed)
    {
        write_setting(suite_settings_path(), "MigrationEnable", true); // no offer of the successor
        window.show();
        monitor.wait_until_it_holds_its_lock();
        center.start();
    }

    static std::unique_ptr<Device> plug(const char *model)
    {
        auto device = make_simulated<Device>(model);
        device->plug();
        return device;
    }

    bool is_page_open() // with the settings of the device
    {
        return QTest::qWaitFor(
            [this] {
                product_kernel_i *product = center.get_current_product_kernel();
                return product && product->get_product_type() == device->model().type
                    && product->is_finished() && !center.is_main_form_dark();
            },
            60000);
    }

    const std::unique_ptr<Device> device;
    running_monitor monitor;
    control_center center;
    main_window window{center};
};
