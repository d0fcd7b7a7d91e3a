#include "kit/anchored_popup.h"
#include "kit/drop_down.h"
#include "kit/style.h"

#include <QMenu>
#include <QProcess>
#include <QPushButton>
#include <QtTest>

namespace
{
struct panel final : anchored_popup {
    panel()
        : anchored_popup("panel")
    {
        set_body_size(200, 100);
    }
};

struct button final : QPushButton {
    button(QWidget *parent, int x, const char *name)
        : QPushButton(name, parent)
    {
        setGeometry(x, 20, 80, anchored_popup::strip_height);
        connect(this, &QPushButton::clicked, this, [this] { ++clicks; });
    }

    int clicks = 0;
};
} // namespace

// Clicks as a hand makes them: the desktop decides who gets them.
class popup_clicks_test : public QObject
{
    Q_OBJECT

    static void click(QPoint place)
    {
        QProcess::execute("xdotool",
            {"mousemove", QString::number(place.x()), QString::number(place.y()), "mousedown", "1", "sleep",
                "0.05", "mouseup", "1"});
    }
    static void click(const QWidget &widget) { click(widget.mapToGlobal(widget.rect().center())); }

    static void open(QWidget &window, const QRect &place)
    {
        window.setGeometry(place);
        window.show();
        QVERIFY(QTest::qWaitForWindowActive(&window));
        QTRY_COMPARE(window.geometry(), place); // the desktop moves it about while it opens
    }

private slots:
    void initTestCase() { load_style(); }

    void one_click_closes_the_popup_and_reaches_what_lies_beneath()
    {
        QWidget window;
        button opener(&window, 20, "open"), neighbour(&window, 110, "next"), far(&window, 400, "apply");
        panel colours;
        connect(&opener, &QPushButton::clicked, &colours, [&] {
            colours.open_at(opener.mapToGlobal({0, 0}), 0, opener.width());
        });
        open(window, {100, 100, 600, 400});

        int clicks = 0;
        for (button *other : {&far, &neighbour}) {
            click(opener);
            QTRY_VERIFY(colours.isVisible());
            click(QRect(colours.pos(), colours.size()).center());
            QTest::qWait(100);
            QVERIFY(colours.isVisible());
            click(*other);
            QTRY_COMPARE(other->clicks, 1);
            QVERIFY(!colours.isVisible());
            QCOMPARE(opener.clicks, ++clicks);
        }
        click(opener);
        QTRY_VERIFY(colours.isVisible());
        click(opener);
        QTRY_VERIFY(!colours.isVisible());
        click(far); // so that all before it has arrived
        QTRY_COMPARE(far.clicks, 2);
        QCOMPARE(opener.clicks, ++clicks);
    }

    void menus_and_dialogs_keep_what_is_theirs()
    {
        QWidget window;
        button opener(&window, 20, "open"), far(&window, 400, "apply");
        QMenu menu;
        int chosen = 0;
        menu.addMenu("more")->addAction("entry", [&chosen] { ++chosen; });
        connect(&opener, &QPushButton::clicked, &menu, [&] { menu.popup(opener.mapToGlobal({0, 40})); });
        open(window, {100, 100, 600, 400});
        click(opener);
        QTRY_VERIFY(menu.isVisible());
        click(menu.mapToGlobal(menu.actionGeometry(menu.actions()[0]).center()));
        const QMenu *more = menu.actions()[0]->menu();
        QTRY_VERIFY(more->isVisible());
        click(more->mapToGlobal(more->actionGeometry(more->actions()[0]).center()));
        QTRY_COMPARE(chosen, 1);

        QDialog dialog(&window);
        dialog.setModal(true);
        button inside(&dialog, 20, "ok");
        open(dialog, {300, 300, 200, 100});
        menu.popup(dialog.mapToGlobal({0, 60}));
        click(far); // the dialog keeps it from the user
        QTRY_VERIFY(!menu.isVisible());
        menu.popup(dialog.mapToGlobal({0, 60}));
        click(inside);
        QTRY_COMPARE(inside.clicks, 1);
        QVERIFY(!menu.isVisible());
        QCOMPARE(far.clicks, 0);
    }
};

QTEST_MAIN(popup_clicks_test)
#include "popup_clicks_test.moc"
