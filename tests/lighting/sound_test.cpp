#include "dormant/lighting/sound_colors.h"
#include "lighting/key_effects/equalizer.h"
#include "lighting/key_effects/key_lights.h"
#include "lighting/sound/color_ranges.h"
#include "lighting/sound/spectrum.h"
#include "persistence/settings.h"
#include "platform/processes.h"

#include <QtTest>

namespace
{
constexpr int spectrum_bins = 1024;

QVector<sound_tap::sample> tone(double bin, double strength, int length = 2 * spectrum_bins)
{
    QVector<sound_tap::sample> samples;
    for (int i = 0; i < length; ++i) {
        const auto value = qint16(32767 * strength * std::sin(M_PI * bin * i / spectrum_bins));
        samples.append({value, value});
    }
    return samples;
}

QVector<int> lit_keys(const key_field &field)
{
    QVector<int> lit;
    for (int key = 0; key < int(field.keys.size()); ++key)
        if (field.keys[key].is_lit)
            lit.append(key);
    return lit;
}

// Bin 3 is band 2, which with its neighbours lies under the macro keys.
constexpr int low_bin = 3;
const QVector<int> macro_keys = {0, 24, 48, 72, 96};
} // namespace

class sound_test : public QObject
{
    Q_OBJECT

private slots:
    void a_tone_stands_in_its_band()
    {
        for (const auto &[bin, band] : {std::pair(1, 0), {71, 70}, {73, 71}, {1000, 114}})
            QCOMPARE(bands_of(tone(bin, 0.04), 115)[band], 49);
        const QVector<int> loud = bands_of(tone(30, 1), 115);
        QCOMPARE(loud.mid(27, 5), QVector<int>({0, 90, 90, 90, 0}));
    }

    void keys_light_when_their_cells_are_filled()
    {
        QVERIFY(keys_under(QVector<int>(115, 0)).none());
        QVERIFY(keys_under(QVector<int>(115, 30)).all());
        const QVector<int> low(115, 1); // two lines: 8 or 10 cells of a small key
        QVERIFY(keys_under(low, -1)[98] && !keys_under(low, 0)[98] && keys_under(low, 0)[96]
            && !keys_under(low)[100]);
    }

    void colors_come_from_the_range()
    {
        QVector<QRgb> range(2048, qRgb(1, 2, 3));
        range[0] = qRgb(10, 20, 30);
        range[34] = range[2047] = qRgb(7, 8, 9);
        QCOMPARE(color_for_level(range, 0), qRgb(10, 30, 20));
        QCOMPARE(color_for_level(range, 30000), qRgb(7, 9, 8));
        QCOMPARE(color_for_loudest_band(range, {1, 2, 5, 5}), qRgb(7, 9, 8));
        QCOMPARE(color_for_time(range, 12001), qRgb(10, 20, 30));
        QVERIFY(!color_for_time(range, 100) && !color_for_level({}, 5));
        QCOMPARE(pure_color(qRgb(100, 100, 100)), qRgb(255, 0, 0));
        QCOMPARE(pure_color(qRgb(0, 64, 128)), qRgb(0, 127, 255));
        QCOMPARE(pure_color(qRgb(255, 0, 0), 0.5f), qRgb(127, 0, 0));
    }

    void the_default_range_is_created_and_stands_in_for_a_damaged_one()
    {
        const color_ranges ranges;
        const QString path = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation)
            + "/Vexlor/Plexa/config/default.crf";
        QByteArray text;
        QVERIFY(load_file(path, text));
        const QList<QByteArray> lines = text.split('\n');
        QCOMPARE(lines.size(), 2048);
        QCOMPARE(lines[3] + lines[511] + lines[1022] + lines[1025] + lines[1535] + lines[2047],
            "254|1|0|\r128|127|0|\r0|255|0|\r0|255|0|\r0|128|127|\r0|0|255|");
        QCOMPARE(color_ranges().names(), QStringList{"default.crf"});

