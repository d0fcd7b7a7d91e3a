// Stands in for the radio library. It passes each call on to the twin of the product that it names, calls
// back what the twin reports, and updates firmware.

#include "foundation/product_types.h"
#include "simulated/firmware/radio_wire.h"
#include "simulated/firmware/stand_ins/vendor_link.h"

#include <thread>

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

namespace
{
using numbers = QVector<int>;
constexpr int name_size = 72;
constexpr quint16 usage_page = 0xFF03;

#pragma pack(push, 1)
struct key_event {
    quint8 key;
    quint8 action;
    quint32 delay;
};
#pragma pack(pop)

class connection
{
public:
    explicit connection(std::unique_ptr<hid_handle> device)
        : m_device(std::move(device))
        , m_listener([this] { listen(); })
    {
    }
    ~connection()
    {
        eventfd_write(m_stop, 1);
        m_listener.join();
        close(m_stop);
    }

    // Nothing when the twin refuses it or cannot be reached.
    std::optional<numbers> call(const radio_wire::line &request)
    {
        const std::lock_guard lock(m_mutex);
        const QByteArray report = request.report();
        if (m_device->send_feature(report.constData(), report.size()) <= 0)
            return {};
        if (!request.name.startsWith("Get") && !request.name.startsWith("Is"))
            return numbers{1};
        QByteArray answer(request.name == "GetMacro" ? 12000 : 160, radio_wire::report_id);
        if (!m_device->get_feature(answer.data(), answer.size()))
            return {};
        return radio_wire::line::of(answer).numbers;
    }

    std::atomic<int> leds = 0; // once the twin has told
    std::atomic<void (*)(int, const char *)> on_function = nullptr;
    std::atomic<void (*)()> on_reset = nullptr;
    std::atomic<void (*)(int, int)> on_calibration = nullptr;

private:
    void listen()
    {
        pollfd sources[] = {{m_device->descriptor(), POLLIN, 0}, {m_stop, POLLIN, 0}};
        for (int size = 0; size >= 0 && !sources[1].revents;) {
            poll(sources, 2, -1);
            for (char event[radio_wire::event_size]; (size = m_device->read(event, sizeof event, 0)) > 0;) {
                if (event[1] == radio_wire::function && on_function)
                    on_function.load()(0, event + 2);
                else if (event[1] == radio_wire::reset_done && on_reset)
                    on_reset.load()();
                else if (event[1] == radio_wire::calibration_done && on_calibration)
                    on_calibration.load()(0, event[2]);
            }
        }
    }

    const std::unique_ptr<hid_handle> m_device;
    std::mutex m_mutex;
    const int m_stop = eventfd(0, EFD_CLOEXEC);
    std::thread m_listener;
};

std::mutex connections_mutex;
auto &connections = *new QMap<int, std::shared_ptr<connection>>; // a device may be left when the program ends
std::atomic<void (*)(int, const char *)> write_line;

std::shared_ptr<connection> connection_to(int product)
{
    const std::lock_guard lock(connections_mutex);
    if (!connections.contains(product))
        for (const hid_collection &found : hid_collections(maker_vendor_id, quint16(product)))
            if (auto device = found.usage_page == usage_page ? hid_handle::open(found.path) : nullptr)
                connections[product] = std::make_shared<connection>(std::move(device));
    return connections.value(product);
}

std::optional<numbers> ask(int product, const char *name, const numbers &arguments = {})
{
    const auto twin = connection_to(product);
    return twin ? twin->call({name, arguments}) : std::nullopt;
}

int call(int product, const char *name, const numbers &arguments = {}, int if_failed = 0)
{
    return ask(product, name, arguments).value_or(numbers()).value(0, if_failed);
}

int count_leds(int product)
{
    const auto twin = connection_to(product);
    if (twin && !twin->leds)
        twin->leds = call(product, "GetLedCount");
    return twin ? twin->leds.load() : 0;
}

numbers bytes_of(const quint8 *bytes, int size)
{
    return numbers(bytes, bytes + size);
}
} // namespace

