#include "kit/style.h"

#include <QLabel>
#include <QtTest>

class pictures_test : public QObject
{
    Q_OBJECT

private slots:
    void an_icon_of_letters_is_not_empty()
    {
        load_style();
        QTemporaryDir folder;
        QFile file(folder.filePath("letter.svg"));
        QVERIFY(file.open(QFile::WriteOnly));
        file.write("<svg xmlns='http://www.w3.org/2000/svg' width='48' height='48'>"
                   "<text x='2' y='46'><tspan font-size='60px' fill='#ff0000'>X</tspan></text></svg>");
        file.close();
        const QImage icon = QIcon(file.fileName()).pixmap(48).toImage();
        QCOMPARE(icon.pixelColor(21, 24), QColor(Qt::red)); // where the strokes cross
    }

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
