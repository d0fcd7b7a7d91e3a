#include "../kit/real_pointer.h"
#include "foundation/product_registry.h"
#include "gui/shell/dim_overlay.h"
#include "kit/clickable_label.h"
#include "kit/message_box.h"
#include "kit/style.h"
#include "platform/input.h"
#include "platform/processes.h"
#include "shell_desk.h"

#include <QProcess>
#include <QtTest>

#include <X11/Xlib.h>

// As desktops tell running programs: settings in a property of the window that owns a selection.
static void set_desktop_scale(double scale)
{
    static quint32 changes = 0;
    const struct {
        quint32 byte_order = 0, change = ++changes, count = 1;
        quint16 type = 0, name_length = 7;
        char name[8] = "Xft/DPI";
        quint32 changed_at = changes;
        qint32 value;
    } settings = {.value = int(scale * 96 * 1024)};
    static Display *const display = XOpenDisplay(nullptr);
    static const Window owner = XCreateSimpleWindow(display, DefaultRootWindow(display), 0, 0, 1, 1, 0, 0, 0);
    const Atom list = XInternAtom(display, "_XSETTINGS_SETTINGS", False);
    XChangeProperty(display, owner, list, list, 8, PropModeReplace,
        reinterpret_cast<const uchar *>(&settings), sizeof settings);
    XSetSelectionOwner(display, XInternAtom(display, "_XSETTINGS_S0", False), owner, CurrentTime);
    XSync(display, False);
}

// The window has no frame of the desktop, and behaves as if it had one.
class window_frame_test : public QObject
{
    Q_OBJECT

    static void move_pointer(QPoint point)
    {
        QCursor::setPos(point);
        QTest::qWait(60);
    }

    // The desktop takes over after the first step. A busy one may miss a quick drag: then once more.
    static bool drag(
        const shell_desk &desk, const std::function<QPoint()> &grip, QPoint way, const QRect &wanted)
    {
        const QPoint target = grip() + way;
        for (int tries = 0; tries < 8 && !is_near(desk.window.geometry(), wanted); ++tries) {
            const QPoint from = grip();
            move_pointer(from);
            send_button(mouse_button::left, true);
            move_pointer(from + (target - from) / 12);
            QTest::qWait(300);
            move_pointer(target);
            QTest::qWait(300);
            send_button(mouse_button::left, false);
            QTest::qWait(300);
        }
        return is_near(desk.window.geometry(), wanted);
    }

    static bool is_near(const QRect &one, const QRect &other)
    {
        constexpr int slip = 10;
        return (one.topLeft() - other.topLeft()).manhattanLength() <= slip
            && (one.bottomRight() - other.bottomRight()).manhattanLength() <= slip;
    }

    // A busy desktop may still hold the pointer, and keeps the first click: then once more.
    static bool double_click(const shell_desk &desk)
    {
        const bool was_maximised = desk.window.isMaximized();
        for (int tries = 0; tries < 4; ++tries) {
            move_pointer(get_free_place(desk));
            for (int i = 0; i < 4; ++i)
                send_button(mouse_button::left, i % 2 == 0);
            if (QTest::qWaitFor([&] { return desk.window.isMaximized() != was_maximised; }))
                return true;
        }
        return false;
    }

    // The desktop takes a moment to put a new window into its place.
    static bool is_in_place(shell_desk &desk)
    {
        return QTest::qWaitForWindowActive(&desk.window) && QTest::qWaitFor([&desk] {
            QTest::qWait(200);
            return desk.window.geometry().center() == desk.window.screen()->availableGeometry().center();
        });
    }

    // The window itself may take its place for granted.
    static QRect geometry_on_screen(const QWidget &window)
    {
        QProcess xdotool;
        xdotool.start("xdotool", {"getwindowgeometry", "--shell", QString::number(window.winId())});
        xdotool.waitForFinished();
        QMap<QByteArray, int> told;
        for (const QByteArray &line : xdotool.readAll().split('\n'))
            told[line.split('=').first()] = line.split('=').last().toInt();
        return {told["X"], told["Y"], told["WIDTH"], told["HEIGHT"]};
    }

