// The stand-in of the audio-driver program: its driver is up to date, and it keeps the parameters of each
// headset. It ends with the monitor.

#include "contracts/audio_parameters.h"
#include "platform/program_link.h"
#include "simulated/audio/audio_notes.h"

#include <QCoreApplication>
#include <QDataStream>

int main(int count, char **arguments)
{
    QCoreApplication application(count, arguments);
    program_link monitor(waves_link::program, waves_link::monitor);
    QString headset;
    QObject::connect(&monitor, &program_link::peer_left, &application, &QCoreApplication::quit);
    QObject::connect(&monitor, &program_link::received, [&](const link_message &message) {
        if (message.code == waves_link::hello) {
            monitor.send({waves_link::control, waves_link::status, 0, {}});
        } else if (message.code == waves_link::target) {
            headset = QString::fromLocal8Bit(message.data);
            monitor.send({waves_link::data, waves_link::target, 0, {}});
        } else if (message.code == waves_link::parameters) {
            QSettings notes = audio_notes(headset);
            QDataStream in(message.data);
            in.setByteOrder(QDataStream::LittleEndian);
            while (!in.atEnd()) {
                quint16 reserved, kind, endpoint;
                quint32 id;
                double value;
                in >> reserved >> kind >> id >> endpoint >> value;
                notes.setValue(QString("%1_%2_%3").arg(kind).arg(id).arg(endpoint), value);
            }
        }
    });
    return monitor.is_peer_present() ? application.exec() : 0;
}
