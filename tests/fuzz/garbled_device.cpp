#include "devices/base/monitor_device.h"
#include "monitor/device_factory.h"
#include "platform/clock.h"
#include "simulated/simulated_device.h"
#include "tests/devices/test_kernel.h"
#include "tests/fuzz/readers.h"

#include <QtTest>

// The bytes: the product's type; how many garblings follow; for each of them which kind of answer it
// hits, the place and the new byte; then input reports.
namespace
{
constexpr int garbling_size = 3, report_size = 12;

const simulated_model *find_twin(int type)
{
    const auto found = std::ranges::find(simulated_models(), type, &simulated_model::type);
    return type && found != simulated_models().end() ? &*found : nullptr;
}

void garble(QByteArray &answer, const QByteArray &garblings)
{
    for (int at = 0; at + garbling_size <= garblings.size(); at += garbling_size)
        if (quint8(garblings[at]) % 32 == (quint8(answer[0]) + answer.size()) % 32 && answer.size() > 1)
            answer[1 + quint8(garblings[at + 1]) % (answer.size() - 1)] = garblings[at + 2];
}

// The first byte chooses among those that the twin declares.
void send_report(simulated_device &twin, const QByteArray &bytes)
{
    QVector<std::pair<int, simulated_report>> inputs;
    for (int interface = 0; interface < int(twin.model().interfaces.size()); ++interface)
        for (const simulated_collection &collection : twin.model().interfaces[interface])
            for (const simulated_report &report : collection.reports)
                if (report.kind == report_kind::input)
                    inputs.append({interface, report});
    if (inputs.isEmpty())
        return;
    const auto [interface, report] = inputs[quint8(bytes[0]) % inputs.size()];
    twin.send((char(report.id) + bytes.mid(1)).leftJustified(report.size, 0, true), interface);
}

// Until the device's thread has done all that it was given.
void let_work(monitor_device_c &device)
{
    const auto is_done = std::make_shared<bool>();
    device.worker().run([](device_link &) { return true; }, [is_done](bool) { *is_done = true; });
    while (!*is_done)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}
} // namespace

// Starting a device takes long, so each sample has many reports. Most protocols mean something by small
// numbers.
QByteArrayList device_samples()
{
    QRandomGenerator random(1);
    QByteArrayList samples;
    for (int type = 0; type < 128; ++type) {
        if (!find_twin(type))
            continue;
        QByteArray sample = char(type) + QByteArray::fromHex("02 090500 110900");
        for (int count = 0; count < 100 * report_size; ++count)
            sample += char(random.bounded(random.bounded(3) ? 8 : 256));
        samples += sample;
    }
    return samples;
}

void read_from_device(const QByteArray &bytes)
{
    const simulated_model *model = bytes.size() > 1 ? find_twin(bytes[0]) : nullptr;
    if (!model)
        return;
    set_clock_speed(500);
    const QByteArray garblings = bytes.mid(2, quint8(bytes[1]) % 16 * garbling_size);
    const std::unique_ptr<simulated_device> twin = model->make(*model);
    twin->set_noise([garblings](QByteArray &answer) { garble(answer, garblings); });
    twin->plug();

    test_kernel kernel;
    const component_ptr<monitor_device_i> served = make_device({twin->ids().vendor, twin->ids().product});
    if (!served)
        return;
    auto &device = static_cast<monitor_device_c &>(*served);
    device.init(&kernel);
    while (!kernel.checked)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    for (int round = 0; round < 4; ++round) // a start takes several jobs, and may never end
        let_work(device);
    for (int at = 2 + garblings.size(); at < bytes.size(); at += report_size) {
        send_report(*twin, bytes.mid(at, report_size));
        let_work(device);
    }
    let_work(device);
    device.stop_filter_thread();
}
