#include "devices/keyboards/keyboard_state.h"
#include "devices/keyboards/table_keyboard.h"
#include "foundation/component_registry.h"
#include "foundation/product_registry.h"
#include "persistence/macro_sync.h"
#include "persistence/record.h"
#include "platform/clock.h"
#include "simulated/simulated_device.h"
#include "tests/devices/test_kernel.h"

#include <QtTest>

namespace
{
const keyboard_model model = {.type = product::vambo,
    .tables = {keyboard_tables::function_keys(0xA1), keyboard_tables::macro_keys(0xA2),
        keyboard_tables::thumb_keys(0xA3), keyboard_tables::caps_lock(0xB2),
        keyboard_tables::flip_shift(0xA5)}};

simulated_model hardware_model()
{
    constexpr auto feature = report_kind::feature;
    return {.name = "keyboard",
        .type = model.type,
        .interfaces = {{{0x000A, 0, {{report_kind::input, 3, 5}}}},
            {{0x000B, 0,
                {{feature, 4, 3}, {feature, 5, 4}, {feature, 7, 95}, {feature, 8, 35}, {feature, 9, 23},
                    {feature, 10, 8}, {feature, 11, 294}, {feature, 14, 2002}, {feature, 15, 8},
                    {feature, 21, 3}, {feature, 22, 16}}}}}};
}

class simulated_keyboard final : public simulated_device
{
public:
    simulated_keyboard()
        : simulated_device(hardware_model())
    {
    }
    ~simulated_keyboard() override { unplug(); }

    QByteArray record(quint8 report, int profile) const
    {
        const auto lock = this->lock();
        return m_records.value({report, profile});
    }
    void keep(const QByteArray &record, int profile) { m_records[{quint8(record[0]), profile}] = record; }
    QVector<QByteArray> written(quint8 report) const
    {
        QVector<QByteArray> found;
        for (const exchanged_report &sent : log())
            if (sent.direction == exchanged_report::set_feature && quint8(sent.report[0]) == report)
                found.append(sent.report);
        return found;
    }
    void hide_macros(bool hidden) { m_hides_macros = hidden; }
    void report(quint8 function, quint8 key, quint8 state)
    {
        const char bytes[] = {3, 5, char(function), char(key), char(state)};
        send(QByteArray(bytes, sizeof bytes));
    }

protected:
    bool on_set_feature(int, const QByteArray &report) override
    {
        if (report[0] == 4)
            m_profile = report[1];
        else
            keep(report, report[0] == 11 || report[0] == 14 ? report[3] : report[2]);
        return true;
    }
    QByteArray on_get_feature(int, quint8 id, int size) override
    {
        if (id == 4)
            return QByteArray("\4\1\0", 3);
        if (id == 5)
            return QByteArray("\5\4\0\5", 4);
        if (id == 15)
            return QByteArray("\x0F\x08\x69\1\0\0\1\0", 8);
        if (id == 14 && m_hides_macros)
            return {};
        return m_records.value({id, m_profile}, QByteArray(1, char(id)).leftJustified(size, 0));
    }

private:
    QMap<QPair<quint8, int>, QByteArray> m_records;
    int m_profile = 0;
    std::atomic<bool> m_hides_macros = false;
};

class my_keyboard final : public table_keyboard_c
{
public:
    my_keyboard()
        : table_keyboard_c(model)
    {
    }
    using keyboard_records::plays_macro;
    using table_keyboard_c::is_ready;
    using table_keyboard_c::m_macros;
    using table_keyboard_c::m_sound_datas;
    using table_keyboard_c::m_sound_feedback;
    using table_keyboard_c::m_tables;
};

struct keyboard_at_work {
    keyboard_at_work()
    {
        kernel.macros_of_user = &macros;
        QFile::remove(global_func_c::get_product_setting_name(model.type));
    }
    ~keyboard_at_work() { device->stop_filter_thread(); }

    bool start()
    {
        hardware.plug();
        device->init(&kernel);
        return QTest::qWaitFor([this] { return device->is_ready(); }, 20000);
    }
    bool apply(const QByteArray &told) // by the keyboard, with changes
    {
        keyboard_state state(model);
        ipc_data_s record;
        record.command = CSC_APPLY_SETTINGS;
        if (!state.read(told))
            return false;
        record.set_text(pool.share("TEST", state.write_answer()));
        const int before = kernel.applied;
        device->on_receiving_cmd(record);
        return QTest::qWaitFor([&] { return kernel.applied > before; }, 20000);
    }

    test_kernel kernel;
    QVector<macro_group_t> macros;
    share_memory_pool_c pool;
    simulated_keyboard hardware;
    component_ptr<my_keyboard> device{new my_keyboard};
};

QByteArray with_macro(const keyboard_table &table, int profile, int key)
{
    QByteArray record = table.block.empty(profile);
    record[table.first_at + 3 * key] = char(190);
    return table.block.sealed(record, profile);
}
} // namespace

