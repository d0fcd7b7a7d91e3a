#include "foundation/product_registry.h"
#include "persistence/macro_files.h"
#include "persistence/macro_sync.h"
#include "persistence/settings.h"
#include "persistence/shared_macros.h"

#include <QDir>
#include <QRandomGenerator>
#include <QTemporaryDir>
#include <QtTest>

#include <csignal>
#include <sys/resource.h>
#include <unistd.h>

static const macro_key_info_t press_a{4, macro_key_info_t::press, 0, 50};
static const macro_key_info_t release_a{4, macro_key_info_t::release, 0, 0};

static macro_record_t macro(const QString &name, const QVector<macro_key_info_t> &keys = {press_a, release_a})
{
    macro_record_t macro;
    macro.set_name(name);
    macro.keys = keys;
    return macro;
}

static QStringList names(const QVector<macro_record_t> &macros)
{
    QStringList names;
    for (const macro_record_t &macro : macros)
        names.append(macro.name());
    return names;
}

static QByteArray content(const QString &path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

static void write(const QString &path, const QByteArray &bytes)
{
    QFile file(path);
    QVERIFY(file.open(QIODevice::WriteOnly));
    file.write(bytes);
}

// A program that has the user's list open.
struct list_program {
    QVector<macro_group_t> own = read_user_macros({});
    int savings = 0;
    shared_macros macros{own, [this](const QVector<macro_group_t> &file) {
                             macros.take_over(file);
                             ++savings;
                         }};

    list_program() { macros.known = own; }
    void add(const QString &name, quint8 key)
    {
        own[0].macros.append(macro(name, {{key, macro_key_info_t::press, 0, 0}}));
        macros.save();
    }
};

class macros_test : public QObject
{
    Q_OBJECT

    QTemporaryDir folder{"/tmp/macros"}; // where another user gets to
    const QString path = folder.filePath("macro_list.dat");
    const QVector<macro_group_t> list{
        {"Jump", {macro("One"), macro("Two")}}, {"Empty", {}}, {"Run", {macro("Three")}}};

    QStringList kept_files() const { return QDir(folder.path()).entryList({"macro_list.dat.damaged_*"}); }

private slots:
    void init()
    {
        for (const QString &file : QDir(folder.path()).entryList(QDir::Files))
            QFile::remove(folder.filePath(file));
    }

    void a_macro_has_its_exact_bytes()
    {
        macro_record_t jump = macro("Jump", {{44, macro_key_info_t::release, 0, 0x12345}});
        jump.type = MT_EXECUTE_INFINITE;
        jump.loop_count = 3;
        const QByteArray bytes = write_all(jump);
        QCOMPARE(bytes.size(), 4 + 16471);
        QCOMPARE(bytes.left(16), QByteArray::fromHex("00004057 01 0200 0300 4a756d7000 0000"));
        QCOMPARE(bytes.mid(4 + 85, 12), QByteArray::fromHex("0100 2c 02 0000 45230100 0000"));
        QCOMPARE(write_all(QVector<macro_group_t>{{"A", {}}}),
            QByteArray::fromHex("00000001 00000002 0041 00000000"));

        QByteArray with_rest = bytes;
        with_rest[20] = 'x'; // behind the end of the name
        macro_record_t read;
        QVERIFY(read_all(with_rest, read));
        QCOMPARE(read.name(), QString("Jump"));
        QVERIFY(read.plays_like(jump));
        QCOMPARE(write_all(read), with_rest);

        QByteArray hostile = bytes;
        hostile.replace(4 + 85, 2, "\xFF\xFF");
        QVERIFY(read_all(hostile, read));
        QCOMPARE(read.keys.size(), 2048);
    }

    void lists_are_saved_and_loaded()
    {
        QVector<macro_group_t> read;
        QVERIFY(save_macro_dat(path, list));
        QVERIFY(load_macro_dat(path, read));
        QCOMPARE(read, list);

        write(path, "VEXLOR01");
        QVERIFY(open_macro_list(path, read));
        QVERIFY(read.isEmpty());
        QVERIFY(kept_files().isEmpty());

        QVERIFY(!load_macro_dat(folder.filePath("missing"), read));
        write(path, write_all(list).chopped(100).prepend("VEXLOR01"));
        QVERIFY(!load_macro_dat(path, read)); // as an import, half a list is refused
    }

    void the_other_lighting_application_gets_a_copy()
    {
        const QString copy = global_func_c::get_macro_path() + "macro_json.json";
        QVERIFY(save_user_macros({}, list));
        QVERIFY(!QFile::exists(copy));
        const QString menu = QStandardPaths::writableLocation(QStandardPaths::ApplicationsLocation);
        QDir().mkpath(menu);
        write(menu + "/zirco.desktop", "[Desktop Entry]\nName=Vexlor Zirco\nExec=zirco\n");

        macro_record_t shot = macro("Shot", {{0xF0, macro_key_info_t::press, 0, 4000000000}, release_a});
        shot.type = MT_EXECUTE_WHILE_PRESSING;
        shot.loop_count = 3;
        QVERIFY(save_user_macros(list, {{"Games", {shot, macro("None", {})}}, {"Empty", {}}}));
        QCOMPARE(content(copy),
            QByteArray(
                R"({"ActivationType":1,"EndActions":null,"FunctionName":"Shot","GroupName":"Games",)"
                R"("IconCode":59666,"IsFirmwareExecutable":true,"Label":"Games/Shot","LoopActions":[)"
                R"({"ActionType":1,"Delay":"4000000000","Key":{"Code":240,"Names":["MouseLeft",null]}},)"
                R"({"ActionType":2,"Delay":"0","Key":{"Code":4,"Names":["A",null]}}],"LoopCount":3,)"
                R"("LoopType":0,"StartActions":null,"SupportedDevices":0,"Type":5})"
                "\n"
                R"({"ActivationType":0,"EndActions":null,"FunctionName":"None","GroupName":"Games",)"
                R"("IconCode":59666,"IsFirmwareExecutable":true,"Label":"Games/None","LoopActions":[],)"
                R"("LoopCount":1,"LoopType":0,"StartActions":null,"SupportedDevices":0,"Type":5})"
                "\n"));
        QVector<macro_group_t> read;
        QVERIFY(load_macro_dat(global_func_c::get_macro_path() + "macro_list.dat", read));
        QCOMPARE(read.size(), 2);
    }

    void who_saves_the_users_list_leaves_what_others_have_saved()
    {
        const QString shared = user_macro_path();
        const macro_group_t recorded = {"Recorded", {macro("New")}}, made = {"Made", {}};
        QVERIFY(save_macro_dat(shared, list + QVector{recorded}));
        QVERIFY(save_user_macros(list, list + QVector{made}));
        QCOMPARE(read_user_macros({}), (list + QVector{recorded, made}));
        QVERIFY(save_user_macros({}, {made})); // by a program that has not heard of the others
        QCOMPARE(read_user_macros({}), (list + QVector{recorded, made}));

        write(shared, content(shared).chopped(100));
        QVERIFY(save_user_macros(list, list + QVector{made}));
        QCOMPARE(read_user_macros({}), list + QVector{made});
    }

    void a_macro_that_finds_no_room_is_saved_as_soon_as_there_is_some_data()
    {
        QTest::addColumn<bool>("ends");
        QTest::newRow("with the next one") << false;
        QTest::newRow("at the program's end") << true;
    }

    void a_macro_that_finds_no_room_is_saved_as_soon_as_there_is_some()
    {
        QFETCH(bool, ends);
        QVERIFY(save_macro_dat(user_macro_path(), list));
        std::optional<list_program> program(std::in_place);
        rlimit usual;
        getrlimit(RLIMIT_FSIZE, &usual);
        const rlimit full = {1000, usual.rlim_max};
        signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &full);
        program->add("New", 5);
        wait_for_savings();
        setrlimit(RLIMIT_FSIZE, &usual);
        QCoreApplication::processEvents();
        QCOMPARE(program->savings, 0);
        QCOMPARE(read_user_macros({}), list);

        QStringList wanted = {"One", "Two", "New"};
        if (ends) {
            program.reset();
        } else {
            program->add("Next", 6);
            wanted += "Next";
            QTRY_COMPARE(program->savings, 1);
            QCOMPARE(names(program->own[0].macros), wanted);
        }
        QCOMPARE(names(read_user_macros({})[0].macros), wanted);
    }

    // One of them often gives a name that the other has just given, too.
    void programs_that_save_at_the_same_moment_lose_and_double_nothing()
    {
        QVERIFY(save_macro_dat(user_macro_path(), {{"Shared", {}}}));
        list_program monitor, window;
        QRandomGenerator random(7);
        QVector<int> added, found;
        for (int key = 4; key < 104; ++key) {
            (random.bounded(2) ? monitor : window).add(QString("Macro %1").arg(key / 3), quint8(key));
            added += key;
            if (random.bounded(3) == 0)
                QTest::qWait(int(random.bounded(4)));
        }
        for (list_program *program : {&monitor, &window, &monitor}) {
            QTRY_VERIFY(program->own == program->macros.known);
            const int before = program->savings;
            program->macros.save();
            QTRY_VERIFY(program->savings > before);
        }
        QCOMPARE(monitor.own, window.own);
        QCOMPARE(read_user_macros({}), monitor.own);
        for (const macro_record_t &macro : std::as_const(monitor.own[0].macros))
            found += macro.keys[0].key_map;
        std::ranges::sort(found);
        QCOMPARE(found, added);
    }

    void a_list_that_cannot_be_opened_stays_untouched()
    {
        save_macro_dat(path, list);
        const QByteArray bytes = content(path);
        QFile::setPermissions(folder.path(), QFile::Permissions(0x7777));
        QFile::setPermissions(path, QFile::WriteOwner | QFile::WriteOther);
        const uid_t user = geteuid();
        QVERIFY(user != 0 || seteuid(65534) == 0); // root opens everything
        QVector<macro_group_t> read;
        const bool is_read = open_macro_list(path, read);
        const bool is_replaced = save_macro_dat(path, {});
        QCOMPARE(seteuid(user), 0);

        QVERIFY(!is_read && !is_replaced);
        QCOMPARE(kept_files(), QStringList());
        QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner);
        QCOMPARE(content(path), bytes);
    }

    void a_damaged_list_keeps_what_is_whole()
    {
        save_macro_dat(path, list);
        const QByteArray damaged = content(path).chopped(100);
        write(path, damaged);
        QVector<macro_group_t> read;
        QVERIFY(open_macro_list(path, read));
        QCOMPARE(read, (QVector<macro_group_t>{list[0], list[1]}));

        QVERIFY(save_macro_dat(path, read));
        QCOMPARE(kept_files().size(), 1);
        QCOMPARE(content(folder.filePath(kept_files().first())), damaged);
    }

    void an_unknown_file_is_kept()
    {
        const QByteArray zeros(5000, '\0');
        QVector<macro_group_t> read = list;
        for (const QByteArray &unknown : {QByteArray("neither format"), zeros}) {
            init();
            write(path, unknown);
            QVERIFY(!open_macro_list(path, read));
            QCOMPARE(read, list);
            QCOMPARE(content(path), unknown);
            QCOMPARE(content(folder.filePath(kept_files().value(0))), unknown);
        }
    }

    void the_old_format_is_brought_up_to_date()
    {
        QByteArray old(1955, '\0');
        old.replace(1, 32, "A name that fills all thirty-two");
        old.replace(33, 2, QByteArray::fromHex("0220")); // type 2, two keys
        old.replace(35, 8, QByteArray::fromHex("0401ffff 04020000"));
        QByteArray too_many = old;
        too_many.replace(33, 2, QByteArray::fromHex("ff0f"));
        QByteArray bytes;
        QDataStream(&bytes, QIODevice::WriteOnly) << 1 << QString("Old") << 2 << old << too_many;
        write(path, bytes);

        QVector<macro_group_t> read;
        QVERIFY(open_macro_list(path, read));
        const macro_record_t first = read.value(0).macros.value(0);
        QCOMPARE(read.value(0).name, QString("Old"));
        QCOMPARE(first.name(), QString("A name that fills all thirty-two"));
        QCOMPARE(first.type, qint16(2));
        QCOMPARE(first.loop_count, qint16(1));
        QCOMPARE(first.keys, (QVector<macro_key_info_t>{{4, 1, 0, 65535}, {4, 2, 0, 0}}));
        QCOMPARE(read.value(0).macros.value(1).keys.size(), 480);
        QVERIFY(content(path).startsWith("VEXLOR01"));

        write(path, bytes.chopped(1));
        QVERIFY(!open_macro_list(path, read));
        QCOMPARE(content(path), bytes.chopped(1));
    }

    void damaged_files_are_harmless()
    {
        save_macro_dat(path, list);
        const QByteArray good = content(path);
        QRandomGenerator random(1);
        for (int i = 0; i < 300; ++i) {
            QByteArray bad = good.left(random.bounded(good.size() + 1));
            for (int changes = random.bounded(8); changes > 0 && !bad.isEmpty(); --changes)
                bad[random.bounded(qMin(bad.size(), 60))] = char(random.bounded(256));
            write(path, bad);
            QVector<macro_group_t> read;
            load_macro_dat(path, read);
            QVERIFY(count_macros(read) <= bad.size() / 4);
        }
    }

    void invented_macros_take_no_memory()
    {
        QByteArray bytes = "VEXLOR01";
        QDataStream(&bytes, QIODevice::Append) << 1 << QString() << 0x100000;
        write(path, bytes + QByteArray(4 << 20, '\0')); // a million empty records
        QVector<macro_group_t> read;
        load_macro_dat(path, read);
        QVERIFY(count_macros(read) < 500000);
    }

    void each_group_has_a_preset_file()
    {
        const QDir presets(global_func_c::get_preset_macro_path());
        write_preset_macros({{"Stale", {}}});
        write_preset_macros({{"A/B", {macro("One")}}, {"AB", {macro("Two")}}});
        QCOMPARE(presets.entryList(QDir::Files), (QStringList{"AB (2).dat", "AB.dat"}));
        QVector<macro_group_t> read;
        QVERIFY(load_macro_dat(presets.filePath("AB (2).dat"), read));
        QCOMPARE(read, (QVector<macro_group_t>{{"AB", {macro("Two")}}}));
    }

    void names_stay_unique()
    {
        const QVector<macro_record_t> known{macro("Jump"), macro("Jump[1]"), macro(QString(31, 'x'))};
        const QVector<macro_key_info_t> other{press_a};
        QCOMPARE(check_macro_name(known, macro("Run")), std::optional<QString>("Run"));
        QCOMPARE(check_macro_name(known, macro("Jump")), std::optional<QString>());
        QCOMPARE(check_macro_name(known, macro("Jump", other)), std::optional<QString>("Jump[2]"));
        QCOMPARE(check_macro_name(known, macro(QString(31, 'x'), other)),
            std::optional<QString>(QString(27, 'x') + "[1]"));
    }

    void imported_groups_join_the_list()
    {
        QVector<macro_group_t> groups = list;
        const macro_record_t changed = macro("Two", {press_a});
        const QVector<macro_group_t> added =
            merge_macro_groups({{"Jump", {macro("One"), changed}}, {"New", {macro("One")}}}, groups);
        QCOMPARE(names(groups[0].macros), (QStringList{"One", "Two", "Two[1]"}));
        QCOMPARE(groups.last(), (macro_group_t{"New", {macro("One")}}));
        QCOMPARE(names(added[0].macros), QStringList{"Two[1]"});
        QCOMPARE(added[1], groups.last());
    }

    void default_names_count_up()
    {
        const QVector<macro_group_t> groups{
            {"My Macros 002", {}}, {"My Macros 001", {macro("My Macro 001"), macro("My Macro 003")}}};
        QCOMPARE(last_default_member_number(groups, "My Macros 001"), 1);
        QCOMPARE(last_default_member_number(groups, "None"), 0);
    }
};

QTEST_GUILESS_MAIN(macros_test)
#include "macros_test.moc"
