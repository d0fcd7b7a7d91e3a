#include "devices/base/function_report.h"

#include "devices/base/monitor_device.h"

static void on_reset_news(monitor_device_c &device, int news)
{
    enum { running = 0, done = 1, timed_out = 2, not_verified = 3, tested = 5 };
    const int type = device.product_type();
    switch (news) {
    case running:
        return log_product(type, "%1 reseting");
    case done:
        return device.finish_reset();
    case timed_out:
        log_product(type, "%1 reset timeout fail!!!");
        return device.fail_reset();
    case not_verified:
        log_product(type, "%1 Reset Data Verify Fail!!!");
        return device.fail_reset();
    case tested:
        return log_product(type, "%1 LED, Backlight and Indicator Test Finished ");
    }
}

void run_report_function(monitor_device_c &device, key_actions &keys,
    std::span<const report_function> functions, const function_report &report)
{
    constexpr int first_media_code = 33;
    const auto found = std::ranges::find(functions, report.function(), &report_function::code);
    if (found == functions.end())
        return;
    switch (found->action) {
    case report_action::change_profile:
        log_product(device.product_type(), "Device : On Profile change\ndevice = %1");
        [[fallthrough]];
    case report_action::switch_profile:
        return keys.select_profile(report.key().key);
    case report_action::reset_news:
        return on_reset_news(device, report.value());
    case report_action::open_plexa:
        return keys.open_plexa();
    case report_action::open_program:
        if (report.is_press())
            keys.open_program(report.key());
        return;
    case report_action::start_countdown:
        if (report.is_press())
            keys.start_countdown(report.key());
        return;
    case report_action::stop_countdown:
        if (report.is_press())
            keys.stop_countdown();
        return;
    case report_action::media:
        if (report.is_press())
            keys.run_media_function(report.value() - first_media_code);
        return;
    }
}
