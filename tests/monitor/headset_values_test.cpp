#include "persistence/settings.h"
#include "products/headsets/record_number.h"
#include "simulated/audio/audio_notes.h"
#include "tests/monitor/served_product.h"

using enum record_number::kind_t;

namespace
{
// Where a value stands in its record, and what the headset is told of it.
struct place {
    QByteArray value; // on its page; empty: no page has it
    record_number number;
    double factory;
    double other = factory; // to which the page changes it
    QByteArray told = {}; // a parameter of the audio software, or a whole report
    double scale = 1; // the software is told the value divided by this
};

// As it stands in the settings file. The light is written out, before and after the page has changed it.
struct record {
    QByteArray key;
    QVector<place> places;
    QByteArray factory;
    QByteArray other = factory;
};

struct headset_file {
    QString target; // its name for the audio software; empty: its product id
    QVector<record> records;
};

QByteArray zeros(int size)
{
    return QByteArray(size, 0);
}

QByteArray hex(const char *digits)
{
    return QByteArray::fromHex(digits);
}

QVector<place> bands(const QByteArray &value, int at, const std::array<int, 10> &factory,
    const char *parameter, int first_id, int id_step)
{
    QVector<place> all;
    for (int band = 0; band < 10; ++band)
        all += {value + QByteArray::number(band + 1), {at + 4 * band, int32}, double(factory[band]),
            11.0 - band, QString(parameter).arg(first_id + id_step * band).toLatin1()};
    return all;
}

record sdk_settings(const QVector<place> &format)
{
    const QVector<place> places = {
        {"", {0, float32}, 20},
        {"", {4, float32}, -7},
        {"", {8, float32}, -45},
        {"mic_volume", {13, float32}, 60, 30},
        {"", {17, float32}, 30},
        {"", {34, float32}, 22},
        {"", {38, float32}, -15},
        {"", {42}, 1},
        {"surround_on", {64}, 0, 1, "surround_headphone_status"},
        {"surround_mode", {65, int32}, 0, 1, "surround_headphone_mode"},
        {"", {69, int32}, 2, 2, "surround_headphone_room_size"},
        {"eq_preset", {73, int32}, 10, 11},
        {"eq_on", {117}, 1, 0, "eq_status"},
        {"", {128, int32}, 2},
        {"", {132, int32}, 100},
        {"brilliance_on", {136}, 0, 1, "audio_brilliant_status"},
        {"brilliance", {137, int32}, 6, 3, "audio_brilliant"},
        {"clarity_on", {141}, 0, 1, "voice_clarity_status"},
        {"clarity", {142, int32}, 0, 4, "voice_clarity"},
        {"noise_suppression", {146, int32}, 0, 5, "voice_clarity_noise_suppression"},
        {"noise_cancelling_on", {150}, 0, 1, "ENC_status"},
        {"voice_on", {151}, 0, 1, "magic_voice"},
        {"voice", {152, int32}, 2, 3, "magic_voice_mode"},
    };
    const QByteArray cycle = hex("0000 00afffff 001effff 0050ffff 00c8ffff");
    return {"MainSettings",
        places + bands("band_", 77, {0, 2, 1, 0, -1, -1, -1, -1, 0, 0}, "eq_%1", 1, 1) + format,
        zeros(156) + hex("01 06 ff ff ff0000") + cycle, zeros(156) + hex("03 06 5a ff c86432") + cycle};
}

headset_file usb_headset()
{
    return {{},
        {sdk_settings({
            {"sample_rate", {43, int32}, 96000, 48000, "sample_rate"},
            {"bit_depth", {47, int32}, 24, 16, "bit_depth"},
            {"mic_sample_rate", {51, int32}, 44100, 48000, "mic_sample_rate"},
        })}};
}

headset_file radio_headset()
{
    const QVector<place> format = {
        {"", {43, int32}, 48000, 48000, "sample_rate"},
        {"", {47, int32}, 16, 16, "bit_depth"},
        {"", {51, int32}, 48000, 48000, "mic_sample_rate"},
    };
    const QVector<place> wireless = {
        {"shutdown_on", {0}, 0, 1},
        {"shutdown_time", {1, int32}, 1800, 300, "00 a1040654 012c"},
        {"sidetone", {5}, 50, 41, "00 bb070604 0a"},
        {"sidetone_on", {6}, 1, 0, "00 dd07060d 00"},
        {"popup_on", {10}, 0, 1},
        {"icon_on", {13}, 0, 1},
    };
    return {{}, {sdk_settings(format), {"WirelessSettings", wireless, zeros(14)}}};
}

headset_file qir(const QString &name, int dock_leds)
{
    const QVector<place> game = {
        {"treble_on", {0}, 0, 1, "1_9_0"},
        {"treble", {1, float64}, 20, 11, "1_7_0"},
        {"bass_on", {9}, 0, 1, "1_6_0"},
        {"bass", {10, float64}, 20, 12, "1_4_0"},
        {"dialog_on", {18}, 0, 1, "1_150_0"},
        {"dialog", {19, float64}, 50, 33, "1_151_0"},
        {"mix", {27, float64}, 0, -40, "1_2772_1", 100},
    };
    const QVector<place> more = {
        {"widener_on", {0}, 0, 1, "1_13_0"},
        {"", {1}, 0, 0, "3_8_0"},
        {"", {2, int32}, 9, 9, "3_9_0", 9}, // the mode of this number is switched on
        {"", {6}, 0, 0, "3_0_0"},
        {"", {7, int32}, 1, 1, "3_1_0"},
    };
    const QVector<place> keen_ear = {
        {"keen_ear_on", {0}, 0, 1, "3_4_0"},
        {"keen_ear", {1, float64}, 25, 60, "1_2785_0", 100},
        {"", {9, int32}, 5, 5, "3_5_0", 5},
    };
    const QVector<place> microphone = {
        {"sidetone_on", {0}, 1, 0},
        {"sidetone", {1}, 90, 80},
        {"gate_on", {10}, 0, 1, "1_1116_0"},
        {"gate", {11, float64}, -140, -60, "1_1122_0"},
    };
    const QVector<place> dial = {
        {"", {0}, 1},
        {"dial_on", {5}, 1, 0},
        {"dial_target", {6, int32}, 0, 3},
    };
    const QVector<place> modes = {
        {"", {72, int32}, 10},
        {"chat_mode", {188, int32}, 13, 0},
    };
    const QVector<place> wireless = {
        {"popup_on", {0}, 1, 0},
        {"icon_on", {1}, 1, 0},
        {"standby_on", {2}, 1, 0, "00 a1040660 0000"},
        {"", {3}, 8},
        {"", {4}, 7},
    };
    const QVector<place> tones = {
        {"", {0}, 0x21},
        {"tone_volume", {1}, 5, 9, "00 a1070603 09"},
    };
    const QByteArray leds = QByteArray(1, 2) + char(dock_leds), lit = hex("c86432ff");
    const QByteArray headset = hex("d00157ff c50bdcff") + zeros(32),
                     dock = hex("c50bdcff f17fffff d00157ff") + zeros(28);
    return {name,
        {
            {"GameAudioSettings", game, zeros(35)},
            {"AddtionalSettings", more, zeros(11)},
            {"KeenEarSettings", keen_ear, zeros(13)},
            {"MicSettings", microphone, zeros(19)},
            {"WheelSettings", dial, zeros(10)},
            {"AudioSettings",
                modes + bands("game_band_", 76, {0, 2, 1, 0, -1, -1, -1, -1, 0, 1}, "1_%1_1", 47, 10)
                    + bands("chat_band_", 192, {}, "1_%1_2", 47, 10)
                    + bands("mic_band_", 308, {}, "1_%1_0", 1167, 10),
                zeros(348)},
            {"WirelessSetting", wireless, zeros(5)},
            {"ToneSettings", tones, zeros(2)},
            {"LightSettings", {},
                hex("00fe01 000000 0a 06") + leds + '\xFF' + QByteArray(20, 0x15) + zeros(34),
                hex("00fe01 000000 03 06") + leds + QByteArray(21, 90) + zeros(34)},
            {"LedSettings", {}, headset + dock,
                lit.repeated(2) + zeros(32) + (dock_leds ? lit.repeated(3) + zeros(28) : dock)},
        }};
}

// Where each profile has one, that of the first.
QByteArray saved(page_values &headset, const record &one)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("headset.ini");
    headset.state->fields().save(path);
    const QByteArray bytes = settings_file(path).plain_value(one.key).toByteArray();
    const int size = one.factory.size();
    return bytes.size() == 4 + size          ? bytes.mid(4)
        : bytes.size() == 4 + 5 * (4 + size) ? bytes.mid(8, size)
                                             : bytes;
}

