#include "contracts/partner_devices.h"
#include "devices/base/device_face.h"
#include "devices/base/lighting_device.h"
#include "devices/base/lighting_listener.h"
#include "devices/base/updating_device.h"
#include "dormant/monitor/lookups.h"
#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"
#include "monitor/kernel.h"
#include "monitor/lock_files.h"
#include "monitor/services/desktop_pointer.h"
#include "monitor/services/device_service.h"
#include "platform/input.h"
#include "simulated/system.h"
#include "tests/devices/played_effects.h"
#include "tests/devices/test_kernel.h"
#include "tests/monitor/running_monitor.h"

#include <QLockFile>
#include <QtTest>

using namespace product;

namespace
{
QByteArray read_file(const QString &path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

class key_listener : public listener_i, public hook_key_listener_i
{
public:
    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, hook_key_listener_i>(this, id);
    }
    void release() override { }
    void on_mgr_released(listener_mgr_i *) override { }
    void on_key_down(int usage) override { keys += QString("+%1").arg(usage); }
    void on_key_up(int usage) override { keys += QString("-%1").arg(usage); }

    QString keys;
};

class lit_device final : public monitor_device_c, public device_face<os_power_status_listener_i>
{
public:
    explicit lit_device(int type)
        : monitor_device_c(type)
        , device_face(this)
    {
    }
    void on_os_power_status(int state) override { states += state; }

    QVector<int> states;
};

// The device service, as far as the monitor sees it before they are connected.
class played_service
{
public:
    played_service()
    {
        QFile program(path);
        if (program.open(QFile::WriteOnly))
            program.write("#!/bin/sh\necho >>" + log.toUtf8() + "\nexec sleep 100\n");
        program.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    }
    ~played_service() { QFile::remove(path); }

    int starts() const { return read_file(log).size(); }

private:
    QTemporaryDir m_folder;
    const QString path = get_app_dir() + "Vexlor_dev_service";
    const QString log = m_folder.filePath("log");
};

class service_connection final : public monitor_ipc_server_i
{
public:
    void *query_interface(const guid &id) override { return find_interface<monitor_ipc_server_i>(this, id); }
    void release() override { }
    void send_data(int, const IPC_Command_Info &) override { }
    void send_data(int channel, const QByteArray &bytes) override
    {
        sent += QString::number(channel) + ' ' + bytes.toHex();
    }
    bool is_gui_connected() override { return false; }
    bool is_connected(int) override { return is_there; }
    void disconnect(int) override { }

    bool is_there = false;
    QStringList sent;
};
} // namespace

