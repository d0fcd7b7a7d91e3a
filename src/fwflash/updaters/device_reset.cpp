#include "fwflash/updaters/device_reset.h"

#include "devices/base/product_table.h"
#include "foundation/siblings.h"

namespace
{
struct reset_job {
    const update_target &target;
    const update_context &context;
    hid_port device;
};

void reset_pelto(reset_job &job)
{
    constexpr int confirmation = 0x79;
    job.device.send_feature(padded(to_bytes({0, 0x12}), 8) + char(confirmation));
}

void reset_vask_pro(reset_job &job)
{
    const QByteArray guard = QByteArray::fromHex("52 45 53 45 54 5A A5 01");
    job.device.write(padded(to_bytes({0, 0x10, 0x62}) + little_endian(guard.size(), 2) + guard, 65));
}

// The mouse answers twice: that it has begun, and how each of its parts came out.
void reset_melo_200(reset_job &job)
{
    hid_port events = open_input_handle(job.target.address.vendor, job.target.address.product);
    const auto await_answer = [&](int pause) {
        job.context.pause(pause);
        for (int reads = 0; reads < 4000; ++reads)
            if (const QByteArray report = events.read(1);
                number_at(report, 0) == 7 && number_at(report, 2, 2) == 0x50)
                return report;
        return QByteArray();
    };
    QByteArray command = to_bytes({8, 8, 0x50, 0}) + "Reset";
    command += std::accumulate(command.cbegin(), command.cend(), '\0', std::bit_xor<char>());
    if (!events || !job.device.send_feature(padded(command, 22)) || number_at(await_answer(3000), 4) != 0x41)
        return;
    int at = 4;
    if (const QByteArray results = await_answer(1000); !results.isEmpty())
        for (const char *part :
            {"DPI reset result   ", "Button reset result", "LED reset result   ", "Sensor reset result"})
            qDebug("%s %u", part, number_at(results, at++));
}

// The receiver wants an opening and a closing word around the command.
void reset_nuvo_air(reset_job &job)
{
    const bool is_receiver = is_like(job.target.type, {product::nuvo_air_dongle});
    const auto send = [&](int command, int length, const QByteArray &data) {
        const QByteArray content = padded(to_bytes({command, length, 0, is_receiver}) + data, 62);
        const bool is_sent = job.device.send_feature(to_bytes({3, quint8(sum_of(content))}) + content);
        if (is_sent)
            job.context.pause(10);
        return is_sent;
    };
    const auto send_word = [&](int command) {
        if (!is_receiver || send(command, 0, {}))
            return true;
        write_log(QString("reset_nuvo_air failed at %1 command hid_send_feature_report").arg(command));
        return false;
    };
    if (!send_word(0x80))
        return;
    for (int tries = 0; tries < 10 && !send(0x82, 0x0B, to_bytes({0x40, 0x01, 0x10})); ++tries)
        write_log("[nuvo]start packet set feature failed: 0");
    send_word(0x81);
}

void reset_by_report(reset_job &job)
{
    const QByteArray report = make_reset_report(job.target.type);
    if (!report.isEmpty())
        send_feature_and_poll_result(job.device.handle(), report.constData(), report.size(), 4, 15);
}

const struct {
    int type; // and its siblings, the receivers among them
    void (*run)(reset_job &job);
} own_resets[] = {
    {product::pelto, reset_pelto},
    {product::melo_200, reset_melo_200},
    {product::vask_pro_air, reset_vask_pro},
    {product::nuvo_air, reset_nuvo_air},
};
} // namespace

void reset_device(const update_target &device, const update_context &context)
{
    if (device.in_boot_loader)
        return;
    reset_job job = {device, context, open_control_handle(device.address.vendor, device.address.product)};
    if (!job.device)
        return;
    const auto own =
        std::ranges::find_if(own_resets, [&](const auto &row) { return is_like(device.type, {row.type}); });
    own == std::end(own_resets) ? reset_by_report(job) : own->run(job);
}
