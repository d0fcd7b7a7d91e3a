#include "devices/mice/radio_receiver.h"

#include "devices/base/version_query.h"
#include "foundation/log.h"
#include "products/mice/radio_model.h"

using namespace version_queries;

namespace
{
constexpr int status_at = 3;

answer_t send_feature_command(device_link &device, const radio_model &model, const char *head)
{
    constexpr int most_reads = 6;
    const QByteArray command = QByteArray::fromHex(head).leftJustified(30, 0);
    const auto fail = [&](const char *why) {
        write_log(QString("%1 command failed%2. cmd[3] = %3")
                      .arg(model.log_name, why)
                      .arg(byte_at(command, status_at)));
        return answer_t();
    };
    if (!device.send_feature(command))
        return fail("");
    for (int reads = 0; reads < most_reads && device.pause(reads ? 10 : 1); ++reads)
        if (QByteArray answer = command; device.get_feature(answer) && byte_at(answer, status_at))
            return answer;
    return fail(", device is pending");
}

answer_t ask(device_link &device, const radio_model &model, const char *head, const QString &question)
{
    constexpr int succeeded = 8;
    const answer_t answer = send_feature_command(device, model, head);
    if (!answer || byte_at(*answer, status_at) == succeeded)
        return answer;
    write_log(question + " failed. dongle return " + QString::number(byte_at(*answer, status_at)));
    return {};
}

bool get_mouse_status(device_link &device, const radio_model &model)
{
    const QString step = QString(model.log_name) + " get mouse status step ";
    if (!ask(device, model, "06 00 00 04", step + '1'))
        return true;
    const answer_t answer = ask(device, model, "06 00 00 05", step + '2');
    return !answer || byte_at(*answer, 13) == 1;
}
} // namespace

std::optional<int> ask_for_mouse(device_link &device, const radio_model &model)
{
    if (!get_mouse_status(device, model))
        return {};
    const answer_t answer =
        ask(device, model, "06 01 35 07", QString(model.library_log_name) + " dongle get mouse fw version");
    if (!answer)
        return {};
    return byte_at(*answer, 11) * 1000 + word_at(*answer, 12) * 10 + byte_at(*answer, 14);
}
