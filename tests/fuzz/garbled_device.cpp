#include "devices/base/monitor_device.h"
#include "monitor/device_factory.h"
#include "platform/clock.h"
#include "simulated/simulated_device.h"
#include "tests/devices/test_kernel.h"
#include "tests/fuzz/readers.h"

#include <QtTest>

// The bytes: the product's type, for a new device; how many garblings follow; for each of them which kind of
// answer it hits, the place and the new byte; then input reports.
namespace
{
constexpr int garbling_size = 3, report_size = 13;

const simulated_model *find_twin(int type)
{
    const auto found = std::ranges::find(simulated_models(), type, &simulated_model::type);
    return type && found != simulated_models().end() ? &*found : nullptr;
}

// A device under a kernel of its own.
class served_twin
{
public:
    served_twin(const simulated_model &model, const QByteArray &garblings)
        : m_garblings(garblings)
        , m_twin(model.make(model))
    {
        m_twin->set_noise([this](QByteArray &answer) { garble(answer); });
        m_twin->plug();
        m_served = make_device({m_twin->ids().vendor, m_twin->ids().product});
        if (!m_served)
            return;
        device().init(&m_kernel);
        while (!m_kernel.checked)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        for (int round = 0; round < 4; ++round) // a start takes several jobs, and may never end
            let_work();
    }

    ~served_twin()
    {
        if (m_served)
            device().stop_filter_thread();
    }

    void set_garblings(const QByteArray &garblings)
    {
        const std::lock_guard lock(m_mutex);
        m_garblings = garblings;
    }

    void send_reports(const QByteArray &bytes)
    {
        for (int at = 0; m_served && at < bytes.size(); at += report_size) {
            send_report(bytes.mid(at, report_size));
            let_work();
        }
        m_kernel.messages.clear();
    }

private:
    monitor_device_c &device() const { return static_cast<monitor_device_c &>(*m_served); }

    void garble(QByteArray &answer)
    {
        const std::lock_guard lock(m_mutex);
        for (int at = 0; at + garbling_size <= m_garblings.size(); at += garbling_size)
            if (quint8(m_garblings[at]) % 32 == (quint8(answer[0]) + answer.size()) % 32 && answer.size() > 1)
                answer[1 + quint8(m_garblings[at + 1]) % (answer.size() - 1)] = m_garblings[at + 2];
    }

    // The first byte chooses among those that the twin declares, the second may cut its end off.
    void send_report(const QByteArray &bytes)
    {
        QVector<std::pair<int, simulated_report>> inputs;
        const auto &interfaces = m_twin->model().interfaces;
        for (int interface = 0; interface < int(interfaces.size()); ++interface)
            for (const simulated_collection &collection : interfaces[interface])
                for (const simulated_report &report : collection.reports)
                    if (report.kind == report_kind::input)
                        inputs.append({interface, report});
        if (inputs.isEmpty())
            return;
        const auto [interface, report] = inputs[quint8(bytes[0]) % inputs.size()];
        const int cut = quint8(bytes.size() > 1 ? bytes[1] : 0);
        const int missing = cut % 4 ? 0 : cut / 4 % report.size;
        m_twin->send(
            (char(report.id) + bytes.mid(2)).leftJustified(report.size - missing, 0, true), interface);
    }

    // Until the device's thread has done all that it was given.
    void let_work()
    {
        const auto is_done = std::make_shared<bool>();
        device().worker().run([](device_link &) { return true; }, [is_done](bool) { *is_done = true; });
        while (!*is_done)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }

    std::mutex m_mutex;
    QByteArray m_garblings;
    const std::unique_ptr<simulated_device> m_twin;
    test_kernel m_kernel;
    component_ptr<monitor_device_i> m_served;
};

struct device_input {
    QByteArray garblings, reports;

    explicit device_input(const QByteArray &bytes)
        : garblings(bytes.mid(1, quint8(bytes.isEmpty() ? 0 : bytes[0]) % 16 * garbling_size))
        , reports(bytes.mid(1 + garblings.size()))
    {
        set_clock_speed(500);
        qputenv("PATH", "/nowhere"); // some reports open programs, thousands of times
    }
};

// Most protocols mean something by small numbers.
QByteArray device_sample(int reports)
{
    static QRandomGenerator random(1);
    QByteArray sample = QByteArray::fromHex("02 090500 110900");
    for (int count = 0; count < reports * report_size; ++count)
        sample += char(random.bounded(random.bounded(3) ? 8 : 256));
    return sample;
}
} // namespace

QByteArrayList new_device_samples()
{
    QByteArrayList samples;
    for (int type = 0; type < 128; ++type)
        if (find_twin(type))
            samples += char(type) + device_sample(20);
    return samples;
}

void read_from_new_device(const QByteArray &bytes)
{
    const simulated_model *model = bytes.isEmpty() ? nullptr : find_twin(bytes[0]);
    const device_input input(bytes.mid(1));
    if (model)
        served_twin(*model, input.garblings).send_reports(input.reports);
}

QByteArrayList device_samples()
{
    return {device_sample(4), device_sample(4)};
}

void read_from_device(const char *name, const QByteArray &bytes)
{
    static const char *running_name;
    static auto &running = *new std::optional<served_twin>;
    const device_input input(bytes);
    if (!running_name)
        qAddPostRoutine([] { running.reset(); });
    if (std::exchange(running_name, name) != name)
        running.emplace(*find_simulated_model(name), QByteArray());
    running->set_garblings(input.garblings);
    running->send_reports(input.reports);
    running->set_garblings({});
}
