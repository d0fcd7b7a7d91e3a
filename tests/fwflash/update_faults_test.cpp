#include "firmware_desk.h"
#include "persistence/product_notes.h"

using namespace product;

// Whatever goes wrong is a failure, within a bound, and trying again mends it.
class update_faults_test : public QObject
{
    Q_OBJECT

    // Time limits may run out at once, unless a vendor's program needs real time to start.
    static update_outcome update_in_vain(firmware_desk &desk)
    {
        set_clock_speed(find_loader_row(desk.device().model().type)->stand_ins.isEmpty() ? 1000 : 20);
        const update_outcome outcome = desk.update();
        set_clock_speed(20);
        return outcome;
    }

    static void try_again(firmware_desk &desk)
    {
        QVERIFY2(desk.waited < 400000, "the failure came too late");
        QVERIFY(!product_notes(desk.device().model().type).get(notes::firmware_updating));
        desk.device().set_mood(device_mood::well);
        desk.device().loader()->spoil_writes(0);
        desk.device().plug();
        QCOMPARE(desk.update(), update_outcome::done);
        QCOMPARE(desk.find_difference(), QString());
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(20);
        QLoggingCategory::setFilterRules("default.debug=false");
    }

    void the_cable_is_pulled_data() { add_row_for_each_protocol(); }
    void the_cable_is_pulled()
    {
        QFETCH(int, type);
        int whole = 0;
        {
            firmware_desk desk(type);
            QCOMPARE(desk.update(), update_outcome::done);
            whole = desk.device().loader()->transfers();
        }
        // In the end a device may have everything and lack only the order to restart.
        const int anywhere = QRandomGenerator::global()->bounded(whole);
        for (const int moment : {whole / 2, anywhere, whole - 4, whole - 1}) {
            qInfo("after %d of %d transfers", moment, whole);
            firmware_desk desk(type);
            desk.device().loader()->pull_cable_after(moment);
            const update_outcome outcome = update_in_vain(desk);
            if (desk.device().is_plugged()) // it had restarted before it was asked once more
                QVERIFY(desk.device().loader()->transfers() <= moment && moment == whole - 1);
            if (outcome == update_outcome::done) { // only the last word was lost
                QVERIFY(moment != whole / 2);
                desk.device().plug();
                QCOMPARE(desk.find_difference(), QString());
            } else {
                try_again(desk);
            }
        }
    }

    void a_wrong_sum_is_a_failure_data() { add_row_for_each_protocol(); }
    void a_wrong_sum_is_a_failure()
    {
        QFETCH(int, type);
        firmware_desk desk(type);
        desk.device().loader()->spoil_writes(type == melo_200 || type == kaldor2_mini_air ? 1000 : 1);
        QCOMPARE(update_in_vain(desk), update_outcome::failed);
        try_again(desk);
    }

    void a_device_stops_answering_data() { add_row_for_each_protocol(); }
    void a_device_stops_answering()
    {
        QFETCH(int, type);
        for (const device_mood mood : {device_mood::busy, device_mood::silent}) {
            firmware_desk desk(type);
            desk.device().set_transfer_limit(1);
            desk.device().loader()->change_mood_after(8, mood);
            QCOMPARE(update_in_vain(desk), update_outcome::failed);
            try_again(desk);
        }
    }

    // As after an updater that has crashed: the device still waits for the rest.
    void a_rescue_begins_anew_data() { add_row_for_each_protocol(); }
    void a_rescue_begins_anew()
    {
        QFETCH(int, type);
        firmware_desk desk(type);
        desk.device().loader()->change_mood_after(8, device_mood::refusing);
        QCOMPARE(update_in_vain(desk), update_outcome::failed);
        desk.device().set_mood(device_mood::well);
        QCOMPARE(desk.update(), update_outcome::done);
        QCOMPARE(desk.find_difference(), QString());
    }
};

QTEST_GUILESS_MAIN(update_faults_test)
#include "update_faults_test.moc"
