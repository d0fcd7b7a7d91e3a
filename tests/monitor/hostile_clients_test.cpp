#include "persistence/settings.h"
#include "products/mice/mouse_model.h"
#include "tests/monitor/running_monitor.h"

#include <QLocalSocket>
#include <QRandomGenerator>

using namespace product;

// Programs of the own user that do not speak the monitor's language, or lie in it.
class hostile_clients_test : public QObject
{
    Q_OBJECT

    QRandomGenerator random{20220104};

    QByteArray random_bytes(int size)
    {
        QByteArray bytes(size, 0);
        std::generate(bytes.begin(), bytes.end(), [this] { return char(random.generate()); });
        return bytes;
    }

    template <class Value> Value any_of(std::initializer_list<Value> values)
    {
        return values.begin()[random.bounded(int(values.size()))];
    }

    // Any record but those that end the monitor, as a rule with what belongs behind it.
    QByteArray random_record(const QStringList &keys)
    {
        ipc_data_s record;
        record.product_type = any_of<quint16>({IPC_GUI, IPC_GUI, IPC_FIRMWARE, IPC_PARL, IPC_DEVICE_SERVICE,
            vask_nuvo_vizor, vask_nuvo_vizor, halm_gray, 0, quint16(random.bounded(100, 0xFFFF))});
        record.command = any_of<quint32>({quint32(random.bounded(45)), random.generate()});
        record.set_text(keys[random.bounded(keys.size())]);
        return write_all(record) + random_extra(record.product_type, record.command)
            + random_bytes(random.bounded(50) ? 0 : 7);
    }

    QByteArray random_extra(int channel, quint32 command)
    {
        if (channel == IPC_DEVICE_SERVICE)
            return command ? write_all(random_bytes(random.bounded(40))) : QByteArray();
        if (channel == IPC_GUI && command == CSC_CHANGE_LANGUAGE)
            return random_bytes(4);
        const bool is_update = channel == IPC_GUI
            ? command == CSC_START_FIRMWARE_UPDATE || command == CSC_FINISH_FIRMWARE_UPDATE
            : channel == IPC_FIRMWARE
                && (command == FUC_START_FIRMWARE_UPDATE || command == FUC_FINISH_FIRMWARE_UPDATE);
        return is_update ? random_bytes(2) : QByteArray();
    }

private slots:
    void the_monitor_goes_on()
    {
        global_func_c::init();
        const auto mouse = make_mouse("vizor");
        mouse->plug();
        running_monitor monitor;
        gui_client gui;
        QVERIFY(gui.wait_for_product(vask_nuvo_vizor));

        share_memory_pool_c pool;
        QStringList keys = {"", "nothing is shared here", QString(256, QChar(0x20AC)).left(80)};
        for (const int size : {1, 4, 100, 100000})
            keys.append(pool.share("GARBAGE", random_bytes(size)));
        const QByteArray state = gui.states[vask_nuvo_vizor];
        keys.append(pool.share("GARBAGE", state.left(state.size() / 3)));

        const QString name = settings_file(global_func_c::get_setting_path() + "monitor.ini")
                                 .plain_value("local_server_name/vexlor_monitor")
                                 .toString();
        for (int client = 0; client < 60; ++client) {
            QLocalSocket socket;
            socket.connectToServer(name);
            QVERIFY(socket.waitForConnected());
            for (int i = 0; i < 40; ++i)
                socket.write(client % 4 ? random_record(keys) : random_bytes(random.bounded(600)));
            socket.flush();
            QTest::qWait(client % 3); // some leave at once
            QVERIFY(monitor.is_running());
        }

        gui_client again;
        QVERIFY(again.wait_for_product(vask_nuvo_vizor));
        const mouse_model &model = *find_mouse_model(vask_nuvo_vizor);
        const auto reaches_the_mouse = [&] {
            const QByteArray before = mouse->settings(1);
            if (!again.states[vask_nuvo_vizor].contains(before)) { // older than a reset or an apply
                again.send(vask_nuvo_vizor, CSC_GET_ALL_DATA, {});
                QTest::qWait(100);
                return false;
            }
            QByteArray wanted = before;
            model.dpi.set(wanted, 0, 100 * random.bounded(1, 50));
            wanted = model.settings.sealed(wanted, 1);
            return again.apply(vask_nuvo_vizor, before, wanted) && mouse->settings(1) == wanted;
        };
        QVERIFY(QTest::qWaitFor(reaches_the_mouse, 20000)); // a reset may be under way
        QVERIFY(monitor.end());
    }
};

QTEST_MAIN(hostile_clients_test)
#include "hostile_clients_test.moc"
