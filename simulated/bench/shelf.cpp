#include "simulated/bench/shelf.h"

#include "foundation/product_registry.h"

#include <QJsonArray>
#include <QJsonObject>

namespace
{
const QStringList moods = {"well", "busy", "failed", "refusing", "silent"};
const QStringList directions = {"set feature", "get feature", "output", "input"};

QJsonValue error(const QString &text)
{
    return QJsonObject{{"error", text}};
}

QJsonValue log_of(const simulated_device &device)
{
    QJsonArray lines;
    for (const exchanged_report &entry : device.log())
        lines.append(
            QJsonObject{{"ms", entry.microseconds / 1000.0}, {"direction", directions[entry.direction]},
                {"interface", entry.interface}, {"report", QString(entry.report.toHex(' '))}});
    return lines;
}
} // namespace

QJsonValue shelf::carry_out(const QString &line)
{
    const QString verb = line.section(' ', 0, 0);
    const QString name = line.section(' ', 1, 1);
    const QString rest = line.section(' ', 2);
    if (verb == "list")
        return list();
    simulated_device *device = find(name);
    if (!device)
        return error("no device is called " + name);

    if (verb == "log")
        return log_of(*device);
    if (verb == "plug")
        device->plug(rest == "updating");
    else if (verb == "unplug")
        device->unplug();
    else if (verb == "press" || verb == "release")
        device->press(rest, verb == "press");
    else if (verb == "send" && !rest.isEmpty())
        device->send(QByteArray::fromHex(rest.toLatin1()));
    else if (verb == "mood" && moods.contains(rest.section(' ', 0, 0)))
        device->set_mood(
            device_mood(moods.indexOf(rest.section(' ', 0, 0))), rest.section(' ', 1, 1).toInt() ?: -1);
    else
        return error("not understood: " + line);
    return "ok";
}

simulated_device *shelf::find(const QString &name)
{
    const simulated_model *model = find_simulated_model(name.toUtf8());
    if (!model)
        return nullptr;
    std::unique_ptr<simulated_device> &device = m_devices[name];
    if (!device)
        device = model->make ? model->make(*model) : std::make_unique<simulated_device>(*model);
    return device.get();
}

QJsonValue shelf::list()
{
    QJsonArray devices;
    for (const simulated_model &model : simulated_models()) {
        const simulated_device &device = *find(model.name);
        QJsonArray lights;
        for (const QColor &light : device.lights())
            lights.append(light.name());
        const QVector<exchanged_report> log = device.log();
        const usb_ids ids = device.ids(device.is_updating());
        devices.append(
            QJsonObject{{"name", model.name}, {"product", global_func_c::get_disp_name(model.type)},
                {"plugged", device.is_plugged()}, {"updating", device.is_updating()},
                {"buttons", QJsonArray::fromStringList(device.buttons())}, {"lights", lights},
                {"ids", QString::asprintf("%04X:%04X", ids.vendor, ids.product)}, {"reports", log.size()},
                {"last", log.isEmpty() ? QString() : QString(log.last().report.left(16).toHex(' '))}});
    }
    return devices;
}
