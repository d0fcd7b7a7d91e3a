#include "firmware_desk.h"
#include "foundation/custom_event.h"
#include "foundation/firmware_guard.h"
#include "fwflash/dialog/cable_watch.h"
#include "fwflash/dialog/fwflash.h"
#include "fwflash/dialog/module_texts.h"
#include "kit/style.h"

#include <QComboBox>
#include <QDialog>
#include <QLabel>
#include <QPushButton>

using namespace product;

#define AWAIT(condition) QTRY_VERIFY_WITH_TIMEOUT(condition, 60000)

// A host of the module, which notes what it is told.
class host : public QWidget
{
public:
    explicit host(fwflash_mode mode)
        : module(std::make_unique<CFwflash>(this))
    {
        module->set_mode(mode);
        module->setVisible(mode != FWFLASH_IN_INSTALLER);
    }

    void choose(const simulated_device &device, bool direct = true)
    {
        const usb_ids ids = device.ids(device.is_updating());
        module->set_pid(ids.vendor, ids.product, quint16(device.model().type), direct);
    }

    template <class Widget = QPushButton> Widget &find(const char *name) const
    {
        return *module->findChild<Widget *>(name);
    }
    QString label(const char *name) const { return find<QLabel>(name).text(); }
    bool offers_update() const { return find("bt_update").isEnabled(); }
    QStringList products() const
    {
        QStringList names;
        for (int i = 0; i < find<QComboBox>("cb_product").count(); ++i)
            names += find<QComboBox>("cb_product").itemText(i);
        return names;
    }

    // Clicks, and gives the text of the message that follows, which it answers.
    QString update(const char *answer = "bt_ok")
    {
        if (!QTest::qWaitFor([this] { return offers_update(); }, 60000))
            return "not offered";
        find("bt_update").click();
        return next_message(answer);
    }

    static QString next_message(const char *answer = "bt_ok")
    {
        QString words;
        QTimer look;
        connect(&look, &QTimer::timeout, [&] {
            if (QWidget *box = QApplication::activeModalWidget(); box && words.isEmpty()) {
                words = box->findChild<QLabel *>("lb_result")->text();
                box->findChild<QPushButton *>(answer)->click();
            }
        });
        look.start(5);
        return QTest::qWaitFor([&] { return !words.isEmpty(); }, 60000) ? words : "no message";
    }

    QMap<int, QVariantList> told;
    std::unique_ptr<CFwflash> module;

protected:
    void customEvent(QEvent *event) override
    {
        told[event->type()] += static_cast<custom_event_c *>(event)->payload;
    }
};

class fwflash_test : public QObject
{
    Q_OBJECT

