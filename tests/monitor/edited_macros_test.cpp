#include "contracts/common_data_set.h"
#include "persistence/macro_files.h"
#include "persistence/macro_history.h"
#include "persistence/macro_sync.h"
#include "tests/monitor/served_product.h"

// The user edits his macros while a device that plays them is away.
class edited_macros_test : public QObject
{
    Q_OBJECT

    static macro_record_t make_macro(quint8 usage)
    {
        macro_record_t macro;
        macro.set_name("Opener");
        macro.keys = {{usage, macro_key_info_t::press, 0, 20}, {usage, macro_key_info_t::release, 0, 20}};
        return macro;
    }

    struct desk : served_product {
        using served_product::served_product;

        QVector<macro_group_t> macros() const // as the monitor has them
        {
            const auto data = read_common_data(gui.states.value(IPC_GUI));
            return data ? data->macros : QVector<macro_group_t>();
        }

        // As the macro manager does it: the list is saved, then the monitor is told.
        static bool save_list(const QVector<macro_group_t> &now, const QList<macro_change_t> &changes = {})
        {
            if (!save_user_macros(read_user_macros({}), now))
                return false;
            macro_history::add(changes);
            return true;
        }

        void tell_monitor() { gui.monitor.send(IPC_GUI, CSC_UPDATE_MACRO_LIST); }

        bool change_list(const QVector<macro_group_t> &now, const QList<macro_change_t> &changes = {})
        {
            if (!save_list(now, changes))
                return false;
            tell_monitor();
            return soon([&] { return macros() == now; });
        }

        bool leave()
        {
            twin->unplug();
            return soon([this] { return !gui.connected.contains(type); });
        }

        bool come_back()
        {
            gui.states.remove(type);
            twin->plug();
            return is_known();
        }

        std::pair<int, const key_entry *> macro_key() const
        {
            for (const auto layer : {&key_row::primary, &key_row::second})
                for (const key_row &row : keys().table().keys)
                    if (const std::optional<key_entry> &entry = row.*layer; entry && entry->takes_macro)
                        return {row.id, &*entry};
            return {};
        }

        bool plays(int key, const QString &typed)
        {
            return soon([&] {
                const int before = twin->typed().sent().size();
                twin->press_key(key, true);
                twin->press_key(key, false);
                return soon([&] { return !twin->typed().is_playing(); })
                    && twin->typed().sent().mid(before).join(' ') == typed;
            });
        }
    };

    struct desk_with_macro : desk {
        desk_with_macro()
            : desk("vambo")
        {
        }

        bool is_ready()
        {
            entry = is_known() ? macro_key().second : nullptr;
            return entry && change_list(others + QVector<macro_group_t>{{"Raid night", {macro}}});
        }
        bool set_key() { return keys().set_macro(0, *entry, "Raid night", macro); }
        bool has_factory_key() const { return keys().function(0, *entry) == entry->factory; }
        QList<macro_change_t> deletion() const { return {{true, "Raid night", macro, {}, {}}}; }

        const QVector<macro_group_t> others = read_user_macros({});
        const macro_record_t macro = make_macro(0x1B);
        const key_entry *entry = nullptr;
    };

private slots:
    void initTestCase() { global_func_c::init(); }
    void init() { QDir(global_func_c::get_macro_path()).removeRecursively(); }

    void a_device_that_comes_back_plays_the_macros_as_they_are_now_data()
    {
        QTest::addColumn<bool>("plays_itself");
        for (const char *name : {"pelto", "pelto_fx", "kaldor_pro", "vizor", "melo_200", "zinth"})
            QTest::newRow(name) << true;
        for (const char *name : {"vambo", "kaldor2_mini_air", "solen_mini", "ostra"})
            QTest::newRow(name) << false;
    }

    void a_device_that_comes_back_plays_the_macros_as_they_are_now()
    {
        QFETCH(bool, plays_itself);
        constexpr quint8 x = 0x1B, m = 0x10;
        desk desk(QTest::currentDataTag());
        QVERIFY(desk.is_known());
        const QVector<macro_group_t> others = read_user_macros({});
        const auto with_set = [&](quint8 usage) {
            return others + QVector<macro_group_t>{{"Raid night", {make_macro(usage)}}};
        };
        const auto [key, entry] = desk.macro_key();
        QVERIFY(entry && desk.change_list(with_set(x)));
        QVERIFY(desk.keys().set_macro(0, *entry, "Raid night", make_macro(x)));
        QVERIFY(desk.apply());
        QVERIFY(!plays_itself || desk.plays(key, "+1B -1B"));

        QVERIFY(desk.leave());
        QVERIFY(desk.change_list(
            with_set(m), {{false, "Raid night", make_macro(x), "Raid night", make_macro(m)}}));
        QVERIFY(desk.come_back());
        QCOMPARE(desk.keys().macro_name(0, *entry), "Opener");
        QVERIFY(!plays_itself || desk.plays(key, "+10 -10"));

        QVERIFY(desk.leave());
        QVERIFY(desk.change_list(others, {{true, "Raid night", make_macro(m), {}, {}}}));
        QVERIFY(desk.come_back());
        QVERIFY(desk.keys().function(0, *entry) == entry->factory);
        QVERIFY(!desk.macros().isEmpty() && !find_macro_member(desk.macros(), "Raid night", "Opener"));
    }

    void a_device_that_comes_back_before_the_monitor_hears_of_an_edit_follows_it()
    {
        desk_with_macro desk;
        QVERIFY(desk.is_ready() && desk.set_key() && desk.apply());

        QVERIFY(desk.leave());
        QVERIFY(desk.save_list(desk.others, desk.deletion()));
        QVERIFY(desk.come_back());
        QCOMPARE(desk.keys().macro_name(0, *desk.entry), "Opener");
        desk.tell_monitor();
        QTRY_VERIFY_WITH_TIMEOUT(desk.is_known() && desk.has_factory_key(), 20000);
        QTRY_COMPARE(desk.macros(), desk.others);
    }

    void what_was_applied_to_a_device_after_it_had_left_follows_a_later_edit()
    {
        desk_with_macro desk;
        QVERIFY(desk.is_ready());
        QVERIFY(desk.leave());
        QVERIFY(desk.set_key() && desk.apply());
        QVERIFY(desk.change_list(desk.others, desk.deletion()));

        const int unlocks = desk.gui.unlocks;
        QVERIFY(desk.come_back());
        QTRY_VERIFY_WITH_TIMEOUT(desk.gui.unlocks > unlocks, 20000); // it has what was applied
        desk.gui.states.remove(desk.type);
        desk.gui.send(desk.type, CSC_GET_ALL_DATA, {});
        QVERIFY(desk.is_known() && desk.has_factory_key());
    }
};

QTEST_MAIN(edited_macros_test)
#include "edited_macros_test.moc"