class kernel_services_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
        set_clock_speed(10);
    }

    void keys_pressed_anywhere_reach_the_listeners()
    {
        const component_ptr<monitor_kernel_c> kernel(new monitor_kernel_c);
        key_listener listener;
        kernel->attach_listener(&listener);
        for (const bool is_pressed : {true, false}) // both at once, left and right
            for (const quint8 control : {0xE0, 0xE4})
                QVERIFY(send_key(control, is_pressed));
        QTRY_COMPARE(listener.keys, QString("+224+228-224-228"));
        kernel->detach_listener(&listener);
    }

    void devices_with_current_firmware_follow_the_display()
    {
        const component_ptr<monitor_kernel_c> kernel(new monitor_kernel_c);
        auto *current = new lit_device(vask_orva);
        auto *outdated = new lit_device(melo_100);
        kernel->devices().add(current);
        kernel->devices().add(outdated);
        kernel->add_fw_ok_product(vask_orva);
        for (const int state : {MONITOR_DIMMED, MONITOR_OFF, MONITOR_OPEN})
            kernel->on_os_power_status(state);
        QCOMPARE(current->states, QVector<int>({2, 0, 1}));
        QCOMPARE(outdated->states, QVector<int>());
    }

    void without_a_partner_keys_act_on_the_own_devices_data()
    {
        QTest::addColumn<int>("function");
        QTest::addColumn<QByteArray>("target_layer"); // what the mouse gets that the key names
        QTest::addColumn<QByteArray>("other_layer");
        const QByteArray flip = "10 10 01 00 00";
        QTest::newRow("Flip-Shift of one") << 0xF5 << flip << QByteArray();
        QTest::newRow("Flip-Shift of all") << 0x8C << flip << flip;
        QTest::newRow("Lock-Aim") << 0xF9 << QByteArray("10 10 00 00 03") << QByteArray();
    }

    void without_a_partner_keys_act_on_the_own_devices()
    {
        QFETCH(int, function);
        const auto target = make_mouse("vizor");
        const auto other = make_mouse("halm_gray");
        target->plug();
        other->plug();
        const component_ptr<monitor_kernel_c> kernel(new monitor_kernel_c);
        kernel->init();
        QTRY_COMPARE(kernel->device_count(), 2);
        QTRY_VERIFY(!kernel->device_at(0)->is_reading_device_info());
        QTRY_VERIFY(!kernel->device_at(1)->is_reading_device_info());

        const parl_key_record_s key = {maker_vendor_id, other->ids().product, quint8(function),
            maker_vendor_id, target->ids().product, 0};
        kernel->set_parl_data(write_all(key));
        kernel->flush_parl_data();
        const auto layer = [](const block_mouse &mouse) {
            QByteArray sent;
            for (const QByteArray &report : mouse.written(16))
                sent += report.left(5).toHex(' ');
            return sent;
        };
        QFETCH(QByteArray, target_layer);
        QTRY_COMPARE(layer(*target), target_layer);
        QTest::qWait(100);
        QTEST(layer(*other), "other_layer");
    }

    void the_device_service_runs_while_there_is_lighting()
    {
        const played_service program;
        served_devices devices;
        service_connection connection;
        device_service service(devices, connection);
        const auto add = [&](int type) {
            devices.add(new updating_device_c(type, maker_vendor_id));
            service.follow_devices();
        };
        const auto remove_last = [&] {
            devices.release(devices.all().last());
            service.follow_devices();
        };
        add(vask_nuvo_vizor);
        add(vask_orva);
        add(melo_100);
        QTRY_COMPARE(program.starts(), 1);
        remove_last();
        remove_last();
        add(vask_orva); // while it is still ending
        QTRY_COMPARE(program.starts(), 2);

        connection.is_there = true;
        add(melo_100);
        QVERIFY(connection.sent.isEmpty());
        remove_last();
        remove_last();
        QCOMPARE(connection.sent.join(','), QString("65535 0000001f"));
        QCOMPARE(program.starts(), 2);
    }

    void a_mouse_wheel_moves_the_lights_up_and_down()
    {
        played_effects effects;
        test_kernel kernel;
        kernel.effects = &effects;
        service_host host(kernel);
        const desktop_pointer pointer(host);
        auto *mouse = new lit_device(vask_orva);
        monitor_device_i &device = *mouse;
        device.init(&kernel);
        host.devices.add(&device);
        orva_device_base_c light(device, vask_orva, [](const auto &) {});
        orva_device_listener_c input(device, [] { return 0; }, {});
        mouse->add_face(orva_device_i::iid, static_cast<orva_device_i *>(&light));
        mouse->add_face(orva_device_listener_i::iid, static_cast<orva_device_listener_i *>(&input));

        for (const int turned : {120 << 16, -240 * 65536})
            host.clients.dispatch({{.product_type = IPC_DEVICE_SERVICE},
                write_all(device_service_event_t{.kind = DSE_WHEEL, .value = turned})});
        QCOMPARE(effects.events, QStringList({"15 #ffffff 5 1", "15 #ffffff 5 -1"}));
    }

    void the_kernel_knows_which_devices_concern_other_programs()
    {
        const component_ptr<monitor_kernel_c> kernel(new monitor_kernel_c);
        kernel->init();
        kernel->devices().add(new lit_device(vask_orva));
        kernel->devices().add(new lit_device(vask_xp));
        QCOMPARE(successor_product_ids(kernel->devices().all()), QVector{global_func_c::get_pid(vask_xp)});
        QVERIFY(!kernel->needs_audio_driver());

        simulated_device dock({.name = "dock",
            .type = qir_max_air_dock,
            .interfaces = {{{0xFF00, 1, {{report_kind::feature, 0, 65}}}}}});
        dock.plug();
        QTRY_VERIFY(kernel->needs_audio_driver());
        dock.unplug();
        QTRY_VERIFY(!kernel->needs_audio_driver());
        kernel->devices().add(new lit_device(qir_pro_air_dongle));
        QVERIFY(kernel->needs_audio_driver());
    }

    void only_locks_that_nobody_holds_are_removed()
    {
        const QTemporaryDir folder;
        QDir(folder.path()).mkpath("a/b");
        const auto path = [&](const char *name) { return folder.filePath(name); };
        for (const char *name : {"own.lock", "a/old.lock", "a/b/old.lock", "a/old.LOCK", "a/lock"}) {
            QFile file(path(name));
            QVERIFY(file.open(QFile::WriteOnly));
            file.write("123456789\nsomebody\nhere\n");
        }
        QLockFile held(path("a/held.lock"));
        QVERIFY(held.tryLock());
        remove_stale_lock_files(folder.path() + '/');
        QStringList left;
        for (QDirIterator files(folder.path(), QDir::Files, QDirIterator::Subdirectories); files.hasNext();)
            left += files.next().mid(folder.path().size() + 1);
        left.sort();
        QCOMPARE(left.join(' '), QString("a/held.lock a/lock a/old.LOCK own.lock"));
    }
};

QTEST_MAIN(kernel_services_test)
#include "kernel_services_test.moc"
