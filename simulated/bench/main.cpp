// Plays devices and starts a program that sees them:
//
//     bench --plug halm_gray,vizor -- build/suite/Vexlor_Plexa_Monitor
//
// While it runs, "bench --ask 'press vizor DPI +'", started by that program or with its environment, does
// what shelf.h lists, and so does the window simulated/desk, which --desk opens.

#include "platform/processes.h"
#include "simulated/bench/shelf.h"
#include "simulated/system.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QJsonArray>
#include <QJsonDocument>
#include <QLocalServer>
#include <QLocalSocket>
#include <QProcess>
#include <QSocketNotifier>

#include <csignal>
#include <cstdio>
#include <unistd.h>

namespace
{
// One line in, one line out.
void serve(QLocalServer &server, shelf &devices)
{
    QObject::connect(&server, &QLocalServer::newConnection, [&] {
        QLocalSocket *client = server.nextPendingConnection();
        QObject::connect(client, &QLocalSocket::disconnected, client, &QObject::deleteLater);
        QObject::connect(client, &QLocalSocket::readyRead, client, [client, &devices] {
            while (client->canReadLine()) {
                const QJsonValue answer = devices.carry_out(QString::fromUtf8(client->readLine()).trimmed());
                // A document holds no single text, so the answer stands in a list.
                client->write(QJsonDocument(QJsonArray{answer}).toJson(QJsonDocument::Compact) + '\n');
            }
        });
    });
    if (!server.listen(simulated_system::instance().control_path()))
        qFatal("bench: cannot serve %s", qPrintable(simulated_system::instance().control_path()));
}

int ask(const QString &line)
{
    QLocalSocket bench;
    bench.connectToServer(simulated_system::instance().control_path());
    bench.write(line.toUtf8() + '\n');
    while (!bench.canReadLine())
        if (!bench.waitForReadyRead(10000)) {
            fprintf(stderr, "bench: no bench answers\n");
            return 1;
        }
    const QJsonValue answer = QJsonDocument::fromJson(bench.readLine())[0];
    const QJsonDocument document =
        answer.isArray() ? QJsonDocument(answer.toArray()) : QJsonDocument(answer.toObject());
    printf("%s\n", answer.isString() ? qPrintable(answer.toString()) : document.toJson().constData());
    return answer.isObject() ? 1 : 0;
}

QProcessEnvironment simulated_environment()
{
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    // By names alone: the list of preloaded libraries ends at a blank, which a folder's name may have.
    environment.insert("LD_PRELOAD", "libsimulated_nodes.so:libumockdev-preload.so.0");
    environment.insert("LD_LIBRARY_PATH",
        QStringList{QCoreApplication::applicationDirPath(), environment.value("LD_LIBRARY_PATH")}
            .filter(QRegExp("."))
            .join(':'));
    environment.insert("ASAN_OPTIONS", "verify_asan_link_order=0");
    return environment;
}

// A terminal's keys, and its end, reach the bench alone, which then tells the program to end: once. A bench
// that is killed takes the program with it.
class program_of_its_own final : public QProcess
{
    void setupChildProcess() override
    {
        setsid();
        end_with_parent();
    }
};

int signal_pipe[2];
} // namespace

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    QCommandLineParser options;
    options.addHelpOption();
    options.addOptions(
        {{"plug", "Devices that are there from the start, such as \"vizor,halm_gray outdated\".", "names"},
            {"desk", "Opens the window of the simulated devices."},
            {"ask", "Gives a running bench an order.", "order"}});
    options.addPositionalArgument(
        "program", "The program that sees the devices, and its arguments.", "[-- program ...]");
    options.process(application);
    if (options.isSet("ask"))
        return ask(options.value("ask"));

    // From here on no signal ends the bench before the simulated system is tidied away.
    pipe(signal_pipe);
    for (int number : {SIGINT, SIGTERM, SIGHUP})
        signal(number, [](int) { [[maybe_unused]] const auto written = write(signal_pipe[1], "", 1); });
    QSocketNotifier signalled(signal_pipe[0], QSocketNotifier::Read);

    typed_input::pass_keys_to_display();
    shelf devices;
    for (const QString &name : options.value("plug").split(',', Qt::SkipEmptyParts))
        if (devices.carry_out("plug " + name).isObject()) {
            fprintf(stderr, "bench: no device is called %s\n", qPrintable(name));
            return 1;
        }
    QLocalServer server;
    serve(server, devices);

    program_of_its_own desk;
    if (options.isSet("desk"))
        desk.start(QCoreApplication::applicationDirPath() + "/desk", QStringList());

    QStringList program = options.positionalArguments();
    if (program.isEmpty()) {
        QObject::connect(&signalled, &QSocketNotifier::activated, &application, &QCoreApplication::quit);
        return application.exec();
    }
    program_of_its_own process;
    process.setProcessChannelMode(QProcess::ForwardedChannels);
    process.setInputChannelMode(QProcess::ForwardedInputChannel);
    process.setProcessEnvironment(simulated_environment());
    QObject::connect(&process, qOverload<int, QProcess::ExitStatus>(&QProcess::finished),
        [&](int code, QProcess::ExitStatus status) {
            application.exit(status == QProcess::NormalExit ? code : 128);
        });
    process.start(program.takeFirst(), program);
    if (!process.waitForStarted()) {
        fprintf(stderr, "bench: %s\n", qPrintable(process.errorString()));
        return 127;
    }

    QObject::connect(&signalled, &QSocketNotifier::activated, &process, [&] {
        signalled.setEnabled(false);
        process.terminate();
    });
    const int result = application.exec();
    desk.waitForStarted(); // until then it has the bench's handler, which swallows the signal
    desk.terminate();
    desk.waitForFinished();
    return result;
}
