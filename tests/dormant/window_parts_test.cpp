#include "dormant/gui/drop_down_panel.h"
#include "dormant/gui/monitoring_page.h"
#include "dormant/gui/zirco_promotion.h"
#include "foundation/product_registry.h"
#include "persistence/settings.h"
#include "tests/updates/settings_desk.h"
#include "updates/update_options.h"

#include <QDesktopServices>
#include <QtTest>

class window_parts_test : public QObject
{
    Q_OBJECT
public slots:
    void open_address(const QUrl &address) { m_opened = address; }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        QDesktopServices::setUrlHandler("https", this, "open_address");
    }
    void cleanupTestCase() { QDesktopServices::unsetUrlHandler("https"); }

    void the_panel_hangs_below_its_button()
    {
        QWidget window(nullptr, Qt::FramelessWindowHint | Qt::BypassWindowManagerHint);
        window.setGeometry(280, 150, 400, 300);
        QPushButton button(&window);
        button.setGeometry(20, 50, 120, 30);
        window.show();
        QVERIFY(QTest::qWaitForWindowExposed(&window));

        drop_down_panel panel;
        panel.resize(50, 80);
        panel.show_below(true); // nowhere yet
        QVERIFY(!panel.isVisible());
        panel.set_anchor(&button);
        panel.show_below(true);
        QTRY_COMPARE(panel.geometry(), QRect(300, 230, 120, 80));
        const QImage shown = panel.grab().toImage();
        QCOMPARE(shown.pixelColor(0, 40).alpha(), 0);
        QCOMPARE(shown.pixelColor(60, 40).alpha(), 255);
        panel.show_below(false);
        QVERIFY(!panel.isVisible());
    }

    void the_promotion_notes_whether_it_was_dismissed()
    {
        const auto dismissed_after = [](const QStringList &buttons) {
            QTimer::singleShot(0, [&] {
                QWidget *form = QApplication::activeModalWidget()->findChild<QWidget *>("zirco_fm_c");
                for (const QString &name : buttons)
                    form->findChild<QAbstractButton *>(name)->click();
            });
            promote_zirco();
            return settings_file(global_func_c::get_setting_path() + "zirco.ini")
                .plain_value("Setting/DISMISS")
                .toString();
        };
        QCOMPARE(dismissed_after({"ck_dismiss", "btn_ok"}), "1");
        QCOMPARE(dismissed_after({"btn_ok"}), "0");
        QCOMPARE(dismissed_after({"btn_download_zirco"}), "1");
        QCOMPARE(m_opened.path(), "/pages/zirco");
    }

    void the_monitoring_page_switches_the_statistics()
    {
        played_host host;
        bool shows_mobile_app = true;
        const std::unique_ptr<QWidget> page(
            make_monitoring_page(host, [&](bool is_shown) { shows_mobile_app = is_shown; }));
        for (const char *name :
            {"ck_actions_per_minute", "ck_mistakes_per_hit", "bt_reset", "ck_active_plexa_connect"})
            page->findChild<QAbstractButton *>(name)->click();
        QCOMPARE(host.commands, (QVector{client_command(22), client_command(23), client_command(17)}));
        QVERIFY(!shows_mobile_app);
        QVERIFY(!(suite_option{"mistakes_per_hit", true}.read()));
    }

private:
    QUrl m_opened;
};

QTEST_MAIN(window_parts_test)
#include "window_parts_test.moc"