    // A place in the title bar without anything to click on.
    static QPoint get_free_place(const shell_desk &desk) { return desk.window.mapToGlobal({300, 12}); }

public:
    static void initMain()
    {
        set_desktop_scale(1); // Qt asks at its start who will tell
        QApplication::setAttribute(Qt::AA_EnableHighDpiScaling);
        QApplication::setHighDpiScaleFactorRoundingPolicy(Qt::HighDpiScaleFactorRoundingPolicy::PassThrough);
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        load_style();
    }
    void init() { forget_settings(); }

    void the_title_bar_moves_it_and_maximises_it()
    {
        shell_desk desk;
        QVERIFY(is_in_place(desk));
        const QRect before = desk.window.geometry();
        QVERIFY(drag(
            desk, [&] { return get_free_place(desk); }, {60, 40}, before.translated(60, 40)));
        QVERIFY(point_at(*desk.find<QPushButton>("bt_setting"))); // which lights up
        const QRect place = desk.window.geometry();

        QVERIFY(double_click(desk) && desk.window.isMaximized());
        QTRY_COMPARE(desk.window.geometry(), desk.window.screen()->availableGeometry());
        QTest::qWait(QApplication::doubleClickInterval());
        QVERIFY(double_click(desk));
        QTRY_COMPARE(desk.window.geometry(), place);
    }

    void a_control_that_was_pressed_does_not_move_it()
    {
        shell_desk desk;
        auto *control = new clickable_label_c; // takes the press, and nothing after it
        desk.plug({product::vask_pro}, {desk.settings}, [control] { return control; });
        QVERIFY(is_in_place(desk));
        const QPoint place = desk.window.pos();
        const QPoint from = control->mapToGlobal(control->rect().center());
        move_pointer(from);
        send_button(mouse_button::left, true);
        for (int way = 10; way <= 40; way += 10)
            move_pointer(from + QPoint(way, way));
        send_button(mouse_button::left, false);
        QTest::qWait(300);
        QCOMPARE(desk.window.pos(), place);
    }

    void edges_and_corners_resize_it()
    {
        shell_desk desk;
        QVERIFY(is_in_place(desk));
        desk.window.setGeometry(150, 60, 1100, 800);
        QTRY_COMPARE(desk.window.geometry(), QRect(150, 60, 1100, 800));
        QTest::qWait(100);
        const auto corner = [&] { return desk.window.geometry().bottomRight() - QPoint(2, 2); };
        const auto left_edge = [&] { return desk.window.pos() + QPoint(2, 400); };
        QVERIFY(drag(desk, corner, {50, 30}, {150, 60, 1150, 830}));
        QVERIFY(drag(desk, left_edge, {-40, 0}, {110, 60, 1190, 830}));
        QVERIFY(drag(desk, corner, {-700, -600}, {110, 60, 512, 480}));
        QVERIFY(!QGuiApplication::overrideCursor());

        const QPoint clicked = left_edge(); // nothing follows the pointer after a quick click
        move_pointer(clicked);
        send_button(mouse_button::left, true);
        send_button(mouse_button::left, false);
        QTest::qWait(300);
        move_pointer(clicked - QPoint(60, 0));
        QTest::qWait(300);
        QCOMPARE(desk.window.geometry(), QRect(desk.window.pos(), QSize(512, 480)));
    }

    void it_moves_and_resizes_after_the_settings_were_open()
    {
        shell_desk desk;
        QVERIFY(is_in_place(desk));
        desk.window.open_settings(0);
        const QPointer<QWidget> settings = QApplication::activeModalWidget();
        QVERIFY(QTest::qWaitForWindowActive(settings));
        settings->close();
        QTRY_VERIFY(!settings);

        QRect wanted = desk.window.geometry().translated(60, 40);
        QVERIFY(drag(
            desk, [&] { return get_free_place(desk); }, {60, 40}, wanted));
        wanted = desk.window.geometry().adjusted(0, 0, 50, 30);
        QVERIFY(drag(
            desk, [&] { return desk.window.geometry().bottomRight() - QPoint(2, 2); }, {50, 30}, wanted));
    }

