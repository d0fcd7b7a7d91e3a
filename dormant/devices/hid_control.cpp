#include "dormant/devices/hid_control.h"

#include "foundation/log.h"
#include "platform/clock.h"

#include <QSocketNotifier>

static constexpr quint8 result_report = 4;

CHid_Control::CHid_Control()
{
    const auto follow = [this](bool is_there) {
        return [this, is_there](const attached_device &device) {
            if (device.vendor_id == m_vendor_id && device.product_id == m_product_id
                && is_there != m_is_connected)
                set_connected(is_there);
        };
    };
    connect(&m_watcher, &device_watcher::device_attached, this, follow(true));
    connect(&m_watcher, &device_watcher::device_detached, this, follow(false));
}

CHid_Control::~CHid_Control() = default;

bool CHid_Control::start(quint16 product_id, quint16 vendor_id)
{
    m_vendor_id = vendor_id;
    m_product_id = product_id;
    return set_connected(!attached_devices(vendor_id, product_id).isEmpty());
}

bool CHid_Control::set_connected(bool is_connected)
{
    m_is_connected = is_connected;
    m_input_notifier.reset();
    m_control.reset(is_connected ? open_control_handle(m_vendor_id, m_product_id) : nullptr);
    m_input.reset(is_connected ? open_input_handle(m_vendor_id, m_product_id) : nullptr);
    if (m_input) {
        hid_set_nonblocking(m_input.get(), 1);
        m_input_notifier =
            std::make_unique<QSocketNotifier>(hid_descriptor(m_input.get()), QSocketNotifier::Read);
        connect(m_input_notifier.get(), &QSocketNotifier::activated, this, &CHid_Control::read_input);
    }
    emit state_changed(is_connected);
    return m_control && m_input;
}

void CHid_Control::read_input()
{
    unsigned char report[12];
    int size = 0;
    while ((size = hid_read(m_input.get(), report, sizeof report)) > 0)
        emit input_arrived(QByteArray(reinterpret_cast<char *>(report), size));
    if (size < 0) // it was unplugged
        m_input_notifier->setEnabled(false);
}

CHid_Control::handle CHid_Control::open_custom_handle(
    quint8 usage, quint8 usage_page, quint8 interface_number) const
{
    return {
        open_handle(maker_vendor_id, m_product_id, usage, usage_page, interface_number), close_hid_handle};
}

QString CHid_Control::serial_number() const
{
    wchar_t text[128] = {};
    if (control())
        hid_get_serial_number_string(control(), text, std::size(text) - 1);
    return QString::fromWCharArray(text);
}

int CHid_Control::send_and_poll(const QByteArray &report, int delay_ms)
{
    return send_feature_and_poll_result(control(), report.data(), report.size(), result_report, delay_ms);
}

int CHid_Control::send_and_poll_extended(const QByteArray &report)
{
    return send_setting(control(), report.data(), report.size(), result_report, {.size = 4, .polls = 100},
        [] { return sleep_ms(150) == 0; });
}

void CHid_Control::log_buffer(const QByteArray &bytes)
{
    QString text = "buf = ";
    for (const char byte : bytes)
        text += QString::asprintf("0x%x ", quint8(byte));
    write_log(QString("hid_requested_log count %1").arg(bytes.size()), false);
    write_log(text, false);
}
