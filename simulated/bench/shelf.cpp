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

// Products that share a name are told apart by the name of their row.
QString title_of(const simulated_model &model)
{
    const auto product = [](const simulated_model &one) { return global_func_c::get_disp_name(one.type); };
    const auto &all = simulated_models();
    const auto first = std::find_if(
        all.begin(), all.end(), [&](const simulated_model &one) { return product(one) == product(model); });
    return &*first == &model && model.type ? product(model) : QString(model.name).toUpper().replace('_', ' ');
}

QJsonObject state_of(const desk_item &item)
{
    QJsonArray lights, controls;
    for (const QColor &light : item.lights())
        lights.append(light.name());
    for (const desk_control &control : item.controls())
        controls.append(
            QJsonObject{{"name", control.name}, {"value", control.value}, {"maximum", control.maximum}});
    return {{"plugged", true}, {"buttons", QJsonArray::fromStringList(item.buttons())}, {"lights", lights},
        {"controls", controls}, {"note", item.note()}};
}

QJsonValue use_by_hand(desk_item &item, const QString &verb, const QString &rest)
{
    if (verb == "press" || verb == "release")
        item.press(rest, verb == "press");
    else if (verb == "key" || verb == "unkey")
        item.press_key(rest.toInt(), verb == "key");
    else if (verb == "set")
        item.set_control(rest.section(' ', 1), rest.section(' ', 0, 0).toInt());
    else
        return error("not understood: " + verb + ' ' + rest);
    return "ok";
}

QJsonValue log_of(const simulated_uinput &kernel)
{
    if (kernel.device_count() == 0)
        return error("no gamepad is plugged in");
    QJsonArray lines;
    for (const auto &[type, code, value] : kernel.events())
        lines.append(QString("%1 %2 %3").arg(type).arg(code).arg(value));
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
    for (const simulated_program &program : simulated_programs())
        if (name == program.name)
            return order_program(program, verb, rest);
    if (verb == "gamepad")
        return log_of(m_uinput);
    simulated_device *device = find(name);
    if (!device)
        return error("no device is called " + name);

    if (verb == "log")
        return log_of(*device);
    if (verb == "plug" && rest == "outdated")
        device->set_firmware_version(100);
    if (verb == "plug")
        device->plug(rest == "updating");
    else if (verb == "unplug")
        device->unplug();
    else if (verb == "send" && !rest.isEmpty())
        device->send(QByteArray::fromHex(rest.toLatin1()));
    else if (verb == "mood" && moods.contains(rest.section(' ', 0, 0)))
        device->set_mood(
            device_mood(moods.indexOf(rest.section(' ', 0, 0))), rest.section(' ', 1, 1).toInt() ?: -1);
    else
        return use_by_hand(*device, verb, rest);
    return "ok";
}

QJsonValue shelf::order_program(const simulated_program &program, const QString &verb, const QString &rest)
{
    if (verb == "plug" || verb == "unplug") {
        m_programs.erase(program.name);
        if (verb == "plug")
            m_programs[program.name] = program.start();
        return "ok";
    }
    const auto running = m_programs.find(program.name);
    return running == m_programs.end() ? error(QString(program.name) + " does not run")
                                       : use_by_hand(*running->second, verb, rest);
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
    static QMap<QString, QString> titles;
    QJsonArray all;
    for (const simulated_model &model : simulated_models()) {
        const simulated_device &device = *find(model.name);
        if (!titles.contains(model.name))
            titles[model.name] = title_of(model);
        QJsonObject entry = device.is_plugged() ? state_of(device) : QJsonObject{{"plugged", false}};
        entry["name"] = model.name;
        entry["product"] = titles[model.name];
        if (device.is_plugged()) {
            entry["updating"] = device.is_updating();
            entry["typed"] =
                QJsonArray::fromStringList(device.typed().sent().mid(device.typed().sent().size() - 12));
        }
        all.append(entry);
    }
    for (const simulated_program &program : simulated_programs()) {
        const auto running = m_programs.find(program.name);
        QJsonObject entry =
            running != m_programs.end() ? state_of(*running->second) : QJsonObject{{"plugged", false}};
        entry["name"] = program.name;
        entry["product"] = program.title;
        all.append(entry);
    }
    return all;
}