    void it_opens_where_it_was()
    {
        const QRect place(300, 100, 1200, 820);
        {
            shell_desk desk;
            desk.window.setGeometry(place);
            QTRY_COMPARE(desk.window.geometry(), place);
        }
        shell_desk desk;
        QVERIFY(QTest::qWaitForWindowActive(&desk.window));
        QCoreApplication::processEvents(); // it asks for its place once more
        QTRY_COMPARE(geometry_on_screen(desk.window), place);
        QTRY_COMPARE(desk.window.geometry(), place); // or else its menus and bubbles would open elsewhere
    }

    void a_small_one_opens_where_all_of_it_is_in_reach()
    {
        const QRect screen = QGuiApplication::primaryScreen()->availableGeometry();
        const QRect quarter(screen.center(), screen.bottomRight());
        {
            shell_desk desk;
            desk.window.setMinimumSize(0, 0); // some desktops do not ask for it
            desk.window.setGeometry(quarter);
            QTRY_COMPARE(desk.window.geometry(), quarter);
        }
        shell_desk desk;
        QVERIFY(QTest::qWaitForWindowActive(&desk.window));
        QTRY_VERIFY(screen.contains(geometry_on_screen(desk.window)));
    }

    void a_tall_maximised_window_returns_to_the_whole_height()
    {
        const QRect screen = QGuiApplication::primaryScreen()->availableGeometry();
        {
            shell_desk desk;
            QVERIFY(QTest::qWaitForWindowActive(&desk.window));
            desk.window.resize(1200, screen.height());
            QTRY_COMPARE(desk.window.height(), screen.height());
            desk.window.toggle_maximized();
            QTRY_COMPARE(desk.window.width(), screen.width());
        }
        shell_desk desk;
        QVERIFY(QTest::qWaitForWindowActive(&desk.window));
        QTRY_COMPARE(desk.window.width(), screen.width());
        desk.window.toggle_maximized();
        QTRY_COMPARE(desk.window.width(), 1200);
        QTRY_COMPARE(desk.window.geometry().top(), screen.top());
        QCOMPARE(desk.window.height(), screen.height());
    }

    void windows_that_a_screen_has_left_behind_come_into_reach()
    {
        shell_desk desk;
        QVERIFY(is_in_place(desk));
        const QRect screen = desk.window.screen()->availableGeometry();
        const auto is_whole = [&screen](const QWidget &window) { return screen.contains(window.geometry()); };
        const auto leave = [&](QWidget &window) {
            window.move(screen.bottomRight() - QPoint(40, 40));
            QTRY_VERIFY(!is_whole(window));
        };
        leave(desk.window);
        desk.window.toggle_maximized();
        QTRY_COMPARE(desk.window.geometry(), screen);
        desk.window.toggle_maximized(); // the desktop returns it to where it was
        QTRY_VERIFY(is_whole(desk.window) && desk.window.size() == QSize(1024, 768));

        desk.window.move(screen.topLeft()); // here a busy desktop tells its size first, then its place
        desk.window.toggle_maximized();
        QTRY_COMPARE(desk.window.geometry(), screen);
        desk.window.toggle_maximized();
        QTRY_COMPARE(desk.window.size(), QSize(1024, 768));
        const QSignalSpy moves(desk.window.windowHandle(), &QWindow::xChanged);
        QProcess::execute("xdotool", {"windowmove", QString::number(desk.window.winId()), "1500", "900"});
        QTRY_VERIFY(!moves.isEmpty() && is_whole(desk.window));

        QTimer::singleShot(0, [&] {
            QWidget *dialog = QApplication::activeModalWidget();
            QVERIFY(QTest::qWaitForWindowActive(dialog));
            leave(desk.window);
            leave(*dialog);
            emit qGuiApp->screenRemoved(dialog->screen());
            QTRY_VERIFY(is_whole(desk.window) && is_whole(*dialog));
            dialog->close();
        });
        show_message("Title", "Words");
    }

