#include "dormant/fwflash/callback_updater.h"
#include "tests/fwflash/firmware_desk.h"

using namespace product;

class callback_updater_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(20);
        QLoggingCategory::setFilterRules("default.debug=false");
    }

    void the_library_that_calls_back_works_too()
    {
        for (updater_maker *make : {make_vask_xp_air_updater, make_zirco_updater}) {
            firmware_desk desk(vask_xp_air_dongle);
            make(vask_xp_air_dongle, desk.context())->firmware_update(*find_device(vask_xp_air_dongle));
            desk.settle();
            QCOMPARE(desk.find_difference(), QString());
            QVERIFY(!QFile::exists(global_func_c::get_user_data_path() + "VaskXpAir"));
        }
    }

    void the_library_that_calls_back_gets_no_image_for_a_pair()
    {
        firmware_desk desk(zinth_pro_air);
        QCOMPARE(run_update(*find_device(zinth_pro_air), desk.context(), make_zirco_pair_updater),
            update_outcome::failed); // the stand-in does not look for one by itself
        QCOMPARE(desk.maximum, 100);
        QCOMPARE(desk.device().firmware_version(), old_version);
    }
};

QTEST_GUILESS_MAIN(callback_updater_test)
#include "callback_updater_test.moc"
