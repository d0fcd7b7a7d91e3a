#include "kit/slider_spin.h"
#include "kit/sliders.h"

#include <QtTest>

namespace
{
// Notes what a slider tells, in the order in which it arrives.
class note_taker : public slider_client_i,
                   public slider_ex_client_i,
                   public slider_ex_listener_i,
                   public listener_i
{
public:
    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, slider_client_i, slider_ex_client_i, slider_ex_listener_i>(
            this, id);
    }
    void release() override { }
    void on_mgr_released(listener_mgr_i *) override { notes << "gone"; }
    void on_slider_value_changed(slider_i *slider) override { notes << QString::number(slider->value()); }
    void on_slider_pressed(slider_i *) override { notes << "pressed"; }
    void on_slider_value_changed(slider_ex_i *slider) override { notes << QString::number(slider->value()); }
    void on_slider_pressed(slider_ex_i *) override { notes << "pressed"; } // as client and as listener
    void on_slider_released(slider_ex_i *) override { notes << "released"; }

    QStringList take() { return std::exchange(notes, {}); }

private:
    QStringList notes;
};
} // namespace

class slider_test : public QObject
{
    Q_OBJECT

    note_taker m_notes;

    static void drag(QWidget *widget, const QList<QPoint> &way)
    {
        QTest::mousePress(widget, Qt::LeftButton, {}, way.first());
        for (const QPoint &point : way.mid(1)) {
            QMouseEvent move(QEvent::MouseMove, point, Qt::NoButton, Qt::LeftButton, {});
            QApplication::sendEvent(widget, &move);
        }
        QTest::mouseRelease(widget, Qt::LeftButton, {}, way.last());
    }

    // The groove is 200 pixels long inside, two for each value.
    static QPoint at(int value) { return {11 + 2 * value, 17}; }
    std::unique_ptr<slider_c> make_slider()
    {
        auto slider = std::make_unique<slider_c>();
        slider->resize(222, 50);
        slider->set_groove_geometry(10, 12, 20, 11);
        slider->set_range(100, 0, 1);
        slider->set_client(&m_notes);
        slider->show();
        return slider;
    }

private slots:
    void cleanup() { m_notes.take(); }

    void the_user_selects_the_nearest_step()
    {
        const auto slider = make_slider();
        slider->set_range(100, 0, 10);
        for (const auto &[pointed, selected] : {std::pair{37, 40}, {35, 30}, {64, 60}, {100, 100}}) {
            QTest::mouseClick(slider.get(), Qt::LeftButton, {}, at(pointed));
            QCOMPARE(slider->value(), selected);
        }
        QCOMPARE(m_notes.take(),
            (QStringList{"pressed", "40", "pressed", "30", "pressed", "60", "pressed", "100"}));
    }

    void the_client_hears_only_of_new_values_that_the_user_chose()
    {
        const auto slider = make_slider();
        slider->set_value(300);
        QCOMPARE(slider->value(), 100);
        drag(slider.get(), {at(50), at(50), at(52), at(52)});
        QCOMPARE(m_notes.take(), (QStringList{"pressed", "50", "52"}));
        QTest::keyClick(slider.get(), Qt::Key_Right);
        QTest::keyClick(slider.get(), Qt::Key_Home);
        QTest::keyClick(slider.get(), Qt::Key_Left);
        QCOMPARE(m_notes.take(), (QStringList{"53", "0"}));
    }

    void bounds_hold_the_user_but_not_the_program()
    {
        const auto slider = make_slider();
        slider->set_lower_bound(20);
        slider->set_upper_bound(80);
        drag(slider.get(), {at(50), at(0), at(100)});
        QCOMPARE(m_notes.take(), (QStringList{"pressed", "50", "20", "80"}));
        slider->set_value(95);
        QCOMPARE(slider->value(), 95);
    }

    void a_disabled_slider_stays()
    {
        const auto slider = make_slider();
        slider->set_enabled(false);
        drag(slider.get(), {at(50), at(60)});
        QTest::keyClick(slider.get(), Qt::Key_Right);
        QCOMPARE(slider->value(), 1);
        QCOMPARE(m_notes.take(), QStringList());
    }

