#include "foundation/firmware_guard.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "monitor/device_arrival.h"
#include "monitor/services/driver_reboot.h"
#include "persistence/product_notes.h"
#include "persistence/settings.h"
#include "platform/clock.h"
#include "platform/system_setup.h"
#include "simulated/simulated_device.h"
#include "simulated/system.h"
#include "tests/devices/test_kernel.h"

#include <QtTest>
#include <QtWidgets>

using namespace product;

namespace
{
// The program that installs audio drivers, and what the user is told of it.
class played_driver_program final : public waves_driver_i, public listener_mgr_i, public audio_driver_notice_i
{
public:
    ~played_driver_program() { m_listeners.release(this); }

    void *query_interface(const guid &id) override
    {
        return find_interface<waves_driver_i, listener_mgr_i, audio_driver_notice_i>(this, id);
    }
    void release() override { }
    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }

    bool start_driver_app() override
    {
        ++starts;
        return can_start;
    }
    bool is_connected() override { return connected; }
    int driver_status() override { return m_status; }
    void request_install() override { }
    void request_uninstall() override { }
    QString audio_target() override { return {}; }
    void set_audio_target(const QString &) override { }
    bool send_entry_lists(const QString &, const QVector<waves_entry_list_t> &) override { return false; }
    bool set_parameters(const QString &, const QVector<audio_parameter> &) override { return false; }
    void set_parameter_delayed(const QString &, const audio_parameter &, int) override { }
    void tell(int status)
    {
        connected = true;
        m_status = status;
        m_listeners.notify(&waves_driver_listener_i::on_driver_status_updated);
    }

    void show_install() override { shown += "install"; }
    void show_update() override { shown += "update"; }
    void show_reboot() override { shown += "reboot"; }
    void check_sound_devices(const QString &) override { }

    bool can_start = true;
    bool connected = false;
    int starts = 0;
    QStringList shown;

private:
    listener_list m_listeners;
    int m_status = ADS_UNKNOWN;
};

struct plugged_device : simulated_device {
    explicit plugged_device(int type)
        : simulated_device(
            {.name = "device", .type = type, .interfaces = {{{0xFF00, 1, {{report_kind::feature, 0, 65}}}}}})
    {
        plug();
    }
    ~plugged_device() override { unplug(); }
};

// The keyboard and its receiver answer the same question, each for itself.
struct mini_air : simulated_device {
    explicit mini_air(int type, int refused = 0)
        : simulated_device({.name = "mini air",
            .type = type,
            .interfaces = {{}, {{0x00FF, 1, {{report_kind::input, 8, 64}}}},
                {{0xFF00, 0, {{report_kind::feature, 7, 64}}}}}})
    {
        set_mood(refused ? device_mood::refusing : device_mood::well, refused);
        plug();
    }
    ~mini_air() override { unplug(); }

    bool on_set_feature(int interface, const QByteArray &report) override
    {
        if (report[1] == 3)
            send(("\x08\x09" + report.mid(2, 2)).leftJustified(64, 0));
        return simulated_device::on_set_feature(interface, report);
    }
};
} // namespace

// Which devices get an object. Devices in update mode have theirs at once, so they stand for all others.
class device_arrival_test : public QObject
{
    Q_OBJECT

    using types = QVector<int>;

    struct monitor {
        test_kernel kernel;
        served_devices devices;
        device_arrival arrival{devices, kernel};

        monitor() { arrival.start(); }
        types served() const
        {
            types found;
            for (monitor_device_i *device : devices.all())
                found.append(device->product_type());
            return found;
        }
    };

    // Hears what devices tell of their firmware, as the kernel does.
    struct hearing_monitor : monitor, device_start_observer_i {
        hearing_monitor() { kernel.service = static_cast<device_start_observer_i *>(this); }
        ~hearing_monitor() { kernel.service = nullptr; }
        void *query_interface(const guid &id) override
        {
            return find_interface<device_start_observer_i>(this, id);
        }
        void release() override { }
        void on_device_checked(monitor_device_i *device) override { arrival.on_device_checked(device); }
    };

