#include "kit/flow_layout.h"
#include "kit/image_button.h"

#include <QDrag>
#include <QtTest>

class buttons_test : public QObject
{
    Q_OBJECT

    // Three pictures, 10, 1 and 10 wide, all of one colour.
    static QStringList make_slices(const QString &name, Qt::GlobalColor colour)
    {
        QStringList paths;
        for (const int width : {10, 1, 10}) {
            QPixmap slice(width, 20);
            slice.fill(colour);
            paths << QString("%1/%2%3.png").arg(QDir::tempPath(), name).arg(paths.size());
            slice.save(paths.last());
        }
        return paths;
    }
    static QColor colour_of(QWidget &widget)
    {
        return widget.grab().toImage().pixelColor(widget.width() / 2, 10);
    }

private slots:
    void a_button_shows_its_state()
    {
        CScaled_Button button;
        button.resize(200, 20);
        const QStringList normal = make_slices("normal", Qt::red), hover = make_slices("hover", Qt::green),
                          checked = make_slices("checked", Qt::blue),
                          disabled = make_slices("disabled", Qt::gray);
        button.set_normal_images(normal[0], normal[1], normal[2]);
        button.set_hover_images(hover[0], hover[1], hover[2]);
        button.set_checked_images(checked[0], checked[1], checked[2]);
        button.set_disabled_images(disabled[0], disabled[1], disabled[2]);
        QCOMPARE(colour_of(button), QColor(Qt::red));

        QEvent enter(QEvent::Enter), leave(QEvent::Leave);
        QApplication::sendEvent(&button, &enter);
        QCOMPARE(colour_of(button), QColor(Qt::green));
        button.set_checked(true);
        QApplication::sendEvent(&button, &leave);
        QCOMPARE(colour_of(button), QColor(Qt::blue));

        button.set_enabled(false);
        button.set_checked(false);
        QApplication::sendEvent(&button, &enter);
        QCOMPARE(colour_of(button), QColor(Qt::gray));
        button.set_enabled(true);
        QCOMPARE(colour_of(button), QColor(Qt::blue));
    }

    void the_dragged_picture_is_see_through()
    {
        CScaled_Button button;
        button.resize(200, 20);
        const QStringList slices = make_slices("normal", Qt::red);
        button.set_normal_images(slices[0], slices[1], slices[2]);
        QCOMPARE(button.drag_pixmap().toImage().pixelColor(100, 10).alpha(), 178);
    }

    void a_button_is_dragged_once_the_pointer_moves()
    {
        CScaled_Button button;
        button.resize(200, 20);
        button.set_drag_enabled(true);
        button.show();
        QSignalSpy clicked(&button, &QAbstractButton::clicked);
        int drags = 0;
        QTimer drop; // the desktop's own pointer would end a drag
        connect(&drop, &QTimer::timeout, &button, [&] {
            if (button.findChild<QDrag *>()) {
                ++drags;
                QDrag::cancel();
            }
        });
        drop.start(0);
        const auto drag_by = [&](int distance) {
            const QPoint start(100, 10);
            QTest::mousePress(&button, Qt::LeftButton, {}, start);
            QMouseEvent move(
                QEvent::MouseMove, start + QPoint(0, distance), Qt::NoButton, Qt::LeftButton, {});
            QApplication::sendEvent(&button, &move);
            QTest::mouseRelease(&button, Qt::LeftButton, {}, start);
        };

        drag_by(QApplication::startDragDistance() - 1);
        QCOMPARE(drags, 0);
        QCOMPARE(clicked.size(), 1);
        drag_by(QApplication::startDragDistance());
        QCOMPARE(drags, 1);
        QCOMPARE(clicked.size(), 1);
        QVERIFY(!button.isDown());
    }

    void rows_wrap_at_the_width()
    {
        QWidget page;
        auto *layout = new FlowLayout(&page, 0, 10, 5);
        QList<QWidget *> items;
        for (int i = 0; i < 3; ++i) {
            items << new QWidget;
            items.last()->setFixedSize(50, 20);
            layout->addWidget(items.last());
        }
        layout->setGeometry({0, 0, 170, 100});
        QCOMPARE(items[1]->pos(), QPoint(60, 0));
        QCOMPARE(items[2]->pos(), QPoint(0, 25));
        QCOMPARE(layout->heightForWidth(170), 45);
        QCOMPARE(layout->heightForWidth(20), 70); // one in each row, however narrow
    }
};

QTEST_MAIN(buttons_test)
#include "buttons_test.moc"
