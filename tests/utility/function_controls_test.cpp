#include "control_page.h"

#include <QAbstractButton>
#include <QtTest>

namespace
{
class value_listener : public listener_i, public value_ctrl_funcs_listener_i
{
public:
    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, value_ctrl_funcs_listener_i>(this, id);
    }
    void release() override { }
    void on_mgr_released(listener_mgr_i *) override { left_alone = true; }
    void on_value_changed(int type, int value) override { heard << std::pair(type, value); }

    QList<std::pair<int, int>> heard;
    bool left_alone = false;
};
} // namespace

class function_controls_test : public QObject
{
    Q_OBJECT
private slots:
    void polling_rate()
    {
        value_listener listener;
        {
            control_page page(component::polling_rate_control);
            page.listen(&listener);
            page.open();
            QVERIFY(page.find<QAbstractButton>("rb_250hz")->isChecked());

            page.as<value_ctrl_funcs_i>()->set_value(3);
            QVERIFY(page.find<QAbstractButton>("rb_1000hz")->isChecked());
            page.find<QAbstractButton>("rb_1000hz")->click();
            QVERIFY(listener.heard.isEmpty());

            page.find<QAbstractButton>("rb_125hz")->click();
            QCOMPARE(listener.heard.size(), 1);
            QCOMPARE(listener.heard[0], std::pair(11, 0));
        }
        QVERIFY(listener.left_alone);
    }
};

QTEST_MAIN(function_controls_test)
#include "function_controls_test.moc"
