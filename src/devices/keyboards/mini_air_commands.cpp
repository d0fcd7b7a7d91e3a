#include "devices/keyboards/mini_air_commands.h"

#include "products/keyboards/mini_air_records.h"

#include <QDebug>

namespace mini_air
{
namespace
{
constexpr char report_id = 7, refused = char(0xE0), reset_done = 'B';
constexpr int report_size = 64, values_at = 4;
constexpr int answer_limit = 250; // ms

bool answers(const QByteArray &report, const command &what)
{
    return report.size() > values_at && report[0] == report_id && report[2] == char(what.number)
        && report[3] == char(what.sub);
}

// Without a request it waits for a further answer.
std::optional<QByteArray> await(device_link &device, const command &what, const QByteArray &request = {})
{
    return device.exchange(
        device.input(), [&] { return request.isEmpty() || device.send_feature(request); },
        [&](const QByteArray &report) { return answers(report, what); }, answer_limit);
}

std::optional<QByteArray> try_once(device_link &device, const command &what, const QByteArray &values)
{
    const auto answer = await(device, what, make_request(what, values));
    return answer && answer->at(values_at) != refused ? answer : std::nullopt;
}

bool note_result(const command &what, const std::optional<QByteArray> &answer)
{
    if (answer && *what.done)
        qDebug() << what.done << quint8(answer->at(values_at));
    else if (!answer && *what.failed)
        qDebug() << what.failed;
    return answer.has_value();
}

// After a piece that fails, all begin again.
bool send_pieces(device_link &device, const command &what, const QByteArray &colors, int gap,
    const std::function<bool(const QByteArray &)> &send)
{
    constexpr int piece = 45, most_tries = 3;
    for (int tries = 0; tries < most_tries; ++tries)
        for (int at = 0; send(make_request(what, char(at / piece) + colors.mid(at, piece)));
             device.pause(gap))
            if ((at += piece) >= colors.size())
                return true;
    return false;
}
} // namespace

QByteArray make_request(const command &what, const QByteArray &values)
{
    const int length = 3 + std::max(values.size(), what.least_values);
    return (to_bytes({report_id, length, what.number, what.sub}) + values).leftJustified(report_size, 0);
}

bool order(device_link &device, const command &what, const QByteArray &values, int tries)
{
    std::optional<QByteArray> answer;
    while (!answer && tries-- > 0)
        answer = try_once(device, what, values);
    return note_result(what, answer);
}

std::optional<QByteArray> ask(device_link &device, const command &what, const QByteArray &values)
{
    constexpr int most_tries = 5, rest = 20;
    std::optional<QByteArray> answer;
    for (int tries = 0; !answer && tries < most_tries; ++tries)
        if (try_once(device, what, values)) {
            answer = await(device, what);
            device.pause(rest);
        }
    return note_result(what, answer) ? std::optional(answer->mid(values_at).leftJustified(6, 0))
                                     : std::nullopt;
}

std::optional<int> ask_byte(device_link &device, const command &what)
{
    const auto values = ask(device, what);
    return values ? std::optional<int>(quint8(values->at(0))) : std::nullopt;
}

bool send_reset(device_link &device)
{
    constexpr int limit = 5000, tries = 3;
    return note_result(reset_all,
        device.exchange(
            device.input(), [&] { return device.send_feature(make_request(reset_all, "Reset")); },
            [](const QByteArray &report) {
                return answers(report, reset_all) && report[values_at] == reset_done;
            },
            limit, tries));
}

bool send_macro(device_link &device, const QByteArray &head, const QByteArray &steps)
{
    constexpr int piece = 48;
    const auto send_steps = [&] {
        for (int at = 0; at < steps.size(); at += piece) {
            if (!device.pause(long_pause)
                || !device.send_feature(make_request(set_macro, char(at / piece) + steps.mid(at, piece))))
                return false;
            qDebug() << set_macro.done;
        }
        return true;
    };
    for (int tries = 5; tries > 0 && device.pause(long_pause); --tries)
        if (try_once(device, set_macro, head)) {
            if (device.pause(short_pause) && send_steps())
                return true;
            --tries;
        }
    return false;
}

// --- lights ---

// Green and blue shine brighter than red.
QByteArray to_wire(const QVector<QColor> &colors)
{
    QByteArray bytes;
    for (const QColor &color : colors)
        bytes.append(char(color.red()))
            .append(char(int(color.green() * 0.35)))
            .append(char(color.blue() / 4));
    return bytes;
}

void start_frames(device_link &device)
{
    for (const command &start : {start_key_frames, start_strip_frames}) {
        order(device, start);
        device.pause(short_pause);
    }
}

void enter_direct_mode(device_link &device)
{
    start_frames(device);
    order(device, set_notifications, to_bytes({1}), 1);
    device.pause(short_pause);
}

// Frames are output reports to the interface that answers.
bool send_frame(device_link &device, zone to, const QByteArray &colors)
{
    constexpr int gap = 10;
    return send_pieces(device, to == key_zone ? start_key_frames : start_strip_frames, colors, gap,
        [&device](const QByteArray &piece) {
            const QByteArray report = '\0' + piece;
            return device.input() && !device.is_leaving()
                && hid_write(device.input(), unsigned_data(report), report.size()) > 0;
        });
}

void send_black_frames(device_link &device)
{
    for (const auto &[to, leds] : {std::pair(key_zone, led_count), std::pair(strip_zone, strip_led_count)}) {
        send_frame(device, to, QByteArray(3 * leds, 0));
        device.pause(short_pause);
    }
}

void send_own_colors(device_link &device, zone to, int profile, const QByteArray &colors)
{
    const command &what = to == key_zone ? set_key_colors : set_strip_colors;
    order(device, what, to_bytes({profile + 1}));
    device.pause(short_pause);
    if (!send_pieces(device, what, colors, to == key_zone ? 20 : 10,
            [&device](const QByteArray &piece) { return device.send_feature(piece); }))
        qDebug().nospace() << "set_led" << int(to) << "_custom_color_failed_2";
    device.pause(short_pause);
}

void send_effect(device_link &device, int profile, int effect, int speed)
{
    const int inverted = speed >= 1 && speed <= 11 ? 11 - speed : speed;
    order(device, set_effect, to_bytes({profile + 1, effect, inverted, 0, 0, 0}), 1);
}
} // namespace mini_air