bool is_told(const served_product &headset, const QString &target, const place &one)
{
    if (one.told.startsWith("00 "))
        return headset.has_heard(one.told);
    return audio_notes(target).plain_value(one.told, -999).toDouble() == one.other / one.scale;
}
} // namespace

Q_DECLARE_METATYPE(headset_file)

class headset_values_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void each_value_stands_in_its_place_and_is_told_data()
    {
        QTest::addColumn<headset_file>("file");
        QTest::newRow("tobu_orva") << usb_headset();
        QTest::newRow("ixu_air") << radio_headset();
        QTest::newRow("qir_max_air_dock") << qir("QIR MAX AIR", 3);
        QTest::newRow("qir_pro_air_dongle") << qir("QIR PRO AIR", 0);
    }

    void each_value_stands_in_its_place_and_is_told()
    {
        QFETCH(headset_file, file);
        served_product headset(QTest::currentDataTag());
        QVERIFY(headset.is_known());
        const auto compare = [&](QByteArray record::*bytes, double place::*number) {
            for (const record &one : file.records) {
                QByteArray expected = one.*bytes;
                for (const place &place : one.places)
                    place.number.put(expected, place.*number);
                const QByteArray found = saved(headset, one);
                QVERIFY2(found == expected, one.key + '\n' + found.toHex(' ') + '\n' + expected.toHex(' '));
            }
        };
        compare(&record::factory, &place::factory);
        for (const record &one : file.records)
            for (const place &place : one.places)
                if (!place.value.isEmpty())
                    headset.set(place.value, int(place.other));
        headset.light(page_effect::breathing, {200, 100, 50}, 90);
        compare(&record::other, &place::other);

        QVERIFY(headset.apply());
        const QString target =
            file.target.isEmpty() ? QString::number(headset.twin->ids().product) : file.target;
        for (const record &one : file.records)
            for (const place &place : one.places)
                QVERIFY2(
                    place.told.isEmpty() || headset.soon([&] { return is_told(headset, target, place); }),
                    place.told);
    }

    void each_profile_of_a_qir_begins_in_its_colors()
    {
        const page_values qir("qir_max_air_dock");
        const char *colors[] = {"00ff00ff", "0000ffff", "c8ff00ff", "0000ffff"};
        for (int profile = 1; const QByteArray color : colors) {
            const auto parts = qir.state->fields().write_parts(profile++);
            const QByteArray lit = hex(color);
            QCOMPARE(parts["led_colors"].mid(4), lit.repeated(2) + zeros(32) + lit.repeated(3) + zeros(28));
            QCOMPARE(parts["light"].mid(4 + 10, 21), QByteArray(21, '\xFF'));
        }
    }

    void a_foreign_profile_only_lights_a_qir()
    {
        for (const auto &[name, light] : {std::pair{"qir_max_air_dock", "00 fe01 010101 01 01 02 03 01"},
                 {"qir_pro_air_dongle", "00 fe01 010101 01 01 02 00 01"}}) {
            served_product qir(name);
            QVERIFY(qir.is_known());
            qir.state->fields().read_parts(0, {{"light", write_all(QByteArray(65, 1))}});
            QVERIFY(qir.apply());
            QVERIFY2(qir.has_heard(light), name);
        }
    }

    void an_effect_has_its_pace_and_its_colors_data()
    {
        QTest::addColumn<int>("effect");
        QTest::addColumn<QByteArrayList>("reports");
        const auto row = [](const char *name, int effect, const QByteArrayList &reports) {
            QTest::newRow(name) << effect << reports;
        };
        using namespace page_effect;
        row("fully_lit", fully_lit, {"00 ff03 00 0100 0100", "00 ff04 0000 c86432 000000 000000 000000 00"});
        row("blinking", blinking, {"00 ff03 02 0600 8200", "00 ff04 0000 c86432 000000 0000ff ffffff 00"});
        row("heartbeat", heartbeat,
            {"00 ff03 02 7800 4600", "00 ff04 0000 c86432 c36130 be5f2f b95c2e 00",
                "00 ff04 6c00 140a05 0f0703 0a0502 050201 00"});
        row("orva", orva,
            {"00 ff03 02 8000 5f00", "00 ff04 2800 0d00f2 0700f8 0100fe 0005fa 00",
                "00 ff04 5400 00fa19 01ff14 07ff14 0dff14 00",
                "00 ff04 7c00 eaff14 f0ff14 f6ff14 fcff14 00"});
        row("color_cycle", color_cycle,
            {"00 ff03 02 8000 5f00", "00 ff04 0000 00adff 00aaff 00a6ff 00a3ff 00",
                "00 ff04 7c00 00beff 00c1ff 00c4ff 00c7ff 00"});
    }

    void an_effect_has_its_pace_and_its_colors()
    {
        QFETCH(int, effect);
        QFETCH(QByteArrayList, reports);
        served_product ixu("ixu_air");
        QVERIFY(ixu.is_known());
        ixu.light(effect, {200, 100, 50});
        QVERIFY(ixu.apply());
        for (const QByteArray &report : reports)
            QVERIFY2(ixu.soon([&] { return ixu.has_heard(report); }), report);
    }

    void a_preset_has_its_curve()
    {
        page_values headset("tobu_orva");
        QSet<QByteArray> curves;
        const auto curve_of = [&](int preset) {
            headset.set("eq_preset", preset);
            QByteArray curve;
            for (int band = 1; band <= 10; ++band)
                curve += QByteArray::number(headset.get("band_" + QByteArray::number(band))) + ' ';
            curves += curve;
            return curve.trimmed();
        };
        QCOMPARE(curve_of(0), "0 0 0 0 0 0 0 0 0 0");
        QCOMPARE(curve_of(1), "0 0 10 5 0 0 0 0 0 0");
        QCOMPARE(curve_of(10), "0 2 1 0 -1 -1 -1 -1 0 0"); // which it comes with
        for (int preset = 2; preset < 10; ++preset)
            curve_of(preset);
        QCOMPARE(curves.size(), 11); // each sounds different
    }
};

QTEST_MAIN(headset_values_test)
#include "headset_values_test.moc"