#define WITH_0(name)                                                                                         \
    EXPORTED int name(int product)                                                                           \
    {                                                                                                        \
        return call(product, #name);                                                                         \
    }
#define WITH_1(name)                                                                                         \
    EXPORTED int name(int product, int a)                                                                    \
    {                                                                                                        \
        return call(product, #name, {a});                                                                    \
    }
#define WITH_2(name)                                                                                         \
    EXPORTED int name(int product, int a, int b)                                                             \
    {                                                                                                        \
        return call(product, #name, {a, b});                                                                 \
    }
#define WITH_3(name)                                                                                         \
    EXPORTED int name(int product, int a, int b, int c)                                                      \
    {                                                                                                        \
        return call(product, #name, {a, b, c});                                                              \
    }
#define CALLS_BACK(name, member)                                                                             \
    EXPORTED int name(int product, decltype(connection::member)::value_type callback)                        \
    {                                                                                                        \
        const auto twin = connection_to(product);                                                            \
        return twin && (twin->member = callback);                                                            \
    }

// clang-format off
WITH_0(OnDeviceConnected) WITH_0(InitializeDevice) WITH_0(GetDeviceAllData) WITH_0(GetDeviceStatus)
WITH_0(GetBatteryVoltage) WITH_0(IsInCharging) WITH_0(GetSignalStrength) WITH_0(GetPowerSaving) WITH_0(GetHRX)
WITH_0(GetCurrentProfile) WITH_0(GetProfileCount) WITH_0(GetZeroDebounce) WITH_0(GetCheckRestOnSetting)
WITH_0(Apply) WITH_0(SaveTemporaryLighting)
WITH_1(SetPowerSaving) WITH_1(SetHRX) WITH_1(SetCurrentProfile) WITH_1(SetProfileCount) WITH_1(SetZeroDebounce)
WITH_1(SetCheckRestOnSetting) WITH_1(SetBatchEnable) WITH_1(SetLedDirectControl) WITH_1(SendHRXCalibrateAction)
WITH_1(OnFlipShift) WITH_1(OnFlipShiftLock) WITH_2(OnLockAim) WITH_3(SetSlightlyAdjustDPIValue)
WITH_1(GetAngleSnapping) WITH_1(GetPollingRate) WITH_1(GetDpiLevel) WITH_1(GetLightEffect) WITH_1(GetLightSpeed)
WITH_2(SetAngleSnapping) WITH_2(SetPollingRate) WITH_2(SetDpiLevel) WITH_2(SetLightEffect) WITH_2(SetLightSpeed)
WITH_1(GetLightBrightness) WITH_2(SetLightBrightness) WITH_1(GetLedTimeoutEffect) WITH_1(GetLedTimeout)
WITH_3(SetLedTimeout) WITH_2(GetDpiLevelEnable) WITH_3(SetDpiLevelEnable)
WITH_2(GetXAxisDpiForLevel) WITH_3(SetXAxisDpiForLevel) WITH_3(GetKeyData)
CALLS_BACK(SetFunctionCallBack, on_function) CALLS_BACK(SetResetCallback, on_reset)
CALLS_BACK(SetHRXCalibrateCallback, on_calibration)

// The twins know none of these.
WITH_0(GetFirmwareVersion) WITH_0(GetBatchEnable) WITH_0(SetXAxisDpiForAllLevels) WITH_0(GetXAxisDpiForAllLevels)
WITH_0(SetYAxisDpiForLevel) WITH_0(GetYAxisDpiForLevel) WITH_0(SetYAxisDpiForAllLevels)
WITH_0(GetYAxisDpiForAllLevels)

EXPORTED int OnDeviceDisconnected(int product)
// clang-format on
{
    call(product, "OnDeviceDisconnected");
    const std::lock_guard lock(connections_mutex);
    return connections.remove(product);
}

EXPORTED int GetBattery(int product)
{
    return call(product, "GetBattery", {}, 255);
}

EXPORTED int Reset(int product, const char *default_profile)
{
    return read_file(default_profile) == "made up" && call(product, "Reset");
}

// It names the mouse, and goes to whatever is connected: the others refuse it.
EXPORTED int StartPair(int mouse)
{
    const auto products = (std::lock_guard(connections_mutex), connections.keys());
    return std::ranges::any_of(
        products, [mouse](int product) { return call(product, "StartPair", {mouse}); });
}

// Its result means nothing.
EXPORTED int SetKeyData(int product, int profile, int key, int entry, int zero)
{
    call(product, "SetKeyData", {profile, key, entry, zero});
    return 0;
}

// --- light ---

EXPORTED int UpdateLed(int product, const quint8 *frame)
{
    return call(product, "UpdateLed", bytes_of(frame, 3 * count_leds(product)));
}

EXPORTED int SetLedData(
    int product, int profile, const quint8 *red, const quint8 *green, const quint8 *blue, const quint8 *alpha)
{
    numbers all{profile};
    for (int led = 0, leds = count_leds(product); led < leds; ++led)
        all += {red[led], green[led], blue[led], alpha[led]};
    return call(product, "SetLedData", all);
}

EXPORTED int GetLedData(int product, int profile, quint8 *red, quint8 *green, quint8 *blue, quint8 *alpha)
{
    const numbers all = ask(product, "GetLedData", {profile}).value_or(numbers());
    quint8 *const parts[] = {red, green, blue, alpha};
    for (int at = 0; at < all.size(); ++at)
        parts[at % 4][at / 4] = quint8(all[at]);
    return !all.isEmpty();
}

EXPORTED int SetProfileColor(int product, int profile, int is_on, int alpha, int red, int green, int blue)
{
    return call(product, "SetProfileColor", {profile, is_on, alpha, red, green, blue});
}

EXPORTED int GetProfileColor(
    int product, int profile, quint8 *is_on, quint8 *alpha, quint8 *red, quint8 *green, quint8 *blue)
{
    const numbers all = ask(product, "GetProfileColor", {profile}).value_or(numbers());
    for (int at = 0; quint8 * part : {is_on, alpha, red, green, blue})
        *part = quint8(all.value(at++));
    return !all.isEmpty();
}

// --- macros: type, active, loops, count, time base, the names, then key, action and delay of each event ---

EXPORTED int SetMacro(int product, int profile, int key, int layer, int type, int is_active,
    const quint8 *names, int loops, int count, int time_base, const key_event *events)
{
    numbers all =
        numbers{profile, key, layer, type, is_active, loops, count, time_base} + bytes_of(names, name_size);
    for (int i = 0; i < count; ++i)
        all += {events[i].key, events[i].action, int(events[i].delay)};
    return call(product, "SetMacro", all);
}

EXPORTED int GetMacro(int product, int profile, int key, int layer, quint8 *type, quint8 *is_active,
    quint8 *names, quint16 *loops, quint16 *count, quint8 *time_base, key_event *events)
{
    const numbers all = ask(product, "GetMacro", {profile, key, layer}).value_or(numbers());
    if (all.isEmpty())
        return 1;
    std::tie(*type, *is_active, *loops, *count, *time_base) =
        std::tuple(all[0], all[1], all[2], all[3], all[4]);
    std::copy_n(all.begin() + 5, name_size, names);
    for (int at = 5 + name_size; at + 2 < all.size(); at += 3)
        *events++ = {quint8(all[at]), quint8(all[at + 1]), quint32(all[at + 2])};
    return 0;
}

// --- firmware ---

EXPORTED int SetLogCallBack(int, void (*callback)(int, const char *))
{
    write_line = callback;
    return 1;
}

EXPORTED void StartFWUpdate(
    int product, const char *image, const char *, void (*report)(int, int kind, int value))
{
    write_line.load()(product, "started");
    const bool is_done =
        vendor_link().update(read_file(image), [=](int percent) { report(product, 0, percent); });
    report(product, 1, is_done ? 1 : 2);
}
