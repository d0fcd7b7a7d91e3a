#include "dormant/gui/widget_helpers.h"

#include <QtTest>

class widget_helpers_test : public QObject
{
    Q_OBJECT
private slots:
    void a_button_grows_from_the_edge_that_it_keeps()
    {
        const struct {
            int alignment, x;
        } cases[] = {{Qt::AlignLeft, 100}, {Qt::AlignRight, 60}, {Qt::AlignCenter, 80}};
        for (const auto &wanted : cases) {
            QPushButton button("i");
            button.setGeometry(100, 7, 80, 20);
            fit_button_width(&button, 120, 3, wanted.alignment);
            QCOMPARE(button.geometry(), QRect(wanted.x, 7, 120, 20));
        }
        QPushButton button("a text that needs more room");
        fit_button_width(&button, 20, 3);
        QCOMPARE(button.width(), button.fontMetrics().horizontalAdvance(button.text()) + 6);
        fit_button_width(nullptr, 1, 1);
    }

    void a_tinted_icon_keeps_its_shape()
    {
        QImage icon(3, 1, QImage::Format_ARGB32);
        for (int x = 0; x < 3; ++x)
            icon.setPixel(x, 0, qRgba(9, 9, 9, x * 100));
        const QTemporaryDir folder;
        const QString path = folder.filePath("icon.png");
        QVERIFY(icon.save(path));

        QLabel label;
        set_tinted_pixmap(path, &label, QColor(255, 0, 0, 150));
        const QImage shown = label.pixmap(Qt::ReturnByValue).toImage();
        for (int x = 0; x < 3; ++x)
            QCOMPARE(qAlpha(shown.pixel(x, 0)), qMin(x * 100, 150));
        QCOMPARE(shown.pixelColor(2, 0).red(), 255);
        set_tinted_pixmap("missing.png", &label, Qt::red);
        QVERIFY(!label.pixmap(Qt::ReturnByValue).isNull());
    }

    void a_cleared_layout_leaves_the_widgets()
    {
        QWidget parent;
        clear_layout(&parent);
        auto *layout = new QVBoxLayout(&parent);
        auto *label = new QLabel;
        layout->addWidget(label);
        layout->addStretch();
        clear_layout(&parent);
        QVERIFY(!parent.layout());
        QCOMPARE(label->parentWidget(), &parent);
    }
};

QTEST_MAIN(widget_helpers_test)
#include "widget_helpers_test.moc"
