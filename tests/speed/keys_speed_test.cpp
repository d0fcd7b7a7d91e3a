#include "key_view/keyboard_view.h"
#include "keys/keyboard_layout.h"
#include "ratio.h"

class keys_speed_test : public QObject
{
    Q_OBJECT
private slots:
    void frames_on_a_full_keyboard()
    {
        constexpr double frame = 16; // ms
        kb_layout_c view;
        view.resize(1200, 420);
        view.set_layout(keyboard_layout({.has_knobs = true, .has_macro_keys = true}, keyboard_standard::iso));
        view.show();
        QVERIFY(QTest::qWaitForWindowExposed(&view));

        int step = 0;
        const auto next_key = [&] { return view.image_rect().topLeft() + view.keys()[++step].rect.center(); };
        const auto hover = [&] {
            QMouseEvent move(QEvent::MouseMove, next_key(), Qt::NoButton, {}, {});
            QApplication::sendEvent(&view, &move);
            view.repaint();
        };
        view.set_mode(kb_layout_c::single);
        compare_with_limit("pointing at a key", fastest(20, hover), frame, 1);

        const QMimeData dragged;
        QDragEnterEvent enter(next_key(), Qt::MoveAction, &dragged, Qt::LeftButton, {});
        QApplication::sendEvent(&view, &enter);
        const auto drag = [&] {
            QDragMoveEvent move(next_key(), Qt::MoveAction, &dragged, Qt::LeftButton, {});
            QApplication::sendEvent(&view, &move);
            view.repaint();
        };
        compare_with_limit("dragging over a key", fastest(20, drag), frame, 1);

        view.set_mode(kb_layout_c::lit_several);
        view.set_all_led_enabled(true);
        view.set_all_led_colors(Qt::red);
        compare_with_limit("pointing at a lit key", fastest(20, hover), frame, 1);
    }
};

QTEST_MAIN(keys_speed_test)
#include "keys_speed_test.moc"
