#include "persistence/macro_files.h"
#include "persistence/macro_layouts.h"
#include "persistence/record.h"
#include "persistence/settings.h"

#include <QtTest>

static const QString folder = SUITE_FOLDER "/data/config/";

static int word_at(const QByteArray &record, int at)
{
    return quint8(record[at]) | quint8(record[at + 1]) << 8;
}

class defaults_test : public QObject
{
    Q_OBJECT
private slots:
    void wired_mice_have_first_settings()
    {
        QVector<QByteArray> settings, buttons;
        holtek_macro_info_t macros;
        QVERIFY(read_setting(folder + "zinth/Zinth_default_profile.dat", "m_main_setting", settings));
        QVERIFY(read_setting(folder + "zinth/Zinth_default_profile.dat", "m_btn_setting", buttons));
        QVERIFY(read_setting(folder + "zinth/Zinth_default_profile.dat", "m_macro_info", macros));
        const int sums[] = {0x0B90, 0x0B89, 0x0B53, 0x0BF2, 0x0B2A}; // as the mouse counts them
        for (int profile = 0; profile < 5; ++profile) {
            QCOMPARE(word_at(settings[profile], 61), sums[profile]);
            QCOMPARE(word_at(buttons[profile], 67), 0x007A);
            QCOMPARE(int(macros[profile][15].button), 16);
        }

        QVERIFY(read_setting(folder + "ostra/OSTRA", "main_setting", settings));
        QVERIFY(read_setting(folder + "ostra/OSTRA", "btn_setting", buttons));
        QCOMPARE(settings.size(), 5);
        QCOMPARE(settings[0].toHex(),
            QByteArray("0623000106061f03070b0f1f03070b0f1f0103000003010302010064fa010064fa2900"));
        QCOMPARE(settings[3].toHex(),
            QByteArray("0623000106061f03070b0f1f03070b0f1f01030000030001020a0064fa0a0064fa0000"));
        QCOMPARE(buttons[4].size(), 99);
        QCOMPARE(buttons[4].mid(78, 9).toHex(), QByteArray("210000220000000000"));
    }

    void kaldor_keyboards_have_first_settings()
    {
        const QString path = folder + "kaldor/KALDOR_TKL";
        const struct {
            const char *key;
            int size;
        } reports[] = {{"key_mapping_data", 133}, {"cap_lock_fn_key_data", 8}, {"fn_key_data", 143},
            {"custom_key_data", 43}, {"backlight_setting", 443}};
        QVector<QByteArray> records;
        for (const auto &[key, size] : reports) {
            QVERIFY2(read_setting(path, key, records), key);
            QCOMPARE(records.size(), 5);
            for (const QByteArray &report : records) {
                QCOMPARE(report.size(), size);
                QByteArray summed = report;
                store_block_sum(summed.data(), size - 2);
                QCOMPARE(report, summed);
            }
        }
        QCOMPARE(records[0].left(9).toHex(' '), QByteArray("0d 01 bb 00 09 06 05 45 00"));

        // A place for each wire, and ten keys that have none.
        QVERIFY(read_setting(path, "key_mapping_data", records));
        const QByteArray typed = records[4].mid(3, 128);
        QCOMPARE(typed.size() - typed.count('\0'), 123 - 10);
        QCOMPARE(QSet<char>(typed.begin(), typed.end()).size(), 123 - 10 + 1);
    }

    void everybody_finds_macros()
    {
        QVector<macro_group_t> groups;
        QVERIFY(load_macro_dat(folder + "macro_list.dat", groups));
        const macro_record_t copy = groups[0].macros[3];
        QCOMPARE(copy.name(), QString("Copy"));
        QCOMPARE(copy.keys,
            (QVector<macro_key_info_t>{{224, 1, 0, 35}, {6, 1, 0, 35}, {6, 2, 0, 0}, {224, 2, 0, 50}}));
        for (const macro_group_t &group : groups)
            for (const macro_record_t &macro : group.macros)
                QVERIFY(!macro.name().isEmpty() && !macro.keys.isEmpty() && macro.keys.size() <= 34);
    }
};

QTEST_GUILESS_MAIN(defaults_test)
#include "defaults_test.moc"