        const QVector<QRgb> delivered = ranges.read("default.crf");
        save_file(path, "1|2|259|rest\n 4|5|6|");
        QCOMPARE(color_ranges().read("default.crf"), QVector<QRgb>({qRgb(1, 2, 3), qRgb(4, 5, 6)}));
        save_file(path, "1|2|3|\n4|5");
        QCOMPARE(ranges.read("default.crf"), delivered);
    }

    void bands_sink_when_it_is_quiet_and_silence_shows_patterns()
    {
        key_field field(key_style::colored_keys, 120);
        equalizer effect(
            field, {.plays_by_itself = true, .sound_colors = key_effect_settings::by_loudest_band});
        effect.show(tone(low_bin, 1));
        QCOMPARE(lit_keys(field), macro_keys);
        QCOMPARE(field.keys[0].display_color(), QColor(255, 0, 4, 150));
        effect.show(tone(low_bin, 0.01));
        QCOMPARE(lit_keys(field), QVector<int>({72, 96}));
        effect.show({});
        QCOMPARE(lit_keys(field), QVector<int>({74, 85, 92, 98, 103, 104, 109, 112, 115}));
        effect.show({});
        QCOMPARE(lit_keys(field).size(), 18);
    }

    void moments_are_gathered_and_the_picture_can_be_inverted()
    {
        band_smoother smoother(2);
        for (int round = 0; round < 2; ++round) {
            QVector<int> bands = {30, 60};
            QVERIFY(!smoother.take(bands) && !smoother.take(bands) && smoother.take(bands));
            QCOMPARE(bands, QVector<int>({20, 40}));
        }
        key_field field(key_style::colored_keys, 120);
        equalizer effect(field,
            {.sound_colors = key_effect_settings::by_loudest_band,
                .sound = {.brightness = 0.5f, .is_inverted = true}});
        effect.show(tone(low_bin, 1));
        QVERIFY(!field.keys[24].is_lit && field.keys[37].is_lit);
        QCOMPARE(field.keys[37].display_color().red(), 127);
        QVERIFY(is_spectrum_size(128) && !is_spectrum_size(1000) && !is_spectrum_size(16384));
        const hsl_color blue = rgb_to_hsl(qRgb(0, 0, 255));
        QCOMPARE(QVector<int>({qRound(blue.hue), qRound(blue.saturation), int(blue.lightness)}),
            QVector<int>({43690, 255, 127}));
    }

    void a_tone_on_the_chosen_speaker_lights_its_keys()
    {
        QTemporaryDir folder;
        const auto samples = tone(low_bin, 0.9, 60 * sound_tap::rate);
        save_file(folder.filePath("tone"),
            QByteArray(reinterpret_cast<const char *>(samples.data()), samples.size() * 4));
        key_lights lights(key_style::colored_keys, 120, [] {});
        lights.start({.effect = key_effect_id::equalizer, .speed = 3});
        QVERIFY(lit_keys(lights.field).isEmpty());

        QProcess player;
        player.start("pacat",
            {"--device=speakers", "--rate=44100", "--channels=2", "--format=s16le", "--latency-msec=200",
                folder.filePath("tone")});
        QTRY_COMPARE_WITH_TIMEOUT(lit_keys(lights.field), macro_keys, 30000);
        QCOMPARE(lights.field.keys[0].display_color(), QColor(0, 161, 255));

        const QString headset =
            run_program("pactl", {"load-module", "module-null-sink", "sink_name=headset"}, 20000).output;
        run_program("pactl", {"set-default-sink", "headset"}, 20000);
        QTRY_VERIFY_WITH_TIMEOUT(lit_keys(lights.field).isEmpty(), 30000);
        run_program("pactl", {"unload-module", headset.trimmed()}, 20000);
        QTRY_COMPARE_WITH_TIMEOUT(lit_keys(lights.field), macro_keys, 30000);
        player.kill();
        player.waitForFinished();
        QTRY_VERIFY_WITH_TIMEOUT(lit_keys(lights.field).isEmpty(), 30000);

        run_program("pactl", {"load-module", "module-null-source"}, 20000); // the first microphone
        player.start();
        QTRY_COMPARE_WITH_TIMEOUT(lit_keys(lights.field), macro_keys, 30000);
        player.kill();
        player.waitForFinished();
    }
};

QTEST_GUILESS_MAIN(sound_test)
#include "sound_test.moc"