class keyboard_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(20);
    }
    void cleanup() { QVERIFY(device_worker::wait_for_all(20000)); }

    void keys_and_macros_are_read_and_written()
    {
        keyboard_at_work keyboard;
        const QByteArray thumb_keys = with_macro(model.tables[2], 1, 2);
        keyboard.hardware.keep(thumb_keys, 1);
        keyboard.hardware.keep(with_macro(model.tables[4], 0, 95), 0);
        macro_data_t macro;
        macro.profile = 1;
        strcpy(macro.group_name, "Games");
        strcpy(macro.member_name, "Jump");
        macro.type_and_count = 1;
        macro.keys[0][0] = 44;
        keyboard.hardware.keep(QByteArray(reinterpret_cast<const char *>(&macro), sizeof macro), 1);
        QVERIFY(keyboard.start());

        // Ten M keys come first, then six thumb keys, then those of the Flip-Shift layer.
        QVERIFY(keyboard.device->plays_macro(1, 12) && !keyboard.device->plays_macro(0, 12));
        QVERIFY(keyboard.device->plays_macro(0, 111) && !keyboard.device->plays_macro(0, 112));
        QCOMPARE(keyboard.device->m_macros[1][12].member_name, "Jump");
        QVERIFY(macro_member_exists(keyboard.macros, "Games", "Jump"));

        QByteArray state = keyboard.kernel.sent(MSC_GET_ALL_DATA).last();
        QVERIFY(keyboard.apply(state));
        QVERIFY(keyboard.hardware.written(9).isEmpty());
        QByteArray changed = thumb_keys;
        changed[4] = 7;
        QVERIFY(keyboard.apply(state.replace(thumb_keys, changed)));
        QCOMPARE(keyboard.hardware.written(9), {model.tables[2].block.sealed(changed, 1)});
        QCOMPARE(keyboard.hardware.written(7).size() + keyboard.hardware.written(14).size(), 0);
    }

    void a_macro_recorded_on_the_keyboard_gets_a_name()
    {
        keyboard_at_work keyboard;
        macro_record_t first;
        first.set_name("My Macro 001");
        keyboard.macros = {{"My Macros", {first}}};
        QVERIFY(keyboard.start());
        macro_data_t recorded;
        recorded.type_and_count = 2;
        recorded.keys[0][0] = recorded.keys[1][0] = 4;
        recorded.keys[2][0] = 99; // left over from an older one
        keyboard.hardware.keep(QByteArray(reinterpret_cast<const char *>(&recorded), sizeof recorded), 0);

        keyboard.hardware.report(4, 20, 2);
        keyboard.hardware.report(4, 200, 3); // no such key
        keyboard.hardware.hide_macros(true);
        keyboard.hardware.report(4, 21, 3); // it cannot be read: it stays as it is
        QTest::qWait(200);
        keyboard.hardware.hide_macros(false);
        keyboard.hardware.report(4, 20, 3);
        QTRY_COMPARE(keyboard.hardware.written(14).size(), 1);
        macro_data_t named;
        memcpy(&named, keyboard.hardware.written(14)[0].constData(), sizeof named);
        QCOMPARE(named.group_name, "My Macros");
        QCOMPARE(named.member_name, "My Macro 002");
        QCOMPARE(named.keys[1][0], quint8(4));
        QCOMPARE(named.keys[2][0], quint8(0));
        QVERIFY(keyboard.device->plays_macro(0, 20));
        QVERIFY(macro_member_exists(keyboard.macros, "My Macros", "My Macro 002"));
        QCOMPARE(keyboard.kernel.sent(MSC_MACRO_LIVE_RECORD).size(), 1);
    }

    void flip_shift_is_passed_on()
    {
        keyboard_at_work keyboard;
        QVERIFY(keyboard.start());
        keyboard.device->on_recviving_flipshift(0);
        keyboard.device->on_recviving_flipshift(0);
        keyboard.device->on_recviving_flipshift_lock_unlock(0);
        keyboard.device->on_recviving_flipshift_lock_unlock(1);
        keyboard.device->on_recviving_flipshift_lock_unlock(1);
        QTRY_COMPARE(keyboard.hardware.written(22).size(), 3);
        const QVector<QByteArray> written = keyboard.hardware.written(22);
        QCOMPARE(written[0].mid(2, 2), "\1\xFF");
        QCOMPARE(written[1].mid(2, 2), "\xFF\1");
        QCOMPARE(written[2].mid(2, 2), QByteArray("\xFF\0", 2));
    }

    void sound_switches_of_the_keyboard_hold()
    {
        keyboard_at_work keyboard;
        QVector<kb_sound_fb_data_t> wanted(5);
        wanted[0] = {.macros = 3, .profiles = 2};
        write_setting(global_func_c::get_product_setting_name(model.type), "KBSoundFBData", wanted);
        QVERIFY(keyboard.start());
        QCOMPARE(
            keyboard.device->m_sound_datas[0].switches & (macro_sound | profile_sound), int(macro_sound));
    }
};

QTEST_MAIN(keyboard_test)
#include "keyboard_test.moc"
