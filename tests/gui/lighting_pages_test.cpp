#include "contracts/ipc.h"
#include "contracts/lighting_system.h"
#include "contracts/partner_devices.h"
#include "foundation/product_registry.h"
#include "foundation/share_memory.h"
#include "gui/lighting/global_settings_form.h"
#include "gui/lighting/supported_products_form.h"
#include "kit/style.h"
#include "persistence/settings.h"
#include "shell_desk.h"

#include <QDesktopServices>
#include <QtTest>

struct partner_log final : listener_i, parl_fx_kernel_listener_i {
    QStringList heard;

    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, parl_fx_kernel_listener_i>(this, id);
    }
    void release() override { }
    void on_mgr_released(listener_mgr_i *) override { }
    void on_device_added(quint16 id) override { heard << QString("added %1").arg(id); }
    void on_device_removed(quint16 id) override { heard << QString("removed %1").arg(id); }
    void on_device_modified(quint16 id) override { heard << QString("modified %1").arg(id); }
};

// The level as it was when its bar was last painted.
struct painted_level final : QObject {
    int level = -1;

    bool eventFilter(QObject *, QEvent *event) override
    {
        if (event->type() == QEvent::Paint)
            level = get_lighting_level(get_ctrl_center()->get_product_types());
        return false;
    }
};

