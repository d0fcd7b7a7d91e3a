#include "dormant/foundation/product_facts.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"

#include <QtTest>

class product_registry_test : public QObject
{
    Q_OBJECT
private slots:
    void the_delivered_list_knows_every_product()
    {
        global_func_c::init();
        QCOMPARE(global_func_c::get_language_ids().size(), 17);
        QCOMPARE(global_func_c::get_alias_name(product::suite), QString("plexa"));
        for (int type = 8; type <= 84; ++type) {
            if (type == product::gui_lighting || type == product::audio_driver)
                continue;
            const quint16 pid = global_func_c::get_pid(type);
            QCOMPARE(global_func_c::get_product_type(pid), type);
            QCOMPARE(global_func_c::get_updating_product_type(global_func_c::get_updating_pid(type)), type);
            QVERIFY(global_func_c::get_device_type(pid) >= 0);
            QCOMPARE(global_func_c::get_product_type_by_alias(global_func_c::get_alias_name(type).toLower()),
                type);
            QCOMPARE(global_func_c::get_firmware_ini_version(type), type == product::kaldor_tkl ? 109 : 105);

            const QString own = global_func_c::get_product_data_path(type) + "version.ini";
            const QString suite = global_func_c::get_product_data_path(product::suite) + "version.ini";
            QVERIFY(!global_func_c::get_compatibility(own, type).isEmpty());
            QCOMPARE(
                global_func_c::get_compatibility(own, type), global_func_c::get_compatibility(suite, type));
        }
        QCOMPARE(global_func_c::get_product_version_text(product::suite), QString("1.93"));
    }

    void attributes_and_sections_are_read()
    {
        load(R"(<x><LANGUAGES><LANGUAGE id="4" name="Deutsch" file="de"/><OTHER id="5"/></LANGUAGES>
            <M_KEY_PRODUCT><PRODUCT type="20"/><PRODUCT type="1"/><PRODUCT/></M_KEY_PRODUCT>
            <MACRO_KEY_COUNT><MACRO_KEY_COUNT type="20" count="112"/><MACRO_KEY_COUNT type="21" count="7"/>
            </MACRO_KEY_COUNT>
            <PRODUCTS>
            <PRODUCT type="20" pid="2f1a" dll_name="big_board" alias_name="BOARD" macro="2" device_type="1"/>
            <PRODUCT type="9" pid="2F1A" updating_pid="10" disp_name="Small_mouse" device_type="4" plexa2="1"/>
            <PRODUCT type="30" dll_name="x"><EXTRA type="99"/></PRODUCT>
            </PRODUCTS></x>)");
        QCOMPARE(global_func_c::get_language_ids(), QList<int>({4}));
        QCOMPARE(global_func_c::get_language_file(4), QString("de"));
        QCOMPARE(global_func_c::get_product_type(12058), 9); // the smaller type of two
        QCOMPARE(global_func_c::get_updating_product_type(0x2F1A), 20);
        QCOMPARE(global_func_c::get_updating_pid(9), quint16(0x10));
        QCOMPARE(global_func_c::get_product_type(0), 30);
        QCOMPARE(global_func_c::get_disp_name(20), QString("big board"));
        QCOMPARE(global_func_c::get_disp_name(20, true), QString("big_board"));
        QCOMPARE(global_func_c::get_device_type(0x2F1A), 1);
        QCOMPARE(global_func_c::get_device_type(1), -1);
        QVERIFY(global_func_c::is_plexa2_product(9) && !global_func_c::is_plexa2_product(20));
        QVERIFY(global_func_c::is_m_key_product(20) && !global_func_c::is_m_key_product(1));

        const bool macros[] = {true, false, true, false};
        for (int list = 0; list < 4; ++list) {
            QCOMPARE(global_func_c::is_macro_product(list, 20), macros[list]);
            QVERIFY(!global_func_c::is_macro_product(list, 9));
        }
        QCOMPARE(global_func_c::get_macro_key_count(20), 112);
        QCOMPARE(global_func_c::get_macro_key_count(21), 7); // counted, but no product
        QCOMPARE(global_func_c::get_product_count(), 3);
        QCOMPARE(global_func_c::get_product_type_at(1), 20);
        QCOMPARE(global_func_c::get_product_type_at(3), 0);
        QCOMPARE(global_func_c::get_product_type_at(-1), 0);
    }

    void a_damaged_list_gives_what_was_whole()
    {
        const QByteArray xml = R"(<x><PRODUCTS><PRODUCT type="8" pid="1"/><PRODUCT type="9" pi)";
        const struct {
            QByteArray bytes;
            int products;
        } files[] = {
            {qCompress(xml), 1},
            {xml, 0}, // not packed
            {qCompress(xml).left(20), 0},
            {QByteArray(3, '\0'), 0},
            {"", 0},
        };
        for (const auto &file : files) {
            load_bytes(file.bytes);
            QCOMPARE(global_func_c::get_product_count(), file.products);
        }
        global_func_c::load_settings_xml("/nowhere/settings.xml");
        QCOMPARE(global_func_c::get_product_count(), 0);
        QCOMPARE(global_func_c::get_pid(8), quint16(0));
    }

    void the_users_folders_have_their_place_before_anything_is_read()
    {
        load("");
        const QString root = QDir::homePath() + "/.local/share/Vexlor/plexa/";
        QCOMPARE(global_func_c::get_user_data_path(), root);
        QCOMPARE(global_func_c::get_product_setting_name(product::suite), root + "setting/plexa");

        load(R"(<x><PRODUCTS><PRODUCT type="8" alias_name="VASK"/></PRODUCTS></x>)");
        QCOMPARE(global_func_c::get_profile_path(8), root + "profile/VASK/");
        QVERIFY(QDir(root + "profile/VASK").exists());
    }

    void a_product_has_further_facts()
    {
        global_func_c::init();
        QCOMPARE(get_flip_zone_key_count(product::kaldor), 20);
        QCOMPARE(get_extend_key_count(product::kaldor), 12);
        QCOMPARE(get_extend_key_count(product::vask_orva), 0);
        QVERIFY(get_alien_fx_path(product::vask_orva).endsWith("/data/VASK_ORVA/alien_fx/"));

        QSettings file(global_func_c::get_user_data_path() + "test_value.ini", QSettings::IniFormat);
        file.setValue("3", 42);
        file.setValue("10", 43);
        file.sync();
        QCOMPARE(get_test_value(3), 42);
        QCOMPARE(get_test_value(10), 0);
    }

private:
    void load(const QByteArray &xml) { load_bytes(qCompress(xml)); }

    void load_bytes(const QByteArray &bytes)
    {
        QTemporaryFile file;
        QVERIFY(file.open());
        file.write(bytes);
        file.close();
        global_func_c::load_settings_xml(file.fileName());
    }
};

QTEST_GUILESS_MAIN(product_registry_test)
#include "product_registry_test.moc"
