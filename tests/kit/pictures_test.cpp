#include "kit/style.h"

#include <QLabel>
#include <QtTest>

class pictures_test : public QObject
{
    Q_OBJECT

private slots:
    void a_picture_with_finer_pixels_is_cut_at_the_right_side()
    {
        load_style();
        QPixmap picture(40, 20);
        picture.fill(Qt::red);
        QPainter(&picture).fillRect(20, 0, 20, 20, Qt::blue);
        picture.setDevicePixelRatio(2);
        QLabel label;
        label.resize(10, 10);
        label.setPixmap(picture);
        for (const auto &[place, colour] : {std::pair(Qt::AlignLeft, Qt::red), {Qt::AlignRight, Qt::blue}}) {
            label.setAlignment(place);
            const QImage shown = label.grab().toImage();
            QCOMPARE(shown.pixelColor(1, 5), QColor(colour));
            QCOMPARE(shown.pixelColor(8, 5), QColor(colour));
        }
    }
};

QTEST_MAIN(pictures_test)
#include "pictures_test.moc"
