#include "persistence/fields.h"

#include <QTemporaryDir>
#include <QtTest>

struct mouse_state {
    mouse_state()
    {
        fields.add(buttons);
        fields.add(macros, {.key = "m_key_macro_data"});
        fields.add(colors, {.key = "CustomColors"});
        fields.add(scroll, {.key = "custom_scroll_enable", .sent = false});
        fields.add(favorites, {.key = "Favorite", .any_length = true});
        fields.add(profile, {.key = "profile_setting"}, [](qint32 &read) { return read < 5; });
    }

    QVector<QByteArray> buttons = QVector<QByteArray>(5, "\x07\x03\x01");
    QVector<QVector<qint16>> macros = QVector<QVector<qint16>>(5, QVector<qint16>(2));
    std::array<uint8_t, 4> colors{};
    qint8 scroll = 0;
    QVector<int> favorites;
    qint32 profile = 0;
    field_list fields;
};

static QByteArray sent(const mouse_state &mouse)
{
    return mouse.fields.write();
}

class fields_test : public QObject
{
    Q_OBJECT
private slots:
    void state_travels_whole()
    {
        mouse_state sender, receiver;
        sender.buttons[4] = "abc";
        sender.macros[1] = {5, 6};
        sender.colors[3] = 9;
        sender.scroll = 1;
        sender.favorites = {1, 2, 3};
        sender.profile = 4;
        record_reader in(sent(sender));
        QVERIFY(receiver.fields.read(in));
        QCOMPARE(sent(receiver), sent(sender));
        QCOMPARE(receiver.scroll, qint8(0));

        QTemporaryDir folder;
        mouse_state stored;
        sender.fields.save(folder.filePath("MOUSE"));
        stored.fields.load(folder.filePath("MOUSE"));
        QCOMPARE(stored.macros, sender.macros);
        QCOMPARE(stored.favorites, sender.favorites);
        QCOMPARE(stored.scroll, qint8(1));
        QCOMPARE(stored.buttons, mouse_state().buttons);
    }

    void the_other_end_is_told_more_than_it_answers()
    {
        struct keyboard_state {
            keyboard_state()
            {
                fields.add(layout, {.comes_back = false});
                fields.add(volume);
            }
            qint8 layout = 1;
            qint8 volume = 2;
            field_list fields;
        } keyboard, copy;
        keyboard.layout = 5;
        record_reader news(keyboard.fields.write());
        QVERIFY(copy.fields.read_news(news));
        QCOMPARE(copy.layout, qint8(5));
        QCOMPARE(copy.fields.write(), keyboard.fields.write());

        copy.layout = 6;
        copy.volume = 7;
        record_reader answer(copy.fields.write_answer());
        QVERIFY(keyboard.fields.read(answer));
        QVERIFY(answer.atEnd());
        QCOMPARE(keyboard.volume, qint8(7));
        QCOMPARE(keyboard.layout, qint8(5));
    }

    void lists_keep_their_size()
    {
        const QVector<QByteArray> buttons{"abcdef", "x"};
        const QVector<QVector<qint16>> macros(9, QVector<qint16>{7, 8, 9});
        const QByteArray bytes = write_all(buttons, macros, std::array<uint8_t, 4>{}, QVector<int>{}, 0);

        mouse_state mouse;
        record_reader in(bytes);
        QVERIFY(mouse.fields.read(in));
        QCOMPARE(mouse.buttons,
            (QVector<QByteArray>{"abc", "x\x03\x01", "\x07\x03\x01", "\x07\x03\x01", "\x07\x03\x01"}));
        QCOMPARE(mouse.macros, QVector<QVector<qint16>>(5, {7, 8}));
    }

    void a_bad_stream_changes_nothing()
    {
        mouse_state sender;
        sender.colors[0] = 1;
        const QByteArray cut = sent(sender).chopped(1);
        sender.profile = 5;
        for (const QByteArray &bad : {cut, sent(sender), QByteArray()}) {
            mouse_state mouse;
            record_reader in(bad);
            QVERIFY(!mouse.fields.read(in));
            QCOMPARE(sent(mouse), sent(mouse_state()));
        }
    }

    void bad_settings_leave_the_defaults()
    {
        QTemporaryDir folder;
        const QString path = folder.filePath("MOUSE");
        write_setting(path, "profile_setting", 7);
        write_setting(path, "m_key_macro_data", 3);
        write_setting(path, "custom_scroll_enable", qint8(1));
        mouse_state mouse;
        mouse.fields.load(path);
        QCOMPARE(sent(mouse), sent(mouse_state()));
        QCOMPARE(mouse.scroll, qint8(1));
    }
};

QTEST_MAIN(fields_test)
#include "fields_test.moc"
