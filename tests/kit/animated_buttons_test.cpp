#include "kit/vexlor_button.h"
#include "kit/vexlor_check_box.h"
#include "kit/vexlor_scaled_button.h"

#include <QtTest>

// The part of a widget that is painted in a colour or nearly so.
static QRect find_colour(QWidget &widget, const QColor &colour)
{
    const QImage image = widget.grab().toImage();
    QRect found;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x) {
            const QColor pixel = image.pixelColor(x, y);
            if (qAbs(pixel.red() - colour.red()) + qAbs(pixel.green() - colour.green())
                    + qAbs(pixel.blue() - colour.blue())
                < 30)
                found |= QRect(x, y, 1, 1);
        }
    return found;
}

class animated_buttons_test : public QObject
{
    Q_OBJECT
private slots:
    void a_check_box_takes_clicks_on_its_whole_width()
    {
        vexlor_check_box_c box("Do not show again", nullptr);
        box.resize(200, 20);
        box.show();
        QSignalSpy clicked(&box, &QCheckBox::clicked);
        QVERIFY(find_colour(box, box.get_checked_color()).isNull());
        QTest::mouseClick(&box, Qt::LeftButton, {}, {190, 10});
        QCOMPARE(clicked.size(), 1);
        QVERIFY(box.isChecked() && !box.isDown());
        QTRY_VERIFY(find_colour(box, box.get_checked_color()).width() >= 14);

        QTest::mousePress(&box, Qt::LeftButton, {}, {10, 10});
        QTest::mouseRelease(&box, Qt::LeftButton, {}, {10, 50});
        QVERIFY(box.isChecked());

        box.set_box_style(1);
        QVERIFY(find_colour(box, box.get_checked_color()).left() > 180);
    }

    void an_icon_grows_under_the_pointer_around_its_middle()
    {
        QPixmap icon(40, 40);
        icon.fill(Qt::black);
        vexlor_scaled_button_c button;
        button.setIcon(icon);
        button.setIconSize({40, 40});
        button.set_normal_color(Qt::red);
        button.set_hover_color(Qt::red);
        button.set_scaled_rate(1.2);
        button.resize(100, 100);
        button.show();
        QCOMPARE(find_colour(button, Qt::red), QRect(30, 30, 40, 40));
        QEvent enter(QEvent::Enter);
        QApplication::sendEvent(&button, &enter);
        QTRY_COMPARE(find_colour(button, Qt::red), QRect(26, 26, 48, 48));
    }

    void a_chosen_button_has_its_own_colour_and_may_keep_to_the_left()
    {
        QPixmap icon(20, 20);
        icon.fill(Qt::white);
        vexlor_scaled_button_c button;
        button.setCheckable(true);
        button.setIcon(icon);
        button.setIconSize({20, 20});
        button.set_select_color(Qt::blue);
        button.resize(100, 20);
        button.set_content_alignment(vexlor_scaled_button_c::left);
        button.show();
        button.setChecked(true);
        QTRY_COMPARE(find_colour(button, Qt::blue), QRect(8, 0, 20, 20));
    }

    void an_outline_lights_up_unless_the_button_is_disabled()
    {
        vexlor_button_c button("Next", nullptr);
        button.set_hover_color(Qt::red);
        button.resize(120, 40);
        button.show();
        QEvent enter(QEvent::Enter);
        button.setEnabled(false);
        QApplication::sendEvent(&button, &enter);
        QTest::qWait(300);
        QVERIFY(find_colour(button, Qt::red).isNull());
        button.setEnabled(true);
        QApplication::sendEvent(&button, &enter);
        QTRY_VERIFY(find_colour(button, Qt::red).width() > 60);
    }
};

QTEST_MAIN(animated_buttons_test)
#include "animated_buttons_test.moc"