class lighting_pages_test : public QObject
{
    Q_OBJECT
public slots:
    void open_address(const QUrl &address) { m_opened = address; }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        load_style();
        QDesktopServices::setUrlHandler("https", this, "open_address");
    }
    void cleanupTestCase() { QDesktopServices::unsetUrlHandler("https"); }

    void the_lighting_system_excludes_the_other_features_on_every_page()
    {
        const QString updates = global_func_c::get_update_path();
        QVERIFY(QDir().mkpath(updates) && save_file(updates + "sync.zip", "1")
            && save_file(updates + "../own.txt", "2"));
        {
            settings_file records(updates + "update.ini");
            records.set_plain_value(global_func_c::get_alias_name(product::parl) + "/file", "sync.zip");
            records.set_plain_value(global_func_c::get_alias_name(product::alien_fx) + "/file", "../own.txt");
            records.set_plain_value("OTHER/file", "other.zip");
        }
        shell_desk desk;
        const auto shown = [&] {
            open_page(desk, product::gui_lighting, 10);
            QString switches;
            for (const char *name : {"cb_orva", "cb_parl_fx", "cb_alien_fx"})
                switches += QString::number(desk.find<QAbstractButton>(name)->isChecked());
            return switches;
        };
        QCOMPARE(shown(), "100"); // as a new device shines

        open_page(desk, product::parl, 0);
        desk.find<QAbstractButton>("cb_enable")->click();
        QCOMPARE(shown(), "010");
        desk.find<QAbstractButton>("cb_alien_fx")->click();
        QCOMPARE(shown(), "011");
        desk.center.apply_all();
        QCOMPARE(stored(), "011");

        desk.find<QAbstractButton>("cb_orva")->click();
        QCOMPARE(shown(), "100");
        desk.center.apply_all();
        QCOMPARE(stored(), "100");
        open_page(desk, product::parl, 0);
        QVERIFY(!desk.find<QAbstractButton>("cb_enable")->isChecked());
        QVERIFY(!QFile::exists(updates + "sync.zip") && QFile::exists(updates + "../own.txt"));
        QCOMPARE(
            QSettings(updates + "update.ini", QSettings::IniFormat).allKeys(), QStringList{"OTHER/file"});
    }

    void switches_that_were_not_applied_are_taken_back_together()
    {
        const auto click = [](const char *name, bool applies) {
            shell_desk desk;
            open_page(desk, product::gui_lighting, 10);
            desk.find<QAbstractButton>(name)->click();
            if (applies)
                desk.center.apply_all();
        };
        const QString folder = global_func_c::get_setting_path();
        settings_file(folder + "Orva.ini").set_plain_value("Setting/USED", 1);
        settings_file(folder + "VexlorParl.ini").set_plain_value("Setting/USED", 0);
        for (const auto &[name, before, after] :
            {std::tuple("cb_parl_fx", "100", "010"), {"cb_orva", "010", "100"}}) {
            click(name, false);
            QCOMPARE(stored(), before);
            click(name, true);
            QCOMPARE(stored(), after);
        }
    }

    void each_kind_of_product_counts_once()
    {
        using namespace product;
        QCOMPARE(get_lighting_level({vask_nuvo_vizor, gui_lighting}), 0);
        QCOMPARE(get_lighting_level({vask_orva, halm_orva_gray, kaldor_orva}), 50);
        QCOMPARE(get_lighting_level({vask_orva, kaldor_orva, tobu_orva, orva_pad}), 100);
    }

    void the_level_follows_the_devices_while_it_is_shown()
    {
        shell_desk desk;
        desk.plug({product::vask_orva, product::gui_lighting});
        desk.window.products().select(product::gui_lighting);
        painted_level bar;
        desk.find<QWidget>("wg_progress")->installEventFilter(&bar);
        QTRY_COMPARE(bar.level, 15);
        desk.plug({product::kaldor_orva});
        QTRY_COMPARE(bar.level, 50);
        desk.unplug({product::vask_orva});
        QTRY_COMPARE(bar.level, 35);
    }

    void the_preview_moves_in_every_scene_and_products_lead_to_their_support()
    {
        shell_desk desk(4);
        open_page(desk, product::gui_lighting, 11);
        QWidget *picture = desk.find<QWidget>("wg_orva_logo");
        picture->setFixedSize(1092, 662);
        for (const char *scene : {"btn_basic_theme", "btn_typing_with_kb", "btn_click_with_mouse",
                 "btn_moving_mouse", "btn_adjust_vol"}) {
            desk.find<QAbstractButton>(scene)->click();
            for (const QRect &device :
                {QRect(150, 240, 540, 200), QRect(750, 190, 230, 90), QRect(860, 370, 130, 130)}) {
                const QImage before = picture->grab(device).toImage();
                QTRY_VERIFY_WITH_TIMEOUT(picture->grab(device).toImage() != before, 30000);
            }
        }

        const QMap<QString, int> mice = list_lighting_products(device_kind::mouse);
        QCOMPARE(mice.value("VASK ORVA"), product::vask_orva);
        QVERIFY(!mice.values().contains(product::vask_nuvo_vizor));
        const int rows = 2 + std::max(mice.size(), list_lighting_products(device_kind::keyboard).size());
        QWidget *list = desk.find<QWidget>("wg_dropdown");
        QCOMPARE(list->height(), 34);
        desk.find<QAbstractButton>("btn_product_list")->click();
        QTRY_COMPARE_WITH_TIMEOUT(list->height(), 34 * rows, 30000);
        QTest::mouseClick(desk.find<QWidget>("VASK ORVA"), Qt::LeftButton);
        QCOMPARE(m_opened.path(), "/s/topic/vask-orva");
        QCOMPARE(m_opened.query(), "language=de");
        QCOMPARE(QUrl(find_support_page(product::pesk)).path(), "/s/");
    }

    void partner_devices_come_and_go()
    {
        partner_log log;
        shell_desk desk;
        product_kernel_i *kernel = desk.center.get_product_kernel(product::parl);
        attach_listener_to(kernel, static_cast<listener_i *>(&log));
        share_memory_pool_c pool;
        const auto send = [&](quint32 command, const QByteArray &data) {
            ipc_data_s record{IPC_PARL, command};
            record.set_text(pool.share("TEST", data));
            kernel->on_monitor_record(&record);
        };
        const parl_device_info_t low{maker_vendor_id, 7}, high{maker_vendor_id, 0x9000}, foreign{1, 8};
        using devices = QMap<int, parl_device_info_t>;
        send(MSC_VEXLOR_PARL_DEVICE_ADD, write_all(devices{{int(0x9000F0A1), high}, {0x0007F0A1, low}}));
        send(MSC_VEXLOR_PARL_DEVICE_MODIFY, write_all(devices{{0x00080001, foreign}}));
        send(MSC_VEXLOR_PARL_DEVICE_ADD, write_all(devices{{1, low}}).chopped(70));
        for (int twice = 0; twice < 2; ++twice)
            send(MSC_VEXLOR_PARL_DEVICE_REMOVE, write_all(low));
        QCOMPARE(log.heard.join(", "), "added 7, added 36864, modified 8, removed 7");
        auto *partners = query<parl_fx_kernel_i>(kernel);
        QCOMPARE(partners->device_count(), 2);
        QVERIFY(partners->find_device(0x9000) && !partners->find_device(8) && !partners->device_at(2));
        QCOMPARE(partners->device_pid(0), 8);
    }

private:
    static QString stored()
    {
        return QString("%1%2%3")
            .arg(global_func_c::is_feature_used("Orva.ini"))
            .arg(global_func_c::is_parl_used())
            .arg(global_func_c::is_alien_fx_used());
    }

    static void open_page(shell_desk &desk, int type, int page)
    {
        for (const int other : desk.center.get_product_types())
            desk.center.get_product_kernel(other)->hide_page();
        desk.center.get_product_kernel(type)->show_page(page);
    }

    QUrl m_opened;
};

QTEST_MAIN(lighting_pages_test)
#include "lighting_pages_test.moc"