    void taking_the_handle_beside_its_middle_does_not_move_it()
    {
        const auto slider = make_slider();
        QPixmap(19, 35).save(QDir::tempPath() + "/handle.png");
        slider->set_handle_image(QDir::tempPath() + "/handle.png");
        slider->set_value(50);
        const QPoint beside(6, 0);
        drag(slider.get(), {at(50) + beside, at(50) + beside, at(70) + beside});
        QCOMPARE(m_notes.take(), (QStringList{"pressed", "70"}));
    }

    void the_marked_slider_tells_listeners_first_and_reports_every_choice()
    {
        auto *slider = new slider_ex_c(Qt::Horizontal);
        slider->set_handle_image({});
        slider->resize(208, 50);
        slider->set_range(100, 0, 1);
        slider->add_scale_mark(50, "half", 80);
        slider->add_scale_mark(100, "all", 100);
        slider->set_client(&m_notes);
        query<listener_mgr_i>(static_cast<slider_ex_i *>(slider))->attach_listener(&m_notes);
        slider->show();

        const QPoint at_25(6 + 1 + int(0.4 * 206), 14);
        drag(slider, {at_25, at_25});
        QCOMPARE(m_notes.take(), (QStringList{"pressed", "pressed", "25", "25", "released"}));
        drag(slider, {QPoint(100, 45)});
        slider->set_enabled(false);
        drag(slider, {at_25});
        QCOMPARE(m_notes.take(),
            (QStringList{"pressed", "pressed", "released", "pressed", "pressed", "released"}));
        static_cast<slider_ex_i *>(slider)->release();
        QCOMPARE(m_notes.take(), QStringList("gone"));
    }

    void the_upright_slider_grows_from_below()
    {
        slider_ex_c slider(Qt::Vertical);
        QVERIFY(query<eq_slider_ex_i>(static_cast<slider_ex_i *>(&slider)));
        slider.set_handle_image({});
        slider.resize(41, 230);
        slider.set_client(&m_notes);
        slider.show();
        drag(&slider, {QPoint(20, 14 + 201 - 1 - 50), QPoint(20, 0), QPoint(20, 229)});
        QCOMPARE(m_notes.take(), (QStringList{"pressed", "25", "100", "0"}));
        drag(&slider, {QPoint(3, 100)});
        QCOMPARE(slider.value(), 0);
        slider.set_enabled(false);
        drag(&slider, {QPoint(20, 100)});
        QCOMPARE(m_notes.take(), QStringList("pressed"));
    }

    void slider_and_spin_box_agree()
    {
        auto *slider = new slider_c;
        slider->set_range(10, 1, 1);
        slider_spin value(slider);
        QSignalSpy edited(&value, &slider_spin::edited);
        value.show();

        value.show_value(4);
        QCOMPARE(slider->value(), 4);
        QCOMPARE(value.spin_box()->value(), 4);
        QVERIFY(edited.isEmpty());

        QTest::keyClick(value.spin_box(), Qt::Key_Up);
        QCOMPARE(slider->value(), 5);
        QTest::keyClick(slider, Qt::Key_Up);
        QCOMPARE(value.spin_box()->value(), 6);
        QCOMPARE(edited.count(), 2);

        QWheelEvent wheel({5, 5}, {5, 5}, {}, {0, 120}, Qt::NoButton, {}, Qt::NoScrollPhase, false);
        QApplication::sendEvent(value.spin_box(), &wheel);
        QCOMPARE(value.spin_box()->value(), 6);

        // Typed beyond the range: the end of the range, not what remains without the last digit.
        for (const auto &[typed, taken] : {std::pair{"25", 10}, {"0", 1}}) {
            value.spin_box()->selectAll();
            QTest::keyClicks(value.spin_box(), typed);
            QTest::keyClick(value.spin_box(), Qt::Key_Return);
            QCOMPARE(slider->value(), taken);
        }

        // News from elsewhere leave a half typed number alone.
        value.spin_box()->setKeyboardTracking(false);
        value.spin_box()->selectAll();
        QTest::keyClicks(value.spin_box(), "7");
        value.show_value(1);
        QTest::keyClick(value.spin_box(), Qt::Key_Return);
        QCOMPARE(slider->value(), 7);

        value.show_value(99); // what is shown then is not what the keeper believes
        QCOMPARE(edited.takeLast().first().toInt(), 10);
    }
};

QTEST_MAIN(slider_test)
#include "slider_test.moc"