    void it_makes_room_for_a_panel_until_that_has_gone()
    {
        shell_desk desk;
        QVERIFY(is_in_place(desk));
        const QScreen *screen = desk.window.screen();
        const QRect whole = screen->availableGeometry();
        connect(screen, &QScreen::availableGeometryChanged, &desk.window, [&] {
            desk.window.resize(desk.window.size().boundedTo({1024, 701}));
        }); // as some desktops do
        QWidget panel;
        panel.setAttribute(Qt::WA_X11NetWmWindowTypeDock);
        panel.show();
        QCOMPARE(QProcess::execute("xprop",
                     {"-id", QString::number(panel.winId()), "-f", "_NET_WM_STRUT", "32c", "-set",
                         "_NET_WM_STRUT", "0,0,0,300"}),
            0);
        const QRect free = whole.adjusted(0, 0, 0, -300);
        QTRY_COMPARE(screen->availableGeometry(), free);
        QTRY_VERIFY(free.contains(geometry_on_screen(desk.window)));
        panel.close();
        QTRY_COMPARE(desk.window.size(), QSize(1024, 768));

        // The user makes it as small as the panel had made it, and leaves it partly beyond the edge.
        const QRect chosen({300, 600}, QSize(1024, free.height()));
        constexpr int until_settled = 600;
        desk.window.setGeometry(chosen);
        QTest::qWait(until_settled);
        QCOMPARE(desk.window.geometry(), chosen);
        desk.window.showMinimized();
        QTest::qWait(until_settled);
        desk.window.showNormal();
        QVERIFY(QTest::qWaitForWindowActive(&desk.window));
        QTest::qWait(until_settled);
        QCOMPARE(desk.window.geometry(), chosen);
    }

    // Or else it looks for clicks where nothing is seen. The largest scale leaves it 640 x 400.
    void it_follows_the_desktop_to_another_scale()
    {
        shell_desk desk;
        QVERIFY(is_in_place(desk));
        const QSize whole = desk.window.screen()->availableSize(), usual = desk.window.size();
        for (const bool is_maximised : {false, true, false}) {
            if (is_maximised != desk.window.isMaximized())
                desk.window.toggle_maximized();
            for (const double scale : {1.25, 2.5, 1.0}) {
                set_desktop_scale(scale);
                const QSize size = is_maximised ? whole / scale : usual.boundedTo(whole / scale);
                QTRY_COMPARE(desk.window.devicePixelRatioF(), scale);
                QTRY_COMPARE(desk.window.size(), size);
                QTRY_COMPARE(geometry_on_screen(desk.window).size() / scale, size);
            }
        }
    }

    // Some desktops do so at 150 %. This one keeps to steps of three points.
    void it_is_content_with_a_little_less_than_it_asks_for()
    {
        shell_desk desk;
        QVERIFY(is_in_place(desk));
        desk.window.windowHandle()->setSizeIncrement({3, 3});
        const QSize given(800, 498);
        set_desktop_scale(2);
        QTRY_COMPARE(desk.window.size(), given);
        QVERIFY(
            !QTest::qWaitFor([&] { return desk.window.size() != given; }, 1500)); // or else it asks for ever
        set_desktop_scale(1);
        QTRY_COMPARE(desk.window.size(), QSize(1022, 768));
    }

    void an_open_dialog_follows_too()
    {
        shell_desk desk;
        QVERIFY(is_in_place(desk));
        desk.window.open_settings(0);
        const QPointer<QWidget> settings = QApplication::activeModalWidget();
        QVERIFY(QTest::qWaitForWindowActive(settings));
        const QSize whole = settings->screen()->availableSize(), usual = settings->size();
        for (const double scale : {1.5, 2.5, 1.0}) {
            set_desktop_scale(scale);
            QTRY_COMPARE(geometry_on_screen(*settings).size() / scale, usual.boundedTo(whole / scale));
            QVERIFY(point_at(*settings->findChild<QWidget *>("btn_close")));
        }
        settings->close();
    }

