#include "devices/keyboards/led_channel.h"

#include "devices/base/monitor_device.h"
#include "foundation/bytes.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "platform/clock.h"

struct led_channel::handle {
    const int product_type;
    const address where;
    hid_device *leds = nullptr;
    QByteArray waiting = {}; // the newest frame, until there is a way to send it

    bool open(device_link &device, bool is_last_try)
    {
        if (leds) // since before a reset
            return true;
        leds = device.open_more(maker_vendor_id, global_func_c::get_pid(product_type), where.usage,
            where.usage_page, where.interface_number, 1);
        if (!leds && !is_last_try)
            return false;
        log_product(product_type, leds ? where.opened_text : "Open %1 LED direct control handle failed");
        log_product(product_type, "Prepare start %1 LED thread.");
        if (!leds && where.logs_dropping)
            write_log("Update led function failed, led control handle didn't exist.");
        send(device, std::exchange(waiting, {}));
        return leds;
    }

    // A piece that fails is not repeated: the next frame follows soon.
    void send(device_link &device, const QByteArray &frame)
    {
        constexpr int piece = 64;
        if (!leds)
            waiting = frame;
        for (int at = 0; leds && at < frame.size() && (at == 0 || device.pause(1)); at += piece) {
            const QByteArray report = '\0' + frame.mid(at, piece).leftJustified(piece, 0);
            hid_write(leds, unsigned_data(report), report.size());
        }
    }
};

led_channel::led_channel(monitor_device_c &device, const address &where)
    : m_device(device)
    , m_handle(new handle{device.product_type(), where})
{
    constexpr int delay = 1000; // ms
    m_opening.setSingleShot(true);
    m_opening.callOnTimeout([this] { open(); });
    QObject::connect(
        &device, &monitor_device_c::became_ready, &m_opening, [this] { m_opening.start(real_ms(delay)); });
    QObject::connect(&device, &monitor_device_c::leaving, &m_opening, &QTimer::stop);
}

// Each try is a job of its own: the device's other jobs and reports come in between.
void led_channel::open()
{
    constexpr int pause = 200; // ms
    --m_tries_left;
    m_device.worker().run(
        [leds = m_handle, is_last = !m_tries_left](device_link &link) { return leds->open(link, is_last); },
        [this](bool is_open) {
            if (!is_open && m_tries_left)
                m_opening.start(real_ms(pause));
        });
}

light_rules::stream led_channel::stream(decltype(light_rules::stream::compose) compose) const
{
    return {.compose = std::move(compose),
        .send =
            [leds = m_handle](device_link &device, const QByteArray &frame) {
                leds->send(device, frame);
                return true;
            },
        .repeats = true};
}
