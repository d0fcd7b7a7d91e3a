#include "tests/monitor/served_product.h"

class accessories_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void light_is_set_streamed_and_reset_data()
    {
        QTest::addColumn<QByteArray>("breathing");
        QTest::addColumn<QByteArray>("frame");
        QTest::newRow("orva_pad") << QByteArray("0200 03078000c86432ff 03078000c86432ff") << QByteArray("03");
        QTest::newRow("orva_pad_wide")
            << QByteArray("06 00 03078000c86432ff 03078000c86432ff") << QByteArray("03");
        QTest::newRow("wicka") << QByteArray("08802c8c8c") << QByteArray("0800000000");
    }

    void light_is_set_streamed_and_reset()
    {
        QFETCH(QByteArray, breathing);
        QFETCH(QByteArray, frame);
        served_product product(QTest::currentDataTag());
        QVERIFY(product.is_known());
        product.light(page_effect::breathing, {200, 100, 50}, 128);
        QVERIFY(product.apply());
        QVERIFY(product.has_heard(breathing));

        product.twin->clear_log();
        QVERIFY(product.reset());
        QCOMPARE(product.state->ability<product_light>()->get(0).effect, page_effect::orva);
        QTRY_VERIFY_WITH_TIMEOUT(product.has_heard(frame), 20000);
    }

    void the_light_goes_on_after_the_second_try_of_an_apply()
    {
        const char *const power_on = "0880800000", *const end_of_frames = "0800000000";
        served_product microphone("wicka");
        QVERIFY(microphone.is_known());
        microphone.light(page_effect::orva, Qt::white, 255);
        microphone.twin->refuse_from(QByteArray::fromHex(power_on), 1);
        QVERIFY(microphone.apply());
        microphone.twin->clear_log();
        QTRY_VERIFY(microphone.has_heard(power_on));
        microphone.twin->clear_log();
        QTRY_VERIFY(microphone.has_heard(end_of_frames));
    }

    void each_zone_of_a_pad_runs_its_own_effect()
    {
        served_product pad("orva_pad");
        QVERIFY(pad.is_known());
        product_light &light = *pad.state->ability<product_light>();
        light_setting setting = light.get(0);
        setting.effect = page_effect::custom;
        set_stops(setting.make_group({1}).gradient, solid_stops(Qt::red));
        set_stops(setting.make_group({2}).gradient, solid_stops(Qt::green));
        light.set(0, setting);
        QVERIFY(pad.apply());
        QTRY_VERIFY_WITH_TIMEOUT(pad.has_heard("03 ff0000ff 00ff00ff"), 20000);
    }

    void the_button_of_a_pad_moves_the_page_and_leaves_what_the_user_chooses()
    {
        served_product pad("orva_pad");
        QVERIFY(pad.is_known());
        QVERIFY(pad.has_heard("01ff00"));
        const auto known = make_product_state(pad.type);
        known->read(pad.state->write());
        product_light &light = *pad.state->ability<product_light>();
        light_setting setting = light.get(0);
        setting.effect = page_effect::custom;
        set_stops(setting.make_group({1}).gradient, solid_stops(Qt::red));
        light.set(0, setting);

        pad.twin->send(QByteArray::fromHex("04000278"));
        QTRY_VERIFY_WITH_TIMEOUT(!pad.last_news(MSC_GET_BACK_LIGHT).isEmpty(), 20000);
        pad.state->take_news(MSC_GET_BACK_LIGHT, pad.last_news(MSC_GET_BACK_LIGHT), *known);
        for (const product_state *state : {pad.state.get(), known.get()}) {
            light_setting now = state->ability<product_light>()->get(0);
            QCOMPARE(now.speed, 1);
            for (const int led : {1, 2})
                QCOMPARE(now.group_of(led)->gradient.speed, 1);
        }
        setting = light.get(0);
        QCOMPARE(get_stops(setting.group_of(1)->gradient), solid_stops(Qt::red));
        QVERIFY(pad.monitor.end());
        QVERIFY(pad.has_heard("010000"));
    }

    void a_pad_dims_the_light_of_all_devices()
    {
        served_product pad("orva_pad");
        QVERIFY(pad.is_known());
        pad.light(page_effect::orva, Qt::white, 255);
        QVERIFY(pad.apply());
        const auto brightest = [&pad] {
            int value = 0;
            for (const QColor &led : pad.twin->lights())
                value = std::max(value, led.value());
            return value;
        };
        QTRY_VERIFY_WITH_TIMEOUT(brightest() > 240, 20000);
        pad.twin->send(QByteArray::fromHex("04000040"));
        QTRY_VERIFY_WITH_TIMEOUT(brightest() > 0 && brightest() < 80, 20000);
    }
};

QTEST_MAIN(accessories_test)
#include "accessories_test.moc"
