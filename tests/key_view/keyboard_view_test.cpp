#include "key_view/keyboard_view.h"
#include "keys/keyboard_layout.h"
#include "keys/mouse_layout.h"

#include <QtTest>

class keyboard_view_test : public QObject
{
    Q_OBJECT

    static constexpr int q = 46, w = 47, e = 48, a = 68, s = 69, space = 111;

    QTemporaryDir m_folder;

    QString write(const QString &name, const QByteArray &content)
    {
        QFile file(m_folder.filePath(name));
        file.open(QFile::WriteOnly);
        file.write(content);
        return file.fileName();
    }

    layout_files files(const QByteArray &layout, const QByteArray &settings = {})
    {
        QImage picture(300, 150, QImage::Format_ARGB32);
        picture.fill(Qt::black);
        const QString path = m_folder.filePath("picture.png");
        picture.save(path);
        return {1, write("layout.xml", layout), write("keys.ini", settings), path, path, {}, path};
    }

    static QPoint middle(kb_layout_c &view, int id)
    {
        return view.key(id)->rect.center() + view.image_rect().topLeft();
    }

    static void drag(kb_layout_c &view, QPoint from, QPoint to, Qt::KeyboardModifiers held = {})
    {
        QTest::mousePress(&view, Qt::LeftButton, held, from);
        QMouseEvent move(QEvent::MouseMove, to, Qt::NoButton, Qt::LeftButton, held);
        QApplication::sendEvent(&view, &move);
        QTest::mouseRelease(&view, Qt::LeftButton, held, to);
    }

    static void show_keyboard(kb_layout_c &view, int mode)
    {
        view.resize(900, 400);
        view.set_layout(keyboard_layout({}, keyboard_standard::ansi));
        view.set_mode(mode);
    }

private slots:
    void keyboards_have_the_keys_of_their_kind_and_none_lies_on_another()
    {
        using enum keyboard_size;
        using enum keyboard_standard;
        const struct {
            keyboard_form form;
            keyboard_standard standard;
            int count;
        } boards[] = {{{full}, ansi, 104}, {{full}, iso, 105}, {{full}, jis, 109}, {{tenkeyless}, ansi, 87},
            {{tenkeyless, true}, iso, 87}, {{mini}, ansi, 68}, {{mini}, iso, 69}, {{full, true}, ansi, 107},
            {{full, false, true, true}, iso, 111}};
        for (const auto &board : boards) {
            const key_layout layout = keyboard_layout(board.form, board.standard);
            QCOMPARE(layout.keys.size(), board.count);
            QSet<int> wires;
            for (const layout_key &key : layout.keys) {
                QVERIFY(QRectF({}, layout.size).contains(key.place));
                QVERIFY(key.wire == -1 || !wires.contains(key.wire));
                wires.insert(key.wire);
                const QRectF inner = key.place.adjusted(0.3, 0.01, -0.01, -0.01);
                for (const layout_key &other : layout.keys)
                    QVERIFY2(&other == &key || !inner.intersects(other.place.adjusted(0.3, 0, 0, 0)),
                        qPrintable(QString("%1 on %2").arg(key.id).arg(other.id)));
            }
        }
    }

    void small_mouse_buttons_lie_on_the_large_ones_and_captions_belong_to_them()
    {
        using enum mouse_part;
        const mouse_part buttons[] = {tilt_left, left, right};
        kb_layout_c view;
        view.resize(700, 400);
        view.set_layout(mouse_layout(buttons));
        QCOMPARE(view.key_at(view.key(1)->rect.center())->index, 1);
        QCOMPARE(view.key_at(view.key(3)->caption.center())->index, 3);
    }

    void one_key_is_selected_at_a_time()
    {
        kb_layout_c view;
        show_keyboard(view, kb_layout_c::single);
        QSignalSpy changes(&view, &kb_layout_c::key_selection_changed);
        QTest::mouseClick(&view, Qt::LeftButton, {}, middle(view, q));
        QTest::mouseClick(&view, Qt::LeftButton, {}, middle(view, w));
        QCOMPARE(view.selected_keys(), QVector<int>{w});
        QCOMPARE(changes.size(), 2);
        drag(view, middle(view, w), middle(view, w) + QPoint(4, 0));
        QCOMPARE(view.selected_keys(), QVector<int>{w});
        QTest::mouseClick(&view, Qt::LeftButton, {}, {1, 1});
        QVERIFY(view.selected_keys().isEmpty());
        QCOMPARE(changes.size(), 3);
    }

    void a_rubber_band_selects_and_ctrl_adds()
    {
        kb_layout_c view;
        show_keyboard(view, kb_layout_c::lit_several);
        QSignalSpy changes(&view, &kb_layout_c::key_selection_changed);
        drag(view, middle(view, q), middle(view, e));
        QCOMPARE(view.selected_keys(), (QVector<int>{q, w, e}));
        drag(view, middle(view, s), middle(view, q));
        QCOMPARE(view.selected_keys(), (QVector<int>{q, w, a, s}));
        QVERIFY(changes.isEmpty());
        QTest::mouseClick(&view, Qt::LeftButton, Qt::ControlModifier, middle(view, w));
        drag(view, middle(view, space), middle(view, space) + QPoint(5, 5), Qt::ControlModifier);
        QCOMPARE(view.selected_keys(), (QVector<int>{q, a, s, space}));

        QTest::mouseClick(&view, Qt::LeftButton, {}, middle(view, e));
        QCOMPARE(view.selected_keys(), QVector<int>{e});
    }

