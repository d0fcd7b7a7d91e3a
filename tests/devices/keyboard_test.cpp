#include "devices/keyboards/table_keyboard.h"
#include "devices/keyboards/vambo_orva_keyboard.h"
#include "foundation/component_registry.h"
#include "foundation/product_registry.h"
#include "persistence/macro_sync.h"
#include "persistence/settings.h"
#include "platform/clock.h"
#include "products/keyboards/key_layout_files.h"
#include "products/keyboards/keyboard_state.h"
#include "simulated/devices/table_keyboard.h"
#include "tests/devices/test_kernel.h"

#include <QtTest>

namespace
{
// One of the first generation: the Flip-Shift keys are all there, and those for the thumb.
const keyboard_model model = [] {
    keyboard_model plain = *find_keyboard_model(product::fenk_mk_fx);
    plain.exchange = usual_keyboard_exchange();
    plain.macros = keyboard_macro_kind::whole;
    return plain;
}();

const table_keyboard_row hardware_row = {"older_keyboard", model.type,
    {{6, 125, 0xA0}, {7, 95, 0xA1}, {8, 35, 0xA2, 10}, {9, 23, 0xA3, 6}, {10, 8, 0xB2}, {11, 294, 0xA5, 96},
        {13, 32, 0xB1}, {0x17, 239, 0xB3}},
    {7, 9, 3, 6}};

class my_keyboard final : public table_keyboard_c
{
public:
    my_keyboard()
        : table_keyboard_c(model)
    {
    }
    using keyboard_records::plays_macro;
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
    const simulated_model hardware_model = make_model(hardware_row);
    table_keyboard hardware{hardware_model, hardware_row};
    component_ptr<my_keyboard> device{new my_keyboard};
};

QByteArray with_macro(const keyboard_table &table, int profile, int key)
{
    QByteArray record = table.block.empty(profile);
    record[table.first_at + 3 * key] = char(190);
    return table.block.sealed(record, profile);
}

QByteArray as_bytes(const macro_data_t &macro)
{
    return QByteArray(reinterpret_cast<const char *>(&macro), sizeof macro);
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
    void cleanup() { QTRY_COMPARE(device_worker::count(), 0); }

    void keys_and_macros_are_read_and_written()
    {
        keyboard_at_work keyboard;
        const QByteArray thumb_keys = with_macro(model.tables[2], 1, 2);
        keyboard.hardware.set_table(thumb_keys);
        keyboard.hardware.set_table(with_macro(model.tables[4], 0, 95));
        macro_data_t macro;
        strcpy(macro.group_name, "Games");
        strcpy(macro.member_name, "Jump");
        macro.type_and_count = 1;
        macro.keys[0][0] = 44;
        keyboard.hardware.set_macro(1, 12, as_bytes(macro));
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

        // The user copies a profile.
        keyboard_state page(model);
        QVERIFY(page.read(keyboard.kernel.sent(MSC_GET_ALL_DATA).last()));
        page.m_macros[3] = page.m_macros[1];
        QVERIFY(keyboard.apply(page.write()));
        QVERIFY(keyboard.hardware.macro(3, 12).contains("Jump"));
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
        keyboard.hardware.set_macro(0, 20, as_bytes(recorded));

        keyboard.hardware.tell(4, 20, 2);
        keyboard.hardware.tell(4, 200, 3); // no such key
        keyboard.hardware.refuse_from(QByteArray("\4\0\25", 3), -1);
        keyboard.hardware.tell(4, 21, 3); // it cannot be read: it stays as it is
        keyboard.hardware.tell(4, 20, 3);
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
        QTRY_COMPARE(keyboard.hardware.written(22).size(), 1);
        keyboard.device->on_recviving_flipshift_lock_unlock(0);
        keyboard.device->on_recviving_flipshift_lock_unlock(1);
        keyboard.device->on_recviving_flipshift_lock_unlock(1);
        QTRY_COMPARE(keyboard.hardware.written(22).size(), 3);
        const QVector<QByteArray> written = keyboard.hardware.written(22);
        QCOMPARE(written[0].left(4), QByteArray("\x16\x10\1\0", 4));
        QCOMPARE(written[1].left(4), "\x16\x10\1\1");
        QCOMPARE(written[2].left(4), QByteArray("\x16\x10\1\0", 4));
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

    void what_the_user_turns_just_before_the_keyboard_goes_is_kept()
    {
        const simulated_model &vambo = *find_simulated_model("vambo_orva");
        const QString settings = global_func_c::get_product_setting_name(vambo.type);
        QFile::remove(settings);
        const auto hardware = vambo.make(vambo);
        test_kernel kernel;
        {
            component_ptr<monitor_device_c> device{
                new vambo_orva_keyboard_c(*find_keyboard_model(vambo.type))};
            hardware->plug();
            device->init(&kernel);
            QTRY_VERIFY_WITH_TIMEOUT(device->is_ready(), 20000);
            set_clock_speed(0.01); // the keyboard waits for further turns
            static_cast<table_keyboard &>(*hardware).tell(0x0C, 10);
            hardware->press("Open suite", true);
            QTRY_VERIFY_WITH_TIMEOUT(kernel.opened, 20000);
            set_clock_speed(20);
            device->stop_filter_thread();
        }
        QVector<QVector<vambo_orva_custom_mode_setting_t>> zones(profile_count);
        settings_file(settings).read("CustomModeSetting", zones);
        QCOMPARE(zones[0].value(0).brightness, quint8(110));
    }

    void a_keyboard_keeps_its_region_where_that_layout_is_drawn()
    {
        enum { us = 0, eu = 1, uk = 2, jp = 6, unknown = 255 };
        const struct {
            int type, told, shown;
        } cases[] = {
            {product::kaldor_tkl, jp, jp},
            {product::kaldor2_mk, jp, jp},
            {product::solen, jp, jp},
            {product::kaldor, jp, us},
            {product::kaldor2_mini, jp, us},
            {product::kaldor_tkl, uk, eu},
            {product::kaldor_tkl, unknown, eu},
        };
        for (const auto &[type, told, shown] : cases) {
            monitor_device_c device(type);
            device.firmware().take(fw_info_t{.language_region = quint8(told)});
            QCOMPARE(device.firmware().info().language_region, shown);
        }
    }

    void a_region_has_the_keys_that_its_layout_file_lists()
    {
        const QString path = QDir::temp().filePath("layout.xml");
        region_keys keys(1);
        const auto listed = [&] {
            keys.load_region_keys(path);
            QVector<int> found;
            for (int index = -1; index < 10; ++index)
                if (keys.has_region_key(index))
                    found.append(index);
            return found;
        };
        save_file(path,
            "<LAYOUT><REGION value='0' key_count='1'><KEY index='9'/></REGION>"
            "<REGION value='1' key_count='3'><KEY index='5'/><GAP/><KEY/><KEY index='7'/></REGION></LAYOUT>");
        QCOMPARE(listed(), (QVector<int>{-1, 5}));
        QFile::remove(path);
        QCOMPARE(listed(), (QVector<int>{-1, 5}));
        save_file(path, "<LAYOUT><REGION value='1' key_count='2000000000'><KEY index='2'/><KEY ind");
        QCOMPARE(listed(), QVector<int>{2});
    }
};

QTEST_MAIN(keyboard_test)
#include "keyboard_test.moc"