    struct updating_device : simulated_device {
        explicit updating_device(int type)
            : simulated_device({.name = "device", .type = type})
        {
            plug(true);
        }
        ~updating_device() override { unplug(); }
    };

    static QString log_folder() { return global_func_c::get_user_data_path() + "log/arrival/"; }

    // How often the monitor has wanted an object for the product, whether or not there is a class for it.
    static int tried(int type)
    {
        int count = 0;
        const QString id = "PID = " + QString::number(global_func_c::get_pid(type), 16);
        const QString served = "PID:" + QString::number(global_func_c::get_pid(type), 16);
        for (const QFileInfo &log : QDir(log_folder()).entryInfoList(QDir::Files)) {
            QFile file(log.filePath());
            if (file.open(QFile::ReadOnly))
                for (const QString &line : QString(file.readAll()).split('\n'))
                    count += line.contains(" plugging") && (line.contains(id) || line.contains(served));
        }
        return count;
    }

    static std::unique_ptr<simulated_device> make_device(const QByteArray &name)
    {
        const simulated_model &model = *find_simulated_model(name);
        std::unique_ptr<simulated_device> device = model.make(model);
        device->plug();
        return device;
    }

private slots:
    void init() { process_log().init_log(global_func_c::get_user_data_path(), "arrival"); }
    void cleanup() { QDir(log_folder()).removeRecursively(); }

    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(10);
        simulated_system::instance(); // before the first monitor looks for devices
    }

    void a_mouse_on_its_cable_takes_the_place_of_its_receiver()
    {
        monitor monitor;
        const updating_device receiver(vask_xp_air_dongle);
        QTRY_COMPARE(monitor.served(), types({vask_xp_air_dongle}));
        {
            const updating_device mouse(vask_xp_air);
            QTRY_COMPARE(monitor.served(), types({vask_xp_air}));
        }
        QTRY_COMPARE(monitor.served(), types({vask_xp_air_dongle}));
    }

    void a_mouse_takes_the_place_of_either_receiver()
    {
        updating_device first(vask_xp_air_dongle);
        const updating_device second(vask_xp_air_dongle);
        monitor monitor;
        QTRY_COMPARE(monitor.served(), types({vask_xp_air_dongle}));
        const QString path = monitor.devices.at(0)->device_path();
        first.unplug();
        QTRY_VERIFY(monitor.devices.size() == 1 && monitor.devices.at(0)->device_path() != path);
        first.plug(true);
        const updating_device mouse(vask_xp_air);
        QTRY_COMPARE(monitor.served(), types({vask_xp_air}));
    }

    void a_mouse_that_goes_before_its_turn_leaves_the_receiver_its_place()
    {
        monitor monitor;
        const updating_device receiver(vask_xp_air_dongle);
        QTRY_COMPARE(monitor.served(), types({vask_xp_air_dongle}));
        const QSignalSpy removed(&monitor.arrival, &device_arrival::device_removed);
        {
            const updating_device mouse(vask_xp_air);
            QTRY_VERIFY(!removed.isEmpty());
        }
        QTRY_COMPARE(monitor.served(), types({vask_xp_air_dongle}));
    }

    void of_two_that_are_there_from_the_start_one_is_served()
    {
        const updating_device receiver(vask_xp_air_dongle);
        const updating_device mouse(vask_xp_air);
        monitor monitor;
        QTRY_COMPARE(monitor.served(), types({vask_xp_air}));
        QTest::qWait(300);
        QCOMPARE(monitor.served(), types({vask_xp_air}));
    }

    void beside_a_half_in_its_boot_loader_the_other_is_served_data()
    {
        QTest::addColumn<QByteArray>("other");
        QTest::newRow("qir_pro_air") << QByteArray("qir_pro_air_dongle");
        QTest::newRow("qir_max_air") << QByteArray("qir_max_air_dock");
        QTest::newRow("ixu_air_headset") << QByteArray("ixu_air");
        QTest::newRow("melo_200_dongle") << QByteArray("melo_200");
        QTest::newRow("zinth_receiver") << QByteArray("zinth"); // its boot loader is a serial port
    }

    void beside_a_half_in_its_boot_loader_the_other_is_served()
    {
        QFETCH(QByteArray, other);
        const auto left = make_device(QTest::currentDataTag()), in_order = make_device(other);
        left->plug(true);
        hearing_monitor monitor;
        QTRY_COMPARE(monitor.served().size(), 2);
        for (simulated_device *replugged : {left.get(), in_order.get()}) {
            replugged->unplug();
            QTRY_COMPARE(monitor.served().size(), 1);
            replugged->plug(replugged == left.get());
            QTRY_COMPARE(monitor.served().size(), 2);
        }
    }

    void a_mouse_leaves_its_place_to_a_receiver_whose_update_needs_both_data()
    {
        QTest::addColumn<QByteArray>("mouse");
        QTest::newRow("zinth_receiver") << QByteArray("zinth");
        QTest::newRow("nuvo_air_receiver") << QByteArray("nuvo_air");
    }

    void a_mouse_leaves_its_place_to_a_receiver_whose_update_needs_both()
    {
        QFETCH(QByteArray, mouse);
        hearing_monitor monitor;
        const auto receiver = make_device(QTest::currentDataTag());
        const int receiver_type = receiver->model().type, mouse_type = get_partner(receiver_type);
        const auto replug_receiver = [&](int version) {
            receiver->set_firmware_version(version);
            receiver->plug();
            return QTest::qWaitFor([&] { return monitor.served() == types({receiver_type}); }, 60000);
        };
        QVERIFY(replug_receiver(100));
        const auto cable = make_device(mouse);
        {
            const updating_device later(orva_pad);
            QTRY_COMPARE(monitor.served(), types({receiver_type, orva_pad}));
        }
        QTRY_COMPARE(monitor.served(), types({receiver_type}));
        monitor.arrival.on_firmware_update_start(receiver_type, IPC_GUI);
        QVERIFY(monitor.served().isEmpty());
        monitor.arrival.on_firmware_update_finish(receiver_type); // it has failed
        QTRY_COMPARE(monitor.served(), types({receiver_type}));
        receiver->unplug();
        QTRY_COMPARE(monitor.served(), types({mouse_type}));

        // Where nothing can be updated, or no longer, the cable opens the page of the mouse.
        cable->unplug();
        QVERIFY(replug_receiver(100));
        receiver->set_firmware_version(global_func_c::get_firmware_ini_version(receiver_type));
        monitor.arrival.pause();
        monitor.arrival.resume();
        QTRY_COMPARE(monitor.served(), types({receiver_type}));
        cable->plug();
        QTRY_COMPARE(monitor.served(), types({mouse_type}));

        cable->unplug();
        const QTemporaryDir firmware; // without an image
        const QString folder = "/data/" + global_func_c::get_alias_name(receiver_type) + "/firmware/";
        QVERIFY(QDir(firmware.path()).mkpath('.' + folder));
        QVERIFY(QFile::copy(
            global_func_c::get_firmware_ini_path(receiver_type), firmware.path() + folder + "fwflash.ini"));
        qputenv("SIMULATED_FIRMWARE", firmware.path().toUtf8());
        const auto restore = qScopeGuard([] { qunsetenv("SIMULATED_FIRMWARE"); });
        QVERIFY(replug_receiver(100));
        cable->plug();
        QTRY_COMPARE(monitor.served(), types({mouse_type}));
    }

    void some_are_left_alone_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<bool>("is_updating");
        QTest::addColumn<bool>("is_taken");
        QTest::newRow("a product without an update mode") << int(marqen) << false << false;
        QTest::newRow("the updater is at work") << int(pelto) << true << false;
        QTest::newRow("the successor has it") << int(pelto) << false << true;
    }

    void some_are_left_alone()
    {
        QFETCH(int, type);
        QFETCH(bool, is_updating);
        QFETCH(bool, is_taken);
        write_setting(global_func_c::get_product_setting_name(type), "firmware_updating", is_updating);
        monitor monitor;
        if (is_taken)
            monitor.arrival.set_others_products({global_func_c::get_pid(type)});
        const updating_device left_alone(type);
        const updating_device other(orva_pad);
        QTRY_COMPARE(monitor.served(), types({orva_pad}));
        QTest::qWait(300);
        QCOMPARE(monitor.served(), types({orva_pad}));
        QFile::remove(global_func_c::get_product_setting_name(type));
    }

    void while_the_session_is_locked_nothing_is_served()
    {
        const updating_device pad(orva_pad);
        monitor monitor;
        QTRY_COMPARE(monitor.served(), types({orva_pad}));
        monitor.arrival.pause();
        QVERIFY(monitor.served().isEmpty());
        const updating_device keyboard(pelto);
        QTest::qWait(300);
        QVERIFY(monitor.served().isEmpty());
        monitor.arrival.resume();
        QTRY_COMPARE(monitor.served().size(), 2);
    }

    void the_audio_chip_tells_which_headset_it_is_data()
    {
        QTest::addColumn<QByteArray>("name");
        QTest::addColumn<int>("type");
        QTest::addColumn<quint16>("product");
        QTest::newRow("Ixu") << QByteArray("ixu_usb_chip") << int(ixu_usb)
                             << global_func_c::get_updating_pid(ixu_usb);
        QTest::newRow("Tobu") << QByteArray("tobu_orva_chip") << int(tobu_orva)
                              << global_func_c::get_pid(tobu_orva);
    }

    void the_audio_chip_tells_which_headset_it_is()
    {
        QFETCH(QByteArray, name);
        monitor monitor;
        const auto chip = make_device(name);
        QTRY_COMPARE(monitor.served().size(), 1);
        QTEST(monitor.devices.at(0)->product_type(), "type");
        QTEST(monitor.devices.at(0)->product_id(), "product");
        chip->unplug();
        QTRY_VERIFY(monitor.served().isEmpty());
    }

    void the_update_driver_of_the_chip_is_removed_unless_it_is_needed()
    {
        struct : system_setup {
            QVector<driver> find_drivers(const QString &id) override
            {
                return QVector<driver>(id == R"(USB\VID_0D8C&PID_0018)", installed);
            }
            driver installed;
        } system;
        int notices = 0;
        QTimer user; // the notice has an event loop of its own
        user.callOnTimeout([&] {
            if (QWidget *notice = QApplication::activeModalWidget()) {
                ++notices;
                notice->findChild<QAbstractButton *>("btn_ok")->click();
            }
        });
        user.start(10);
        chip_headset headset;

        system.installed.manufacturer = "Another";
        QVERIFY(!headset.remove_update_driver(system));
        system.installed.manufacturer = "C-MEDIA";
        product_notes(ixu_usb).set(notes::firmware_updating, true);
        QVERIFY(!headset.remove_update_driver(system));
        product_notes(ixu_usb).set(notes::firmware_updating, false);
        QCOMPARE(notices, 0);

        QVERIFY(!headset.remove_update_driver(system)); // no agent is beside the tests
        QCOMPARE(notices, 1);
        QCOMPARE(settings_file(get_public_ini_path()).plain_value("privagent_kind").toInt(), -1);
    }

    void of_two_such_headsets_one_is_served()
    {
        monitor monitor;
        const auto ixu = make_device("ixu_usb_chip");
        QTRY_COMPARE(monitor.served(), types({ixu_usb}));
        ixu->clear_log();
        const auto tobu = make_device("tobu_orva_chip");
        types while_warned;
        int disturbances = -1; // of the one that the updater may be writing to
        QTimer user; // the warning has an event loop of its own
        user.callOnTimeout([&] {
            if (QApplication::activeModalWidget() && ixu->is_plugged()) {
                while_warned = monitor.served();
                disturbances = ixu->log().size();
                ixu->unplug();
            }
        });
        user.start(10);
        QTRY_COMPARE(monitor.served(), types({tobu_orva}));
        QCOMPARE(while_warned, types({ixu_usb}));
        QCOMPARE(disturbances, 0);
        QVERIFY(!QApplication::activeModalWidget());
    }

    void a_headset_waits_for_its_audio_driver()
    {
        played_driver_program program;
        monitor monitor;
        monitor.kernel.service = static_cast<waves_driver_i *>(&program);
        const plugged_device dock(qir_max_air_dock);
        const plugged_device other(orva_pad); // has the same delay
        QTRY_COMPARE(tried(orva_pad), 1);
        QCOMPARE(program.starts, 1);

        const auto tell = [&](int status) {
            program.shown.clear();
            program.tell(status);
            QTest::qWait(300);
            return program.shown.join(", ");
        };
        QCOMPARE(tell(ADS_UNKNOWN), QString());
        QCOMPARE(tell(ADS_NOT_INSTALLED), QString("install"));
        QCOMPARE(tell(ADS_OUTDATED), QString("update"));
        QCOMPARE(tell(ADS_FILE_MISSING), QString());
        {
            const plugged_device headset(qir_max_air); // does not need the driver
            QTRY_COMPARE(tried(qir_max_air), 1);
        }
        {
            const updating_device dongle(qir_pro_air_dongle); // has to be offered its firmware again
            QTRY_COMPARE(monitor.served(), types({qir_pro_air_dongle}));
        }
        set_driver_reboot_mark();
        QCOMPARE(tell(ADS_UP_TO_DATE), QString("reboot"));
        QCOMPARE(tried(qir_max_air_dock), 0);

        const QString settings = global_func_c::get_product_setting_name(suite);
        settings_file(settings).set_plain_value("LastBootTime", QDateTime::currentDateTime().addDays(-30));
        QCOMPARE(tell(ADS_UP_TO_DATE), QString());
        QTRY_COMPARE(tried(qir_max_air_dock), 1);
        QVERIFY(!settings_file(settings).plain_value("WavesDriverRebootMark").isValid());

        settings_file(settings).set_plain_value("WavesDriverRebootMark", true); // and nobody knows since when
        QVERIFY(is_driver_reboot_done());
    }

    void without_the_driver_program_headsets_are_served_data()
    {
        QTest::addColumn<bool>("is_there");
        QTest::newRow("it is not there") << false;
        QTest::newRow("it does not start") << true;
    }

    void without_the_driver_program_headsets_are_served()
    {
        QFETCH(bool, is_there);
        played_driver_program program;
        program.can_start = false;
        monitor monitor;
        monitor.kernel.service = is_there ? static_cast<waves_driver_i *>(&program) : nullptr;
        const updating_device dock(qir_max_air_dock);
        QTRY_COMPARE(monitor.served(), types({qir_max_air_dock}));
        const plugged_device dongle(qir_pro_air_dongle);
        QTRY_COMPARE(tried(qir_pro_air_dongle), 1);
    }

    void a_charging_keyboard_is_served_by_its_cable_data()
    {
        QTest::addColumn<int>("first");
        QTest::addColumn<int>("second");
        QTest::newRow("keyboard first") << int(kaldor2_mini_air) << int(kaldor2_mini_air_dongle);
        QTest::newRow("receiver first") << int(kaldor2_mini_air_dongle) << int(kaldor2_mini_air);
    }

    void a_charging_keyboard_is_served_by_its_cable()
    {
        QFETCH(int, first);
        QFETCH(int, second);
        const mini_air one(first);
        const mini_air other(second);
        monitor monitor;
        QTRY_COMPARE(tried(kaldor2_mini_air), 1);
        QTest::qWait(300);
        QCOMPARE(tried(kaldor2_mini_air_dongle), 0);
    }

    void a_keyboard_appears_although_its_receiver_refuses_a_report_at_plugging()
    {
        monitor monitor;
        mini_air receiver(kaldor2_mini_air_dongle, 1);
        QTRY_COMPARE(tried(kaldor2_mini_air_dongle), 1);
    }

    void a_mouse_is_handed_to_the_updater()
    {
        const updating_device mouse(vask_xp_air);
        monitor monitor;
        QTRY_COMPARE(monitor.served(), types({vask_xp_air}));
        monitor.arrival.replug(monitor.devices.at(0));
        QVERIFY(monitor.served().isEmpty());
        QTRY_COMPARE(monitor.served(), types({vask_xp_air}));
        monitor.arrival.on_firmware_update_start(vask_xp_air, IPC_GUI);
        QVERIFY(monitor.served().isEmpty());
        monitor.arrival.on_firmware_update_finish(vask_xp_air); // the user has changed his mind
        QTRY_COMPARE(monitor.served(), types({vask_xp_air}));
    }

    void both_halves_of_a_pair_are_handed_over()
    {
        const updating_device stand(ostra_stand), mouse(ostra), other(orva_pad);
        monitor monitor;
        QTRY_COMPARE(monitor.served().size(), 3);
        monitor.arrival.on_firmware_update_start(ostra, IPC_FIRMWARE);
        QCOMPARE(monitor.served(), types({orva_pad}));
        const updating_device anew(vask_air);
        QTRY_COMPARE(monitor.served().size(), 2);
        monitor.arrival.on_firmware_update_finish(ostra);
        QTRY_COMPARE(monitor.served().size(), 4);
    }

    void nobody_gets_a_device_that_another_program_writes()
    {
        const updating_device pad(orva_pad);
        firmware_guard updater;
        QVERIFY(updater.take({orva_pad}));
        monitor monitor; // was not there when the update began
        monitor.arrival.on_firmware_update_start(orva_pad, IPC_GUI); // comes too late
        monitor.arrival.on_firmware_update_finish(orva_pad);
        QTest::qWait(300);
        QVERIFY(monitor.served().isEmpty());
        updater.release(); // without a word
        QTRY_COMPARE(monitor.served(), types({orva_pad}));
    }

    void a_device_comes_back_when_its_updater_has_crashed()
    {
        for (const int type : {int(vask_xp_air), int(qir_max_air)}) {
            const updating_device device(type);
            monitor monitor;
            QTRY_COMPARE(monitor.served(), types({type}));
            monitor.arrival.on_firmware_update_start(type, IPC_GUI);
            for (const int marked : {type, get_partner(type)})
                write_setting(global_func_c::get_product_setting_name(marked), "firmware_updating", true);
            monitor.arrival.give_up_updates(IPC_FIRMWARE); // another program
            QTest::qWait(300);
            QVERIFY(monitor.served().isEmpty());
            monitor.arrival.give_up_updates(IPC_GUI);
            QTRY_COMPARE(monitor.served(), types({type}));
            wait_for_savings();
            for (const int marked : {type, get_partner(type)})
                QFile::remove(global_func_c::get_product_setting_name(marked));
        }
    }

    void after_its_update_a_device_is_served_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<bool>("is_early");
        QTest::newRow("it came back before the updater was done") << int(pelto) << true;
        QTest::newRow("its turn comes later") << int(pelto) << false;
        QTest::newRow("a headset without its dock") << int(qir_max_air) << true;
    }

    void after_its_update_a_device_is_served()
    {
        QFETCH(int, type);
        QFETCH(bool, is_early);
        const QString settings = global_func_c::get_product_setting_name(type);
        write_setting(settings, "firmware_updating", true);
        const updating_device device(type);
        monitor monitor;
        if (is_early)
            QTest::qWait(300);
        QVERIFY(monitor.served().isEmpty());
        write_setting(settings, "firmware_updating", false);
        monitor.arrival.on_firmware_update_finish(type);
        QTRY_COMPARE(monitor.served(), types({type}));
        QFile::remove(settings);
    }
};

QTEST_MAIN(device_arrival_test)
#include "device_arrival_test.moc"
