#include "dormant/devices/led_demo_board.h"

#include "contracts/effect_setting.h"
#include "contracts/monitor_kernel.h"
#include "foundation/bytes.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "hid/hid_requests.h"
#include "keys/key_grid.h"
#include "keys/led_wiring.h"
#include "platform/clock.h"

#include <QtEndian>

struct led_demo_device_c::handles {
    void open(device_link &device, quint16 product_id);
    void set(device_link &device, const QByteArray &report) const;
    void choose_orva_effect(device_link &device) const;
    void set_direct_mode(device_link &device, char is_on) const;
    void send(const QByteArray &frame) const;

    hid_device *features = nullptr, *leds = nullptr;
};

void led_demo_device_c::handles::open(device_link &device, quint16 product_id)
{
    features = device.open_more(maker_vendor_id, product_id, 0, 0x000B, -1);
    leds = device.open_more(maker_vendor_id, product_id, 0, 0x0001, -1);
}

void led_demo_device_c::handles::set(device_link &device, const QByteArray &report) const
{
    constexpr int result_report = 4;
    send_setting(
        features, report.constData(), report.size(), result_report, {}, [&] { return device.pause(150); });
}

void led_demo_device_c::handles::choose_orva_effect(device_link &device) const
{
    constexpr int effect_at = 4, sum_at = 441;
    QByteArray light = QByteArray::fromHex("0d01bb00000005ff").leftJustified(sum_at + 2, 0);
    get_feature_report_logged(features, light.data(), light.size());
    light[effect_at] = page_effect::orva;
    qToLittleEndian(quint16(byte_sum(light.constData(), sum_at)), light.data() + sum_at);
    set(device, light);
}

void led_demo_device_c::handles::set_direct_mode(device_link &device, char is_on) const
{
    set(device, QByteArray::fromHex("1500") + is_on);
    device.pause(100);
    set(device, QByteArray::fromHex("1308") + is_on + QByteArray::fromHex("0000450000"));
}

void led_demo_device_c::handles::send(const QByteArray &frame) const
{
    constexpr int piece = 64;
    for (int at = 0; leds && at < frame.size(); at += piece) {
        const QByteArray report = '\0' + frame.mid(at, piece).leftJustified(piece, 0);
        hid_write(leds, unsigned_data(report), report.size());
    }
}

static QByteArray compose(const orva_device_base_c::zone_map &zones)
{
    QMap<int, QColor> lights;
    for (const zone_grid &grid : zones)
        for (const auto &[key, place] : all_key_cells().toStdMap())
            if (place.x() < grid.size() && place.y() < grid[place.x()].size()
                && grid[place.x()][place.y()].enabled)
                lights[key] = get_light(grid[place.x()][place.y()]);
    return kaldor_leds::make_frame(lights);
}

led_demo_device_c::~led_demo_device_c()
{
    if (!m_face)
        return;
    if (effects())
        effects()->stop_effect(&*m_face);
    m_frames.reset();
    m_worker.leave([board = m_handles](device_link &device) { board->set_direct_mode(device, false); });
}

void *led_demo_device_c::query_interface(const guid &id)
{
    if (id == orva_device_i::iid && m_face)
        return static_cast<orva_device_i *>(&*m_face);
    return id == orva_device_listener_i::iid ? static_cast<orva_device_listener_i *>(&m_input) : nullptr;
}

orva_effect_controller_i *led_demo_device_c::effects() const
{
    return m_kernel ? m_kernel->effect_controller() : nullptr;
}

void led_demo_device_c::init(monitor_kernel_i *kernel, quint16 product_id)
{
    m_kernel = kernel;
    m_handles = std::make_shared<handles>();
    m_frames.emplace(
        m_worker, frame_options{.send = [board = m_handles](device_link &, const QByteArray &frame) {
            board->send(frame);
            return true;
        }});
    const int told_type = product_id == 0xF301 ? 0xFFFE
        : product_id == 0xF302                 ? 0xFFFD
                                               : product::kaldor_100_orva;
    m_face.emplace(*this, told_type, [this](const auto &zones) { m_frames->show(compose(zones), true); });
    describe_leds();

    m_start.setSingleShot(true);
    m_start.callOnTimeout([this] {
        if (effects())
            effects()->start_effect(&*m_face);
    });
    m_worker.run(
        [board = m_handles, product_id](device_link &device) {
            board->open(device, product_id);
            board->choose_orva_effect(device);
            board->set_direct_mode(device, true);
        },
        [this] { m_start.start(real_ms(1000)); });
}

void led_demo_device_c::describe_leds()
{
    m_face->run_waves_over_columns();
    m_face->set_counts(123, 3);
    m_face->offer_effects({page_effect::orva});
    m_face->set_effect({page_effect::orva, 5, 255});
    m_face->build_key_layout(-1, key_grid_size.width(), key_grid_size.height());
    for (auto &column : m_face->zones()[-1])
        for (lighting_effect_t &cell : column)
            cell.enabled = false;
    for (const auto &[key, place] : all_key_cells().toStdMap()) {
        m_face->cell(-1, place.x(), place.y())->enabled = true;
        m_face->cell(-1, place.x(), place.y())->key_id = quint8(key);
    }
}
