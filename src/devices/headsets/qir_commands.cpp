#include "devices/headsets/qir_commands.h"

#include "devices/headsets/headset_report.h"
#include "foundation/log.h"

#include <QtEndian>

namespace
{
constexpr char link_mark = 0x4F; // in byte 4 of an answer about the link, which may come late

// The first step is the request, the second its answer. Each has its text for the log.
struct command {
    QByteArray request;
    int limit; // ms
    QString not_sent, not_answered;
    device_link::matcher fits = {};
};

std::optional<QByteArray> ask(device_link &device, const command &what)
{
    bool is_sent = false;
    const auto answer = ask_headset(device, what.request, what.limit, what.fits, &is_sent);
    if (answer || device.is_leaving())
        return answer;
    if (is_sent)
        write_log("Qir::HID read file command failed.\n");
    write_log(is_sent ? what.not_answered : what.not_sent);
    return {};
}

// While it charges, the headset's own level is of no use.
qint8 charging_level(int millivolts)
{
    return qint8(std::ranges::count_if(
        std::array{3820, 3920, 3980, 4000, 4200}, [=](int least) { return millivolts >= least; }));
}
} // namespace

std::optional<QByteArray> qir::exchange(
    device_link &device, const QByteArray &request, int limit, const QString &failure)
{
    return ask(
        device, {request, limit, QString(failure).replace('#', '1'), QString(failure).replace('#', '2')});
}

bool qir::set_right_wheel_enable(device_link &device, bool is_on)
{
    return exchange(device, bytes_of("dd07060d") + char(is_on), 200, "Set right wheel enable step # failed")
        .has_value();
}

bool qir::set_tone_volume(device_link &device, char volume)
{
    return ask(device,
        {bytes_of("a1070603") + volume, 2000, "Set tone volume step 1 failed",
            "Set tone volume step 2 failed."})
        .has_value();
}

bool qir::set_voice_prompt(device_link &device, char prompts)
{
    return exchange(device, bytes_of("b8070607") + prompts, 2000, "Set voice prompt step # failed")
        .has_value();
}

bool qir::set_standby(device_link &device, bool is_on, bool has_dock)
{
    const auto set = [&](const char *head) {
        return exchange(device, bytes_of(head) + bytes_of(is_on ? "0708" : "0000"), 200,
                   "Set standby step # failed")
            && device.pause(10);
    };
    return set("a1040660") && (!has_dock || set("a1070660"));
}

std::optional<qir::battery_reading> qir::poll_battery(device_link &device, bool has_dock)
{
    const auto answer = exchange(device, bytes_of("8a070601"), 100, "Get battery step # failed.\n");
    if (!answer)
        return {};
    if (!answer->startsWith(bytes_of("8a8306"))) {
        QString head = "Battery response : %1 %2 %3 %4 %5\n";
        for (const char byte : answer->left(5))
            head = head.arg(quint8(byte));
        write_log("Battery response command error.\n");
        write_log(head);
        return {};
    }
    if (answer->at(has_dock ? 5 : 10))
        return battery_reading{charging_level(qFromLittleEndian<quint16>(answer->constData() + 6)), true};
    return battery_reading{qint8(answer->at(4))};
}

std::optional<int> qir::read_headset_version(device_link &device, const QString &receiver)
{
    const auto answer = exchange(device, bytes_of("820306"), 1000,
        "Device : Device = " + receiver + ", read Headset FW version step # failed");
    return answer ? std::optional(headset_version_in(*answer)) : std::nullopt;
}

std::optional<bool> qir::check_headset_connection(device_link &device, const QString &receiver)
{
    const QString failure = receiver + "::Check headset connect status step %1 failed.\n";
    const auto answer = ask(device,
        {bytes_of("a104064f01"), 100, failure.arg(1), failure.arg(2),
            [](const QByteArray &report) { return report[4] == link_mark; }});
    return answer ? std::optional(answer->at(5) >= 5 && answer->at(5) <= 7) : std::nullopt;
}

std::optional<bool> qir::docking_ping(device_link &device, const QString &receiver)
{
    const auto answer = ask(device,
        {bytes_of("a1040658"), 100, "Get POGO(docking ping) step 1 failed.\n",
            receiver + "::Get POGO(docking ping) step 2 failed.\n",
            [](const QByteArray &report) { return report[4] != link_mark; }});
    return answer ? std::optional(answer->at(4) != 0) : std::nullopt;
}

std::optional<bool> qir::read_device_settings(device_link &device)
{
    const auto answer = exchange(device, bytes_of("a1070620"), 500, "Get Device Settings step # failed.\n");
    return answer ? std::optional(answer->at(9) == 0) : std::nullopt;
}
