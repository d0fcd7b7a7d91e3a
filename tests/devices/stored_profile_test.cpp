#include "devices/base/stored_profile_list.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"

#include <QtTest>

using namespace product;

namespace
{
using profile_ptr = component_ptr<profile_i>;

QByteArray exported(const profile_ptr &profile)
{
    QBuffer stream;
    stream.open(QIODevice::WriteOnly);
    profile->export_profile_file(stream);
    return stream.data();
}

bool import(const profile_ptr &profile, QByteArray bytes)
{
    QBuffer stream(&bytes);
    stream.open(QIODevice::ReadOnly);
    return profile->import_profile_file(stream);
}
} // namespace

class stored_profile_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { global_func_c::init(); }

    void every_model_has_its_stream_data()
    {
        QTest::addColumn<int>("model");
        QTest::addColumn<int>("size");
        QTest::addColumn<QByteArray>("end"); // in hexadecimal

        const QByteArray no_list = "00000000";
        const struct {
            const char *name;
            int model;
            int size;
            QByteArray end;
        } rows[] = {
            {"brel", brel_black, 2976, no_list},
            {"halm", halm_black, 2889, no_list},
            {"emp", vask_emp, 2908, "000000060f0600000000"},
            {"ostra", ostra, 2920, no_list},
            {"vizor", vask_nuvo_vizor, 2890, "000000060f0600000000"},
            {"vask orva", vask_orva, 2931, "000000060f0600000000000000000000000100"},
            {"halm orva", halm_orva_black, 2885, no_list},
            {"melo", melo_100, 2905, no_list},
            {"rt", rt100, 2905, no_list},
            {"nuvo ultra", vask_nuvo_ultra, 2913, no_list},
            {"vask xp", vask_xp, 3072, no_list},
            {"vask pro", vask_pro, 2911, no_list},
            {"vask air", vask_air, 2833, no_list},
            {"vask pro air", vask_pro_air, 2880, no_list},
            {"melo 200", melo_200, 2867, no_list},
            {"nuvo sel", nuvo_sel, 2965, ""},
            {"nuvo air", nuvo_air, 2865, no_list},
            {"zinth", zinth_pro_air, 2905, no_list},
            {"vask xp air", vask_xp_air, 2986, "0000000000000003000000"},
            {"dock", vask_xp_air_dock, 2796, ""},
            {"fenk", fenk_mk_fx, 4132, ""},
            {"marqen", marqen, 3423, "000000051400000002"},
            {"lidu membrane", lidu_membrane, 3476, "0000000414000000"},
            {"lidu mechanical", lidu_mechanical, 3489, "000000081400000003000000000000000000000100"},
            {"pelto", pelto, 3200, ""},
            {"pelto fx", pelto_fx, 5714, "00000000000000000000000000000000"},
            {"tavo plus", tavo_plus, 3392, "000000120d1200000000000000000000000000000000"},
            {"tavo plus force", tavo_plus_force, 3547, no_list},
            {"vambo", vambo, 3489, ""},
            {"vambo orva", vambo_orva, 3493, ""},
            {"kaldor", kaldor, 3532, ""},
            {"kaldor orva", kaldor_100_orva, 3827, "0000000000000000"},
            {"kaldor pro", kaldor_pro, 3526, ""},
            {"kaldor tkl pro", kaldor_tkl_pro, 3469, ""},
            {"solen", solen, 3172, ""},
            {"teskor", teskor, 3499, ""},
            {"kaldor2 max", kaldor2_max, 4203, "000000020000"},
            {"kaldor2 mini", kaldor2_mini, 4257, "000000020000"},
            {"kaldor2 mk", kaldor2_mk, 3614, "000000020000"},
            {"kaldor2 mini air", kaldor2_mini_air, 4258, "000000020000"},
            {"solen mini", solen_mini, 3289, no_list},
            {"headset", tobu_orva, 2877, no_list},
            {"qir receiver", qir_max_air_dock, 3305, ""},
            {"microphone", wicka_microphone, 2753, ""},
            {"mouse pad", orva_pad, 2754, no_list},
        };
        for (const auto &[name, model, size, end] : rows)
            QTest::newRow(name) << model << size << end;
    }

    void every_model_has_its_stream()
    {
        QFETCH(int, model);
        QFETCH(QByteArray, end);
        const profile_ptr profile(create_profile(model));
        const QByteArray stream = exported(profile);
        QTEST(stream.size(), "size");
        QCOMPARE(
            stream.left(8).toHex(), QByteArray("00000004") + QByteArray(1, char(model)).toHex() + "000000");
        QVERIFY2(stream.toHex().endsWith(end), stream.right(40).toHex());

        profile->set_profile_name("Racing");
        profile->set_program_path(4, "/usr/games/race");
        profile->set_auto_switch(1);
        const profile_ptr copy(create_profile(model));
        QVERIFY(import(copy, exported(profile)));
        QCOMPARE(copy->get_profile_name(), QString("Racing"));
        QCOMPARE(copy->get_program_path(4), QString("/usr/games/race"));
        QCOMPARE(exported(copy), exported(profile));
        QCOMPARE(exported(profile_ptr(copy->clone_profile())), exported(profile));

        profile->set_profile_index(3);
        QCOMPARE(profile_ptr(profile->clone_profile())->get_profile_index(), 3);
        QVERIFY(import(copy, exported(profile)));
        QCOMPARE(copy->get_profile_index(), 0);
    }

    void lists_maps_and_pictures_travel()
    {
        // What stands between the fixed head and the reports of a mouse.
        const QByteArray head = exported(profile_ptr(create_profile(melo_100))).left(8 + 116 + 2564 + 6);
        const QByteArray timers = QByteArray::fromHex("00000002"
                                                      "00000003"
                                                      "0000000b"
                                                      "0102030405060708090a0b"
                                                      "00000001"
                                                      "0000000b"
                                                      "0b0a090807060504030201");
        const QByteArray favorites = QByteArray::fromHex("00000001"
                                                         "00000004"
                                                         "01020304");
        const QByteArray rest = exported(profile_ptr(create_profile(melo_100))).mid(head.size() + 8);
        const profile_ptr profile(create_profile(melo_100));
        QVERIFY(import(profile, head + timers + favorites + rest));
        QCOMPARE(exported(profile), head + timers + favorites + rest);
        QCOMPARE(exported(profile_ptr(profile->clone_profile())), head + timers + favorites + rest);

        QPixmap picture(3, 2);
        picture.fill(Qt::red);
        profile->set_image(picture);
        const profile_ptr copy(create_profile(melo_100));
        QVERIFY(import(copy, exported(profile)));
        QCOMPARE(copy->get_image().toImage(), picture.toImage());
        QVERIFY(copy->has_custom_image());
        copy->reset_image();
        QVERIFY(!copy->has_custom_image());
        QCOMPARE(copy->get_image().size(), picture.size());
    }

    void related_models_read_each_other_and_strangers_change_nothing()
    {
        const profile_ptr mouse(create_profile(vask_orva_16k));
        mouse->set_model_id(vask_orva_16k);
        const profile_ptr other(create_profile(vask_orva));
        QVERIFY(import(other, exported(mouse)));
        QCOMPARE(other->get_model_id(), int(vask_orva_16k));
        QCOMPARE(exported(other).size(), 2952);

        const QByteArray before = exported(other);
        QVERIFY(!import(other, exported(profile_ptr(create_profile(vask_pro)))));
        QCOMPARE(exported(other), before);
        QVERIFY(!create_stored_profile(pesk) && !create_stored_profile(lidu_membrane));
        QCOMPARE(profile_ptr(create_stored_profile(ixu_air_headset))->get_model_id(), int(ixu_air_dongle));
    }

    void damaged_streams_do_no_harm()
    {
        for (const int model : {int(melo_100), int(pelto_fx), int(kaldor_pro), int(kaldor2_mini_air)}) {
            const QByteArray whole = exported(profile_ptr(create_profile(model)));
            for (int size = 0; size < whole.size(); size += 7)
                QVERIFY(!import(profile_ptr(create_profile(model)), whole.left(size)));
            for (int at = 8; at + 4 < whole.size(); at += 4) { // counts and lengths without sense
                QByteArray damaged = whole;
                damaged.replace(at, 4, QByteArray(4, '\xFF'));
                const profile_ptr profile(create_profile(model));
                import(profile, damaged);
                QVERIFY(exported(profile).size() < 4 * whole.size());
            }
        }
    }

    void an_unreadable_profile_of_a_list_neither_blocks_the_others_nor_is_lost_data()
    {
        QTest::addColumn<QByteArray>("second");
        profile_ptr profile(create_profile(melo_100));
        profile->set_profile_name("Second");
        const QByteArray whole = exported(profile);
        constexpr int programs_at = 8 + 116;
        QTest::newRow("of another product") << exported(profile_ptr(create_profile(vask_pro)));
        QTest::newRow("cut short") << whole.left(1000);
        QTest::newRow("a length without sense") << QByteArray(whole).replace(programs_at, 2, "\x7F\x7F");
        QTest::newRow("zeros") << QByteArray(whole.size(), '\0');
    }

    void an_unreadable_profile_of_a_list_neither_blocks_the_others_nor_is_lost()
    {
        QFETCH(QByteArray, second);
        QTemporaryDir folder;
        const QString path = folder.filePath("MELO");
        const auto named = [](const char *name) {
            const profile_ptr profile(create_profile(melo_100));
            profile->set_profile_name(name);
            return exported(profile);
        };
        const QByteArray first = named("First"), last = named("Last"),
                         stored = write_all(qint32(3)) + first + second + last;
        write_setting(path, "StoredProfiles", stored);

        for (int start = 0; start < 2; ++start) { // of the monitor
            stored_profile_list(melo_100).load(settings_file(path));
            write_setting(path, "StandbyTime", start);
        }
        stored_profile_list profiles(melo_100);
        profiles.load(settings_file(path));
        QCOMPARE(profiles.write(), write_all(qint32(2)) + first + last);
        settings_file file(path);
        profiles.save(file);
        file.save();

        const QStringList kept = QDir(folder.path()).entryList({"MELO.damaged_*"});
        QCOMPARE(kept.size(), 1);
        QByteArray kept_value;
        QVERIFY(read_setting(folder.filePath(kept.first()), "StoredProfiles", kept_value));
        QCOMPARE(kept_value, stored);
    }

    void texts_stay_within_their_fields()
    {
        const profile_ptr profile(create_profile(rt100));
        profile->set_profile_name(QString(60, 'n'));
        QCOMPARE(profile->get_profile_name(), QString(49, 'n'));
        profile->set_profile_name("n");
        QCOMPARE(profile->get_profile_name(), QString("n"));
        profile->set_program_path(0, QString(255, 'p'));
        profile->set_program_path(0, QString(256, 'q')); // cut, it would name another program
        profile->set_program_path(5, "p");
        QCOMPARE(profile->get_program_path(0), QString(255, 'p'));
        QVERIFY(profile->get_program_path(5).isEmpty());
    }
};

QTEST_MAIN(stored_profile_test)
#include "stored_profile_test.moc"
