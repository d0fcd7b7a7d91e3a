#pragma once

#include "contracts/record_channel.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/share_memory.h"
#include "persistence/stream.h"
#include "platform/clock.h"
#include "simulated/devices/block_mouse.h"
#include "simulated/devices/table_keyboard.h"

#include <QPoint>
#include <QProcess>
#include <QtTest>

#include <csignal>

// The monitor as users have it. Its time goes as fast as the test says.
class running_monitor
{
public:
    explicit running_monitor(
        int speed = 10, const QStringList &arguments = {}, const QString &folder = SUITE_FOLDER)
    {
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("PLEXA_CLOCK_SPEED", QString::number(speed));
        process.setProcessEnvironment(environment);
        process.setProcessChannelMode(QProcess::MergedChannels);
        process.start(folder + "/Vexlor_Plexa_Monitor", arguments);
        (void)process.waitForStarted();
    }

    ~running_monitor()
    {
        if (is_running())
            (void)end();
        if (QTest::currentTestFailed())
            qInfo("%s", process.readAll().constData());
    }

    // Before a window starts, which would start a monitor of its own.
    void wait_until_it_holds_its_lock() { (void)process.waitForReadyRead(60000); }

    bool is_running() const { return process.state() == QProcess::Running; }

    bool has_ended(int limit = 60000) // by itself, and in order
    {
        return QTest::qWaitFor([this] { return !is_running(); }, limit)
            && process.exitStatus() == QProcess::NormalExit && process.exitCode() == 0;
    }

    bool end()
    {
        process.terminate();
        const bool is_ended = has_ended();
        if (!is_ended)
            kill();
        return is_ended;
    }

    int device_threads() const
    {
        int count = 0;
        const QDir tasks(QString("/proc/%1/task").arg(process.processId()));
        for (const QString &task : tasks.entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
            QFile name(tasks.filePath(task + "/comm"));
            count += name.open(QFile::ReadOnly) && name.readAll() == "device\n";
        }
        return count;
    }

    void kill()
    {
        process.kill();
        (void)process.waitForFinished();
    }

    QProcess process;
};

// What the configuration program does at its end of the connection.
class gui_client : public QObject
{
public:
    gui_client()
    {
        connect(&monitor, &record_channel::connected, this,
            [this] { monitor.send(IPC_GUI, CSC_SOCKET_CONNECTED); });
        connect(&monitor, &record_channel::received, this,
            [this](const ipc_message &message) { on_record(message.record()); });
    }

    bool wait_for_product(int type) // until its state is known
    {
        return QTest::qWaitFor([&] { return connected.contains(type) && states.contains(type); }, 60000);
    }

    void send(int channel, quint32 command, const QByteArray &data)
    {
        monitor.send(quint16(channel), command, pool.share("TEST", data));
    }

    // Puts new bytes in the place of those in the product's state, and waits until that is done.
    bool apply(int type, const QByteArray &before, const QByteArray &now)
    {
        QByteArray state = states.value(type);
        const int at = state.indexOf(before);
        if (at < 0)
            return false;
        states[type] = state.replace(at, before.size(), now);
        return apply(type, state);
    }

    bool apply(int type, const QByteArray &state)
    {
        const int before = unlocks;
        send(type, CSC_APPLY_SETTINGS, state);
        return QTest::qWaitFor([&] { return unlocks > before; }, 60000);
    }

    record_channel monitor{"vexlor_monitor"};
    share_memory_pool_c pool;
    QSet<int> connected;
    QSet<int> ready;
    QMap<uint, int> versions;
    QMap<int, QPoint> ids;
    QMap<int, QByteArray> states; // by channel
    QVector<ipc_data_s> records;
    struct message {
        int channel;
        quint32 command;
        QByteArray data; // from the shared block that the text names
    };
    QVector<message> news;
    int unlocks = 0;

private:
    void on_record(const ipc_data_s &record)
    {
        records.append(record);
        const QByteArray data = read_share_memory(record.text());
        news.append({record.product_type, record.command, data});
        if (record.product_type == IPC_GUI && record.command == MSC_DEVICES_CONNECTED_INFO && !data.isEmpty())
            QVERIFY(read_all(data, connected, ready, versions, ids));
        else if (record.command == MSC_GET_ALL_DATA && !data.isEmpty()) // the device may have left again
            states[record.product_type] = data;
        else if (record.command == MSC_PLEXA_UNLOCK)
            ++unlocks;
    }
};

template <class Device> std::unique_ptr<Device> make_simulated(const char *name)
{
    const simulated_model &model = *find_simulated_model(name);
    return std::unique_ptr<Device>(static_cast<Device *>(model.make(model).release()));
}

inline std::unique_ptr<block_mouse> make_mouse(const char *name)
{
    return make_simulated<block_mouse>(name);
}

inline std::unique_ptr<table_keyboard> make_keyboard(const char *name)
{
    return make_simulated<table_keyboard>(name);
}