    static QVariant finish(int type, bool success) { return write_all(qint16(type), success); }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        load_style();
        set_module_language(0);
        set_clock_speed(10);
        QLoggingCategory::setFilterRules("default.debug=false");
    }

    void a_failed_update_is_offered_again_in_the_boot_loader()
    {
        const own_firmware firmware({melo_120});
        firmware.add_to_description(melo_120, "auto_reset_version=100\n");
        firmware_desk desk(melo_120);
        desk.device().loader()->spoil_writes(1);
        host gui(FWFLASH_IN_GUI);
        gui.choose(desk.device());
        QVERIFY(gui.update().contains(QRegularExpression("^MELO 120<br>.*Firmware update failed")));
        QVERIFY(gui.label("lb_firmware_version").contains(QRegularExpression("MELO 120.*V1\\.05")));
        QCOMPARE(product_notes(melo_120).get(notes::firmware_update_result), FIRMWARE_UPDATE_FAILED);
        QVERIFY(desk.device().is_updating() && !product_notes(melo_120).get(notes::auto_reset));

        QVERIFY(gui.update().contains("successful"));
        QCOMPARE(desk.find_difference(), QString());
        QCOMPARE(product_notes(melo_120).get(notes::firmware_update_result), FIRMWARE_UPDATED);
        QVERIFY(product_notes(melo_120).get(notes::auto_reset));
        QTRY_COMPARE(gui.told[CE_FWFLASH_HIDE].size(), 2);
        QCOMPARE(gui.told[CE_FWFLASH_START],
            QVariantList({write_all(qint16(melo_120)), write_all(qint16(melo_120))}));
        QCOMPARE(
            gui.told[CE_FWFLASH_FINISH], QVariantList({finish(melo_120, false), finish(melo_120, true)}));
    }

    void a_device_that_comes_back_in_its_boot_loader_can_be_updated()
    {
        firmware_desk desk(melo_120);
        host gui(FWFLASH_IN_GUI);
        gui.choose(desk.device());
        AWAIT(gui.offers_update());
        desk.device().unplug();
        AWAIT(!gui.offers_update());
        desk.device().plug(true);
        AWAIT(gui.offers_update());
    }

    void a_host_can_mark_the_device_for_the_production_line()
    {
        firmware_desk desk(melo_120);
        host gui(FWFLASH_IN_GUI);
        gui.choose(desk.device());
        AWAIT(gui.offers_update());
        QVERIFY(!gui.module->get_factory() && gui.find("bt_reset").isHidden());
        gui.module->set_factory(true);
        gui.module->set_number("2.07");
        gui.module->set_material("A<1>");
        QVERIFY(!gui.find("bt_reset").isHidden());
        QCOMPARE(gui.label("lb_version"), QString("ver 2.07"));
        QVERIFY(gui.label("lb_factory_version").contains("A&lt;1&gt;"));
        QCOMPARE(gui.module->get_material(), QString("A<1>"));
        gui.module->set_font();
        QCOMPARE(gui.label("lb_version"), QString("ver 2.07"));
        QVERIFY(gui.module->get_caller() == &gui && gui.module->get_mode() == FWFLASH_IN_GUI);
    }

    void a_lost_cable_is_noticed_in_both_modes()
    {
        for (const int type : {melo_120, nuvo_air}) {
            firmware_desk desk(type);
            cable_watch cable(type);
            QSignalSpy lost(&cable, &cable_watch::unplugged), back(&cable, &cable_watch::plugged_again);
            for (const auto &device : desk.devices) {
                const QVariantList it = {device->model().type};
                device->unplug();
                QTRY_COMPARE_WITH_TIMEOUT(lost.value(0), it, 60000);
                device->plug(type == melo_120); // with broken firmware, under other ids
                QTRY_COMPARE_WITH_TIMEOUT(back.value(0), it, 60000);
                lost.clear();
                back.clear();
            }
        }
    }

    void a_reset_is_asked_for_only_where_it_is_due()
    {
        const own_firmware firmware({rt100, vask_nuvo_se});
        for (const auto &[type, up_to] : {std::pair(rt100, "99"), std::pair(vask_nuvo_se, "200")}) {
            firmware.add_to_description(type, QByteArray("auto_reset_version=") + up_to + "\n");
            firmware_desk desk(type);
            host gui(FWFLASH_IN_GUI);
            gui.choose(desk.device());
            QVERIFY(gui.update().contains("successful"));
            QVERIFY(!product_notes(type).get(notes::auto_reset));
        }
    }

    void files_that_are_missing_or_damaged_are_named()
    {
        const own_firmware firmware({rt100, rt200});
        QVERIFY(QFile::remove(firmware.path(rt200, "*_V*.bin"))
            && QFile::resize(firmware.path(rt100, "*_V*.bin"), 9));
        firmware_desk desk(rt100);
        host gui(FWFLASH_IN_GUI);
        gui.choose(desk.device());
        QVERIFY(gui.update().contains("damaged"));
        gui.choose(desk.add(rt200));
        AWAIT(gui.label("lb_descrption").contains("missing"));
        QVERIFY(!gui.offers_update());
    }

    void what_is_in_the_way_is_asked_for()
    {
        firmware_desk desk(nuvo_air_dongle);
        simulated_device &mouse = *desk.devices[1];
        mouse.unplug();
        host gui(FWFLASH_IN_GUI);
        gui.choose(desk.device());
        QCOMPARE(gui.update(), "Please plug in the Mouse.");
        mouse.plug();
        mouse.loader()->switch_on(true);
        QVERIFY(gui.update().contains("Turn off the power"));
        QCOMPARE(mouse.firmware_version(), old_version);
        gui.told.clear();

        desk.add(tobu_orva).plug(true);
        simulated_device &second = desk.add(ixu_usb);
        second.plug(true);
        gui.choose(second);
        QVERIFY(gui.update().contains("unplug 1 headset"));
        QVERIFY(gui.label("lb_firmware_version").contains("IXU USB"));
        desk.devices[2]->unplug();
        QVERIFY(gui.update("bt_cancel").contains("make sure"));
        QVERIFY(gui.told[CE_FWFLASH_START].isEmpty());
        QVERIFY(gui.update().contains("make sure"));
        QVERIFY(gui.next_message().contains("successful"));
        QCOMPARE(second.firmware_version(), 105);
    }

    void what_another_program_updates_is_left_alone()
    {
        firmware_desk desk(rt200);
        simulated_device &other = desk.add(rt100);
        product_notes(rt100).set(notes::firmware_update_result, FIRMWARE_NOT_UPDATED);
        firmware_guard another_program;
        QVERIFY(another_program.take({rt200}));
        host gui(FWFLASH_IN_GUI);
        gui.choose(desk.device());
        AWAIT(gui.label("lb_descrption").contains("Your RT200 is being updated"));
        QVERIFY(!gui.offers_update() && desk.device().log().isEmpty());

        gui.choose(other);
        QVERIFY(gui.update().contains("was not changed"));
        QCOMPARE(other.loader()->flash(), QByteArray());
        QCOMPARE(product_notes(rt100).get(notes::firmware_update_result), FIRMWARE_NOT_UPDATED);

        gui.choose(desk.device());
        AWAIT(gui.label("lb_descrption").contains("is being updated"));
        another_program.release();
        QVERIFY(gui.update().contains("successful")); // it is offered without being chosen again
    }

    void a_request_starts_the_update_once()
    {
        firmware_desk desk(rt200);
        QSettings request(get_public_ini_path(), QSettings::IniFormat);
        request.setValue("vid", maker_vendor_id);
        request.setValue("pid", global_func_c::get_pid(rt200));
        request.sync();
        host gui(FWFLASH_IN_GUI);
        gui.choose(desk.device());
        QVERIFY(gui.next_message().contains("successful"));
        gui.choose(desk.device());
        AWAIT(gui.offers_update());
        QCOMPARE(gui.told[CE_FWFLASH_START].size(), 1);
    }

    void the_module_does_not_go_before_its_update_has_ended()
    {
        firmware_desk desk(rt200);
        host gui(FWFLASH_IN_GUI);
        gui.choose(desk.device());
        AWAIT(gui.offers_update());
        gui.find("bt_update").click();
        AWAIT(gui.label("lb_progress_percent") != "0%");
        gui.module.reset();
        QCOMPARE(desk.find_difference(), QString());
    }

    void the_factory_sees_versions_and_resets()
    {
        const own_firmware firmware({rt200});
        firmware.add_to_description(rt200, "[Main]\nfactory=true\nnumber=7\nmaterial=AB-1\n");
        firmware_desk desk(rt200);
        host gui(FWFLASH_IN_GUI);
        gui.choose(desk.device());
        AWAIT(gui.offers_update());
        QVERIFY(gui.label("lb_mcu_version").contains("V1.00")
            && gui.label("lb_factory_version").contains("AB-1"));
        QVERIFY(gui.find("bt_reset").isVisible());
        gui.find("bt_reset").click();
        QVERIFY(!gui.offers_update());
        QVERIFY(gui.update().contains("successful"));
        QCOMPARE(desk.device().written(9).size(), 1);
        AWAIT(gui.offers_update());
        QCOMPARE(gui.told.keys(), QList<int>{CE_FWFLASH_START});
    }

    void the_recovery_list_follows_plugging_and_ignores_others()
    {
        simulated_device foreign({.name = "foreign",
            .interfaces = {{{1, 6, {}}}},
            .ids = {0x04D9, global_func_c::get_pid(halm_gray)}});
        foreign.plug();
        firmware_desk desk(vask_xp_air_dock);
        desk.add(vask_xp_air_dongle).plug(true);
        host tool(FWFLASH_RECOVERY);
        AWAIT(tool.products() == QStringList{"VASK XP AIR DONGLE"});

        simulated_device &one = desk.add(rt100), &other = desk.add(rt100);
        AWAIT(tool.products() == QStringList({"RT100", "VASK XP AIR DONGLE"}));
        one.unplug();
        desk.add(rt200);
        AWAIT(tool.products() == QStringList({"RT100", "RT200", "VASK XP AIR DONGLE"}));
        QCOMPARE(tool.find("bt_update").text(), "RECOVER");
        tool.find<QComboBox>("cb_product").setCurrentText("RT100");
        QVERIFY(tool.update().contains("successful"));
        QCOMPARE(other.firmware_version(), 105);

        desk.devices.clear();
        AWAIT(tool.products().isEmpty() && tool.label("lb_descrption").contains("connect your device"));
        QVERIFY(!tool.offers_update());
    }

    void the_installer_gets_one_answer_for_each_device()
    {
        const own_firmware firmware({melo_100, rt100, rt200, solen, teskor});
        firmware.add_to_description(melo_100, "[Main]\nfactory=true\n");
        QVERIFY(QFile::remove(firmware.path(solen, "*_V*.bin")));
        firmware_desk desk(melo_100);
        desk.add(rt100, 105);
        desk.add(rt200, 106);
        desk.add(solen);
        desk.add(teskor);
        host installer(FWFLASH_IN_INSTALLER);
        AWAIT(installer.told.contains(CE_FWFLASH_DEVICES));
        QVector<quint16> vendors, products;
        read_all(installer.told[CE_FWFLASH_DEVICES][0].toByteArray(), vendors, products);
        QCOMPARE(products, QVector<quint16>({0x2D10, 0x2D20, 0x2D22, 0x30A2, 0x30A0}));

        desk.devices.back()->unplug();
        for (int i = 0; i < products.size(); ++i) {
            installer.module->set_pid(vendors[i], products[i], 0, true);
            AWAIT(installer.told[CE_FWFLASH_FINISH].size() > i);
        }
        QCOMPARE(installer.told[CE_FWFLASH_FINISH],
            QVariantList({finish(melo_100, true), finish(rt100, false), finish(rt200, false),
                finish(solen, false), finish(teskor, false)}));
        QCOMPARE(installer.told[CE_FWFLASH_START].size(), 1);
        QCOMPARE(installer.told[CE_PROGRESS_VALUE].last(), installer.told[CE_PROGRESS_MAX].last());
        QCOMPARE(desk.device().firmware_version(), 105);
        QCOMPARE(desk.devices[2]->firmware_version(), 106);
        QVERIFY(!QApplication::activeModalWidget());
    }

    void the_installer_hears_of_a_lost_cable()
    {
        firmware_desk desk(halm_gray);
        host installer(FWFLASH_IN_INSTALLER);
        desk.device().loader()->pull_cable_after(15);
        installer.choose(desk.device());
        const QVariantList &news = installer.told[CE_CABLE_NEWS];
        AWAIT(news.size() == 1);
        QVERIFY(news[0].toString().startsWith("HALM GRAY is no longer connected"));
        desk.device().plug();
        AWAIT(news.size() == 2);
        AWAIT(installer.told.contains(CE_FWFLASH_FINISH));
    }
};

QTEST_MAIN(fwflash_test)
#include "fwflash_test.moc"
