#include "dormant/gui/mobile_app.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "gui/shell/control_center.h"

#include <QtTest>

class mobile_app_test : public QObject
{
    Q_OBJECT
private slots:
    void the_app_comes_and_goes_among_the_products()
    {
        global_func_c::init();
        control_center center;
        show_mobile_app(center, true);
        QVERIFY(center.devices().connected.contains(product::mobile_app));
        show_mobile_app(center, false);
        QVERIFY(!center.devices().connected.contains(product::mobile_app));
    }
};

QTEST_MAIN(mobile_app_test)
#include "mobile_app_test.moc"
