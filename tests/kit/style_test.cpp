#include "kit/style.h"

#include <QLabel>
#include <QtTest>

class style_test : public QObject
{
    Q_OBJECT

    static QList<QImage> draw_labels()
    {
        QLabel label("MACRO");
        const QImage enabled = label.grab().toImage();
        label.setEnabled(false);
        return {enabled, label.grab().toImage()};
    }

private slots:
    void labels_keep_their_colours_when_the_desktop_gets_others()
    {
        load_style();
        const QList<QImage> usual = draw_labels();
        QApplication::setPalette(QPalette(Qt::white)); // as Plasma does
        QCOMPARE(draw_labels(), usual);
    }
};

QTEST_MAIN(style_test)
#include "style_test.moc"
