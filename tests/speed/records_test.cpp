#include "ratio.h"

#include "persistence/fields.h"
#include "persistence/macro_files.h"
#include "persistence/macro_layouts.h"

#include <QTemporaryDir>

class records_test : public QObject
{
    Q_OBJECT
    QTemporaryDir folder;

private slots:
    void loading_the_macro_list()
    {
        macro_record_t macro;
        macro.set_name("Jump");
        macro.keys.fill({44, macro_key_info_t::press, 0, 50}, 34);
        const QString path = folder.filePath("macro_list.dat");
        save_macro_dat(path, QVector<macro_group_t>(41, {"Games", QVector<macro_record_t>(18, macro)}));

        const double reading = fastest(20, [&] {
            QFile file(path);
            file.open(QIODevice::ReadOnly);
            file.readAll();
        });
        const double loading = fastest(20, [&] {
            QVector<macro_group_t> groups;
            load_macro_dat(path, groups);
        });
        compare_with_limit("loading 12 MB of macros", loading, reading, 2);
    }

    void loading_a_keyboard()
    {
        QVector<QVector<macro_data_t>> macros(5, QVector<macro_data_t>(123));
        QVector<QMap<int, QVector<std::array<quint8, 15>>>> lights(5);
        for (auto &groups : lights)
            for (int group : {1, 2, 3, 4, 5})
                groups[group].fill({1, 2, 3, 255, 255, 0, 128}, 123);
        QVector<QMap<int, std::array<quint8, 2424>>> gradients(5, {{0, {}}, {1, {}}});
        field_list fields;
        fields.add(macros, {.key = "m_macro_info"});
        fields.add(lights, {.key = "LedSettings"});
        fields.add(gradients, {.key = "KeyGradients"});
        const QString path = folder.filePath("KEYBOARD");
        fields.save(path);

        // QSettings keeps what it has read until the file changes.
        QDateTime time = QDateTime::currentDateTime();
        const auto touch = [&] {
            QFile file(path);
            file.open(QIODevice::ReadWrite);
            file.setFileTime(time = time.addSecs(1), QFile::FileModificationTime);
        };
        fields.load(path); // the file is complete now
        const double parsing = fastest(10, [&] {
            touch();
            QSettings(path, QSettings::IniFormat).value("LedSettings");
        });
        const double loading = fastest(10, [&] {
            touch();
            fields.load(path);
        });
        compare_with_limit("loading a keyboard's settings", loading, parsing, 1.2);

        constexpr double longest_pause = 10; // of a program's main thread
        compare_with_limit(
            "leaving them to be saved", fastest(3, [&] { fields.save(path); }), longest_pause, 0.1);
        fields.load(path);
    }
};

QTEST_GUILESS_MAIN(records_test)
#include "records_test.moc"
