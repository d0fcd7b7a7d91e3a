#include "dormant/gui/debug_window.h"
#include "dormant/gui/drop_down_panel.h"
#include "dormant/gui/limited_keyboard_view.h"
#include "dormant/gui/monitoring_page.h"
#include "dormant/gui/zirco_promotion.h"
#include "foundation/product_registry.h"
#include "keys/keyboard_layout.h"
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

    void the_debug_window_shows_information_until_it_is_stopped()
    {
        debug_window_fm_c window("ORVA : Monitor debug message window");
        const auto *lines = window.findChild<QPlainTextEdit *>();
        qInfo("too early");
        window.show();
        qInfo("heard");
        qDebug("of no interest");
        window.findChild<QRadioButton *>("rb_stop")->click();
        qInfo("too late");
        QCOMPARE(lines->toPlainText(), "heard");
        window.findChild<QPushButton *>("btn_clear")->click();
        QCOMPARE(lines->toPlainText(), QString());
    }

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

    void clicks_select_no_more_keys_than_allowed()
    {
        constexpr int q = 46, w = 47, e = 48, s = 69;
        limited_keyboard_view view;
        view.resize(900, 400);
        view.set_layout(keyboard_layout({}, keyboard_standard::ansi));
        const auto place_of = [&view](int id) {
            return view.key(id)->rect.center() + view.image_rect().topLeft();
        };
        const auto click = [&](int id, Qt::KeyboardModifiers held = Qt::ControlModifier) {
            QTest::mouseClick(&view, Qt::LeftButton, held, place_of(id));
            return view.selected_keys();
        };
        view.set_max_selected(2);
        click(q);
        click(w);
        QCOMPARE(click(s), QVector<int>({q, w}));
        QCOMPARE(click(q), QVector<int>{w});
        QCOMPARE(click(s), QVector<int>({w, s}));
        QCOMPARE(click(e, {}), QVector<int>{e});

        const auto drag = [&](int from, int to) {
            QTest::mousePress(&view, Qt::LeftButton, {}, place_of(from));
            QMouseEvent move(QEvent::MouseMove, place_of(to), Qt::NoButton, Qt::LeftButton, {});
            QApplication::sendEvent(&view, &move);
            QTest::mouseRelease(&view, Qt::LeftButton, {}, place_of(to));
            return view.selected_keys();
        };
        QCOMPARE(drag(q, e), QVector<int>({q, w, e}));
        view.set_rubber_band_enabled(false);
        QCOMPARE(drag(q, e), QVector<int>());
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
