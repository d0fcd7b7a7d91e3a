#include "platform/machine_load.h"

#include <QDir>
#include <QRegularExpression>

namespace
{
QByteArray content(const QString &path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.read(4096).trimmed() : QByteArray();
}

bool has_screen(const QDir &card)
{
    const QStringList connectors = card.entryList({"card*-*"}, QDir::Dirs);
    return std::any_of(connectors.begin(), connectors.end(), [&card](const QString &connector) {
        return content(card.filePath(connector + "/status")) == "connected";
    });
}
} // namespace

processor_meter::processor_meter(const QString &times)
    : m_times(times)
{
    read();
}

// "cpu", then the ticks spent on: user, nice, system, idle, waiting for disks, two kinds of interrupts,
// stolen.
int processor_meter::read()
{
    const QByteArrayList ticks = content(m_times).split('\n').first().simplified().split(' ').mid(1, 8);
    quint64 total = 0;
    for (const QByteArray &part : ticks)
        total += part.toULongLong();
    const quint64 idle = ticks.value(3).toULongLong() + ticks.value(4).toULongLong();
    const qint64 passed = qint64(total - std::exchange(m_total, total));
    const qint64 rested = qint64(idle - std::exchange(m_idle, idle));
    return passed > 0 ? int(std::clamp<qint64>((passed - rested) * 100 / passed, 0, 100)) : 0;
}

int memory_load(const QString &figures)
{
    const QString text = content(figures);
    const auto figure = [&text](const QString &name) {
        return QRegularExpression(name + ": *(\\d+)").match(text).captured(1).toLongLong();
    };
    const qint64 total = figure("MemTotal");
    return total ? int((total - figure("MemAvailable")) * 100 / total) : 0;
}

graphics_meter::graphics_meter(const QString &cards)
{
    constexpr int vendor_with_files = 0x1002, vendor_with_library = 0x10DE;
    const QFileInfoList all = QDir(cards).entryInfoList({"card?"}, QDir::Dirs);
    const auto shown = std::find_if(
        all.begin(), all.end(), [](const QFileInfo &card) { return has_screen(card.filePath()); });
    if (all.isEmpty())
        return;
    // Some drivers do not tell of their screens.
    const QString device = (shown != all.end() ? *shown : all.first()).filePath() + "/device/";
    const int vendor = content(device + "vendor").toInt(nullptr, 0);
    if (vendor == vendor_with_files) {
        m_driver_files = device;
        m_has_failed = !QFile::exists(device + "gpu_busy_percent");
    } else if (vendor == vendor_with_library) {
        m_library = std::make_unique<loaded_library>("libnvidia-ml.so.1",
            QStringList{"nvmlInit_v2", "nvmlShutdown", "nvmlDeviceGetCount_v2",
                "nvmlDeviceGetHandleByIndex_v2", "nvmlDeviceGetUtilizationRates",
                "nvmlDeviceGetTemperature"});
        m_has_failed = !m_library->is_complete() || m_library->function<int()>("nvmlInit_v2")() != 0;
        if (m_has_failed)
            m_library.reset();
    }
}

graphics_meter::~graphics_meter()
{
    if (m_library)
        m_library->function<int()>("nvmlShutdown")();
}

int graphics_meter::load()
{
    if (!m_driver_files.isEmpty())
        return content(m_driver_files + "gpu_busy_percent").toInt();
    return average_of_library([](loaded_library &library, void *card) {
        uint processor_and_memory[2] = {};
        library.function<int(void *, uint *)>("nvmlDeviceGetUtilizationRates")(card, processor_and_memory);
        return int(processor_and_memory[0]);
    });
}

int graphics_meter::temperature()
{
    if (!m_driver_files.isEmpty()) {
        const QDir sensors(m_driver_files + "hwmon");
        return content(sensors.filePath(sensors.entryList({"hwmon*"}).value(0) + "/temp1_input")).toInt()
            / 1000;
    }
    return average_of_library([](loaded_library &library, void *card) {
        uint degrees = 0;
        library.function<int(void *, int, uint *)>("nvmlDeviceGetTemperature")(card, 0, &degrees);
        return int(degrees);
    });
}

int graphics_meter::average_of_library(int (*read)(loaded_library &, void *))
{
    uint count = 0;
    if (!m_library || m_library->function<int(uint *)>("nvmlDeviceGetCount_v2")(&count) != 0)
        return 0;
    int sum = 0, cards = 0;
    for (uint index = 0; index < count; ++index)
        if (void *card = nullptr;
            m_library->function<int(uint, void **)>("nvmlDeviceGetHandleByIndex_v2")(index, &card) == 0) {
            sum += read(*m_library, card);
            ++cards;
        }
    return cards ? sum / cards : 0;
}