    void the_arrow_keys_select_one_key_and_the_space_bar_none()
    {
        for (const int mode : {kb_layout_c::single, kb_layout_c::lit_several}) {
            kb_layout_c view;
            show_keyboard(view, mode);
            QCOMPARE(view.focusPolicy(), Qt::TabFocus);
            QTest::mouseClick(&view, Qt::LeftButton, {}, middle(view, q));
            QSignalSpy changes(&view, &kb_layout_c::key_selection_changed);
            for (const auto &[key, selected] :
                {std::pair(Qt::Key_Right, w), {Qt::Key_Down, s}, {Qt::Key_Left, a}, {Qt::Key_Up, q}}) {
                QTest::keyClick(&view, key);
                QCOMPARE(view.selected_keys(), QVector<int>{selected});
            }
            QTest::keyClick(&view, Qt::Key_Space);
            QVERIFY(view.selected_keys().isEmpty());
            QCOMPARE(changes.size(), 5);
            view.set_mode(kb_layout_c::shown_only);
            QCOMPARE(view.focusPolicy(), Qt::NoFocus);
        }
    }

    void the_whole_keyboard_is_selected_at_once_or_by_nobody()
    {
        kb_layout_c view;
        show_keyboard(view, kb_layout_c::whole);
        QTest::mouseClick(&view, Qt::LeftButton, {}, {1, 1});
        QCOMPARE(view.selected_keys().size(), 104);
        QTest::mouseClick(&view, Qt::LeftButton, {}, middle(view, q));
        QVERIFY(view.selected_keys().isEmpty());
        view.set_mode(kb_layout_c::shown_only);
        QTest::mouseClick(&view, Qt::LeftButton, {}, middle(view, q));
        QVERIFY(view.selected_keys().isEmpty());
    }

    void only_keys_that_take_a_drop_light_up()
    {
        kb_layout_c view;
        show_keyboard(view, kb_layout_c::single);
        connect(&view, &kb_layout_c::dragged_over_key, &view,
            [](int key, QDropEvent *event) { event->setAccepted(key != q); });
        const QMimeData data;
        QDragEnterEvent enter(middle(view, q), Qt::MoveAction, &data, Qt::LeftButton, {});
        QApplication::sendEvent(&view, &enter);
        for (const int key : {q, e, q}) {
            QDragMoveEvent move(middle(view, key), Qt::MoveAction, &data, Qt::LeftButton, {});
            QApplication::sendEvent(&view, &move);
            QCOMPARE(move.isAccepted(), key == e);
            QCOMPARE(view.key(e)->is_hovered, key == e);
            QVERIFY(!view.key(q)->is_hovered);
        }
    }

    void colours_and_selection_outlast_a_new_size()
    {
        kb_layout_c view;
        show_keyboard(view, kb_layout_c::several);
        view.set_all_led_enabled(true);
        view.set_led_color(space, Qt::red);
        view.set_led_color(space, Qt::blue, 3);
        view.set_key_selected(q, true);
        view.resize(700, 300);
        const QImage picture = view.grab().toImage();
        QCOMPARE(picture.pixelColor(middle(view, space) - QPoint(60, 0)), QColor(Qt::red));
        QVERIFY(view.rect().contains(view.image_rect()));
        QCOMPARE(view.selected_keys(), QVector<int>{q});
    }

    void a_layout_file_is_read_for_its_region_and_scaled()
    {
        const layout_files given = files(R"(<L>
            <REGION value="0" key_count="9"><KEY index="9"/></REGION>
            <STYLE><HOVER/><HOVER count="2" hover1="FF000080"/></STYLE>
            <REGION value="1" key_count="9" key_lit_left_shift="2">
                <KEY index="5" x="11" y="0" w="10" h="10" hover="1" layer="2000000000" z_order="1"/>
                <OTHER/>
                <KEY index="5" x="0" y="0" w="40" h="40" regular_polygon="0" polygon="4" lit_index="7">
                    <POLYGON x1="0" y1="0" x2="40" y2="0" x3="40" y3="40" x4="0"/>
                </KEY>
            </REGION><KEY index="6"/></L>)",
            "[5]\nmode_2_selectable=true\n[0]\nmode_0_selectable=1\n");
        kb_layout_c view;
        view.resize(500, 350);
        view.set_design_size(200, 100);
        view.load(given);
        QCOMPARE(view.image_rect(), QRect(100, 100, 300, 150));
        QCOMPARE(view.keys().size(), 2);
        QCOMPARE(view.key(5)->rect, QRect(16, 0, 15, 15));
        QCOMPARE(view.key(5)->outline.boundingRect().left(), 13.0);
        QCOMPARE(view.key(5)->hover_color, QColor(255, 0, 0, 128));
        QCOMPARE(view.key(0)->lit_index, 7);
        QCOMPARE(view.key(0)->outline.size(), 3);
        QCOMPARE(view.key_at({20, 2})->index, 5);
        QCOMPARE(view.key_at({14, 2})->index, 0);

        view.set_all_selected(true);
        view.load(given);
        QCOMPARE(view.selected_keys(), QVector<int>{5});
        view.set_mode(kb_layout_c::single);
        QVERIFY(view.selected_keys().isEmpty());
        QVERIFY(view.key(0)->is_selectable);

        view.load({.region = 1, .layout = "missing"});
        QCOMPARE(view.keys().size(), 2);
        view.load(files(R"(<L><REGION value="1" key_count="3"><KEY index="1"/><KEY index=)"));
        QCOMPARE(view.keys().size(), 1);
        view.grab();
    }
};

QTEST_MAIN(keyboard_view_test)
#include "keyboard_view_test.moc"
