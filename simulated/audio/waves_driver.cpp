// The stand-in of the audio-driver program. It keeps the parameters of each headset, answers questions about
// them, and ends with the monitor. In the notes of "driver" stand its process id and the requests that it
// got; "status" and "report" there say how it answers.

#include "platform/program_link.h"
#include "simulated/audio/audio_notes.h"

#include <QCoreApplication>
#include <QDataStream>

namespace
{
enum message { broadcast = 1, control, data };
enum code { parameters = 7806, entries, target, status, install_report };

QByteArray take_parameters(const QString &headset, const QByteArray &bytes)
{
    settings_file notes = audio_notes(headset);
    QByteArray answer;
    QDataStream in(bytes), out(&answer, QIODevice::WriteOnly);
    in.setByteOrder(QDataStream::LittleEndian);
    out.setByteOrder(QDataStream::LittleEndian);
    for (int count = 0; count < 100 && !in.atEnd(); ++count) { // it has room for no more
        quint16 reserved, kind, endpoint;
        quint32 id;
        double value;
        in >> reserved >> kind >> id >> endpoint >> value;
        const QString key = QString("%1_%2_%3").arg(kind | 1).arg(id).arg(endpoint);
        if (kind & 1)
            notes.set_plain_value(key, value);
        else
            value = notes.plain_value(key).toDouble();
        out << reserved << kind << id << endpoint << value;
    }
    return answer;
}

void serve(program_link &client, quint64 hello)
{
    QObject::connect(&client, &program_link::received,
        [&client, hello, headset = QString()](const link_message &message) mutable {
            if (message.number == broadcast && message.code == hello) {
                client.send({control, status, audio_notes("driver").plain_value("status").toUInt(), {}});
            } else if (message.number == control && message.code == status) {
                audio_notes("driver").set_plain_value("request", message.value);
                client.send(
                    {control, install_report, audio_notes("driver").plain_value("report", 1).toUInt(), {}});
            } else if (message.code == target) {
                headset = QString::fromLocal8Bit(message.data);
                client.send({data, target, 0, {}});
            } else if (message.code == parameters) {
                client.send({data, parameters, 0, take_parameters(headset, message.data)});
            } else if (message.code == entries) {
                client.send({data, entries, 0, message.data});
            }
        });
}
} // namespace

int main(int count, char **arguments)
{
    QCoreApplication application(count, arguments);
    audio_notes("driver").set_plain_value("process", application.applicationPid());
    program_link monitor("waves_driver", "waves_monitor"), window("waves_driver_for_window", "waves_window");
    serve(monitor, 1);
    serve(window, 2);
    QObject::connect(&monitor, &program_link::peer_left, &application, &QCoreApplication::quit);
    return monitor.is_peer_present() ? application.exec() : 0;
}
