#include "foundation/product_registry.h"
#include "gui/shell/page_notice.h"
#include "kit/style.h"
#include "persistence/settings.h"
#include "shell_desk.h"
#include "simulated_monitor.h"

#include <QtTest>

// A device with old firmware: its update takes the place of its pages.
class firmware_update_test : public QObject
{
    Q_OBJECT

    static constexpr int type = product::vask_nuvo_vizor;
    QString m_firmware;

private slots:
    void initTestCase()
    {
        global_func_c::init();
        load_style();
        m_firmware = global_func_c::get_firmware_path(type) + "VASK_NUVO_VIZOR_V1.05.bin";
        QVERIFY(save_file(m_firmware, "firmware"));
    }
    void cleanupTestCase() { QFile::remove(m_firmware); }

    void the_update_runs_in_the_window()
    {
        simulated_monitor monitor;
        shell_desk desk;
        QTRY_COMPARE(monitor.count(CSC_SOCKET_CONNECTED), 1);
        monitor.tell_devices({type}, {});
        QTRY_VERIFY(desk.find<QPushButton>("played_fwflash"));
        auto *dialog = desk.find<QPushButton>("played_fwflash");
        QTRY_VERIFY(dialog->isVisible());
        QCOMPARE(dialog->text(), QString("f0a1:19 1"));

        // The monitor leaves the device alone, and nobody can close the window over it.
        dialog->click();
        QTRY_COMPARE(monitor.count(CSC_START_FIRMWARE_UPDATE), 1);
        QCOMPARE(monitor.heard.last().extra, write_all(qint16(type)));
        monitor.tell_devices({}, {});
        QTest::qWait(200);
        QVERIFY(dialog->isVisible());
        QTimer::singleShot(200, [] { QApplication::activeModalWidget()->close(); });
        QVERIFY(!desk.window.close());

        write_setting(global_func_c::get_product_setting_name(type), "firmware_update_result", quint8(1));
        dialog->click();
        QTRY_COMPARE(monitor.count(CSC_FINISH_FIRMWARE_UPDATE), 1);
        monitor.tell_devices({type}, {type});
        QTRY_VERIFY(!dialog->isVisible());
        QTRY_COMPARE(find_obstacle(desk.center, type), page_obstacle::firmware_updated);
    }
};

QTEST_MAIN(firmware_update_test)
#include "firmware_update_test.moc"