    void darkness_covers_what_it_should()
    {
        shell_desk desk;
        desk.center.set_main_form_dark(true, false, false);
        const auto *overlay = desk.find<dim_overlay>("m_dark");
        const int header = desk.window.header().height();
        QCOMPARE(overlay->geometry(), desk.window.rect().adjusted(0, header, 0, 0));
        desk.window.resize(1300, 900);
        QTRY_COMPARE(overlay->width(), 1300);
        desk.center.set_main_form_dark(true, true, true); // is dark already
        QCOMPARE(overlay->y(), header);
        desk.center.set_main_form_dark(false, true, false);
        QVERIFY(!desk.find<dim_overlay>("m_dark"));
    }

    // Also when it opens while the user has to wait for something else.
    void the_window_is_dark_as_long_as_a_dialog_is_open()
    {
        shell_desk desk;
        const darkness &dark = desk.center.dark();
        desk.center.wait_for_page(true);
        QVERIFY(dark.has_animation && !dark.covers_header);
        QTimer::singleShot(0, [&] {
            QWidget *dialog = QApplication::activeModalWidget();
            desk.center.wait_for_page(false);
            QVERIFY(dark.is_on && !dark.has_animation);
            QCOMPARE(desk.find<dim_overlay>("m_dark")->geometry(), desk.window.rect());
            QTimer::singleShot(0, [] { QApplication::activeModalWidget()->close(); });
            show_message("Above", "the other");
            QVERIFY(dark.is_on);
            dialog->close();
        });
        show_message("Title", "Words");
        QVERIFY(!dark.is_on && !desk.find<dim_overlay>("m_dark"));
    }

    // The program is late: the user has closed its dialog, and already clicked on another program.
    void the_keyboard_stays_with_the_program_that_the_user_has_turned_to()
    {
        shell_desk desk;
        QVERIFY(is_in_place(desk));
        QProcess other;
        other.start("xev", {"-geometry", "200x200+0+0"});
        const auto is_other_in_front = [] { return get_foreground_program().path.endsWith("/xev"); };
        QTRY_VERIFY(is_other_in_front());
        desk.window.activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(&desk.window));
        QTimer::singleShot(0, [&] {
            QWidget *dialog = QApplication::activeModalWidget();
            QVERIFY(QTest::qWaitForWindowActive(dialog));
            QCursor::setPos(100, 100);
            // The desktop may still be about to give the keyboard to the dialog: then once more.
            for (int tries = 0; tries < 50 && !is_other_in_front(); ++tries) {
                send_button(mouse_button::left, true);
                send_button(mouse_button::left, false);
                QThread::msleep(100);
            }
            dialog->close();
        });
        show_message("Title", "Words");
        QCoreApplication::processEvents();
        desk.window.toggle_maximized(); // the desktop does this after all that it was asked for before
        QTRY_COMPARE(desk.window.geometry(), desk.window.screen()->availableGeometry());
        QVERIFY(is_other_in_front());
        other.kill();
        other.waitForFinished();
    }

    void a_second_start_brings_the_first_window_to_the_front()
    {
        const QString path = SUITE_FOLDER "/Vexlor_Plexa";
        const auto is_in_front = [&] { return get_foreground_program().path == path; };
        QProcess first;
        first.start(path, QStringList());
        QTRY_VERIFY_WITH_TIMEOUT(is_in_front(), 60000);
        QWidget other;
        other.showMaximized();
        QTRY_VERIFY(!is_in_front());

        QCOMPARE(QProcess::execute(path, QStringList()), 0);
        QTRY_VERIFY(is_in_front());
        first.terminate();
        QVERIFY(first.waitForFinished());
        QCOMPARE(first.exitCode(), 0);
    }
};

QTEST_MAIN(window_frame_test)
#include "window_frame_test.moc"
