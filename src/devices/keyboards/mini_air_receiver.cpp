#include "devices/keyboards/mini_air_receiver.h"

#include "devices/base/version_query.h"
#include "devices/keyboards/mini_air_commands.h"
#include "foundation/bytes.h"
#include "foundation/product_registry.h"
#include "hid/hid_requests.h"
#include "persistence/product_notes.h"

#include <QDebug>

namespace mini_air
{
namespace
{
constexpr product_note<bool> is_pairing{"m_paring_mode"};
constexpr int settling_time = 10; // ms after opening

// Open only for the moment, and only when it is there: looking for an absent one would take seconds.
struct opened_receiver {
    explicit opened_receiver(int type)
    {
        const quint16 product = global_func_c::get_pid(type);
        hid_enum_info *found = hid_enumerate(maker_vendor_id, product);
        if (found) {
            control.reset(open_control_handle(maker_vendor_id, product));
            input.reset(open_input_handle(maker_vendor_id, product));
        }
        hid_free_enumeration(found);
    }

    bool send(const QByteArray &request) const
    {
        const auto *bytes = unsigned_data(request);
        return control && hid_send_feature_report(control.get(), bytes, request.size()) >= 0;
    }

    using handle = std::unique_ptr<hid_device, decltype(&close_hid_handle)>;
    handle control{nullptr, close_hid_handle};
    handle input{nullptr, close_hid_handle};
};

// Only a paired keyboard tells its version through the receiver.
bool is_paired(device_link &device, const opened_receiver &dongle)
{
    constexpr int limit = 2000, most_rounds = 5;
    const QByteArray request = make_request(get_version);
    const auto is_answer = [&request](const QByteArray &report) {
        return report.startsWith(request[0]) && report.mid(2, 2) == request.mid(2, 2);
    };
    return device
        .exchange(
            dongle.input.get(), [&] { return dongle.send(request); }, is_answer, limit, most_rounds)
        .has_value();
}
} // namespace

std::optional<int> ask_receiver_for_version(device_link &device, int receiver)
{
    const opened_receiver dongle(receiver);
    QByteArray report = make_request({0x38, 0x01, "", ""}, to_bytes({0x40}));
    if (!dongle.control || !device.pause(settling_time) || !dongle.send(report) || !device.pause(short_pause)
        || !get_feature_report_logged(dongle.control.get(), report.data(), report.size()))
        return {};
    const int version = version_queries::hex_word<3>(report);
    qDebug() << "check_dongle_firmware_version_99, Version =" << version;
    return version;
}

std::optional<int> ask_keyboard_for_version(device_link &device)
{
    const auto told = ask_byte(device, get_battery) ? ask(device, get_version) : std::nullopt;
    return told ? std::optional(version_queries::hex_word<0>(*told)) : std::nullopt;
}

bool start_pairing(device_link &device, int receiver)
{
    const opened_receiver dongle(receiver);
    device.pause(settling_time);
    const bool is_sent = dongle.send(make_request(pair_receiver, to_bytes({1})));
    if (is_sent)
        product_notes(get_partner(receiver)).set(is_pairing, true);
    else
        qDebug() << (dongle.control ? pair_receiver.failed
                                    : "kaldor2_mini_air_send_dongle_pair_cmd_handle_is_NULL");
    return is_sent;
}

void finish_pairing(device_link &device, int receiver)
{
    product_notes noted(get_partner(receiver));
    if (!noted.get(is_pairing))
        return;
    const opened_receiver dongle(receiver);
    if (!dongle.control || !dongle.input)
        qDebug() << "check_dongle_pair_DONGLE_open_handle_fail";
    else if (!is_paired(device, dongle))
        qDebug() << "check_dongle_pair_retry_over";
    if (!device.is_leaving())
        noted.set(is_pairing, false);
}
} // namespace mini_air
