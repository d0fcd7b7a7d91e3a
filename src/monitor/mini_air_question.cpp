#include "monitor/mini_air_question.h"

#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"

using namespace product;

namespace
{
constexpr int report_size = 64;
constexpr int answer_limit = 50; // ms
constexpr int most_questions = 5; // nobody asks again later

// An answer repeats the two bytes that name the question.
bool is_answered(device_link &device, int type, const QByteArray &question)
{
    if (!device.open(maker_vendor_id, global_func_c::get_pid(type)))
        return false;
    return device
        .exchange(
            device.input(), [&] { return device.send_feature(question.leftJustified(report_size, 0)); },
            [&](const QByteArray &report) {
                return report.size() > 3 && report[1] == 9 && report.mid(2, 2) == question.mid(2, 2);
            },
            answer_limit, most_questions)
        .has_value();
}

bool is_receiver_ready(device_link &device, int receiver)
{
    if (!device.open(maker_vendor_id, global_func_c::get_pid(receiver)))
        return false;
    for (int asked = 0; asked < most_questions; ++asked) {
        const bool is_sent =
            device.send_feature(QByteArray("\x07\x04\x38\x01\x40").leftJustified(report_size, 0));
        QByteArray state = QByteArray(1, 7).leftJustified(report_size, 0);
        if (device.pause(answer_limit) && is_sent && device.get_feature(state))
            return true;
    }
    return false;
}
} // namespace

void ask_mini_air(device_worker &worker, int keyboard, bool is_on_cable, std::function<void(int)> then)
{
    worker.run(
        [keyboard, receiver = get_partner(keyboard), is_on_cable](device_link &device) -> int {
            if (!is_on_cable)
                return is_receiver_ready(device, receiver) ? receiver : none;
            if (is_answered(device, keyboard, "\x07\x03\x52\x81"))
                return keyboard;
            return is_answered(device, receiver, "\x07\x03\x40\x01") ? receiver : none;
        },
        std::move(then));
}
