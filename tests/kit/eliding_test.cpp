#include "kit/eliding.h"

#include <QtTest>

class eliding_test : public QObject
{
    Q_OBJECT
private slots:
    void a_widget_without_a_mode_is_what_it_derives_from()
    {
        const QString text = "A text that is much too long for its place";
        QLabel plain(text);
        elide_label_c label(text);
        QPushButton plain_button(text);
        elide_push_button_c button(text);
        QCOMPARE(label.minimumSizeHint(), plain.minimumSizeHint());
        QCOMPARE(button.minimumSizeHint(), plain_button.minimumSizeHint());
        for (QWidget *widget : std::initializer_list<QWidget *>{&plain, &label, &plain_button, &button})
            widget->resize(80, 24);
        QCOMPARE(label.grab().toImage(), plain.grab().toImage());
        QCOMPARE(button.grab().toImage(), plain_button.grab().toImage());
    }

    void a_long_label_looks_like_its_shortened_text()
    {
        elide_label_c label("Spectrum cycling");
        label.write_elide_mode(Qt::ElideRight);
        QVERIFY(label.minimumSizeHint().width() < 30);
        label.resize(80, 24);
        QLabel wanted(label.fontMetrics().elidedText(label.text(), Qt::ElideRight, 80));
        wanted.resize(80, 24);
        QCOMPARE(label.grab().toImage(), wanted.grab().toImage());

        label.resize(300, 24); // room again
        wanted.setText(label.text());
        wanted.resize(300, 24);
        QCOMPARE(label.grab().toImage(), wanted.grab().toImage());
    }

    void a_shortened_button_keeps_its_underlined_letter()
    {
        elide_push_button_c button("&Spectrum cycling");
        QVERIFY(button.setProperty("elide_mode", Qt::ElideRight)); // as forms do
        button.resize(90, 26);
        QStyleOptionButton option;
        option.initFrom(&button);
        option.text = button.text();
        const int room =
            button.style()->subElementRect(QStyle::SE_PushButtonContents, &option, &button).width()
            - button.style()->pixelMetric(QStyle::PM_MenuButtonIndicator, &option, &button);
        QPushButton wanted(
            button.fontMetrics().elidedText(button.text(), Qt::ElideRight, room, Qt::TextShowMnemonic));
        QVERIFY(wanted.text().startsWith("&S") && wanted.text().size() < button.text().size());
        wanted.resize(90, 26);
        QCOMPARE(button.grab().toImage(), wanted.grab().toImage());
    }
};

QTEST_MAIN(eliding_test)
#include "eliding_test.moc"
