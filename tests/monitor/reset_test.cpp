#include "persistence/product_notes.h"
#include "tests/monitor/served_product.h"

namespace
{
// Something else in each kind of record that a profile has.
void change_profile(product_state &state, int profile)
{
    set_text(state.m_profile_datas[profile].name, QString("Mine %1").arg(profile));
    set_text(state.m_game_file_names[profile].path[1], "/usr/games/mine");
    state.m_profile_datas[profile].volume = 7;
    for (const char *name : {value::sensitivity, value::polling_rate, value::caps_lock})
        if (const product_value *value = state.find_value(name); value && value->set)
            value->set(profile, value->get(profile) == 1 ? 2 : 1);
    if (auto *light = state.ability<product_light>()) {
        light_setting setting = light->get(profile);
        setting.effect = light->traits.effects.value(1);
        setting.brightness = light->traits.brightness.highest / 2;
        for (QColor &led : setting.colors)
            led = QColor(profile, 20, 30);
        light->set(profile, setting);
    }
    if (auto *keys = state.ability<key_access>())
        for (const key_row &key : keys->table().keys)
            if (key.primary && !keys->is_last_click(profile, *key.primary))
                return keys->set_function(profile, *key.primary, {function_code::none});
}

QStringList differences(product_state &found, product_state &wanted)
{
    QStringList names;
    for (int profile = 0; profile < wanted.max_profiles(); ++profile) {
        const auto now = found.fields().write_parts(profile), before = wanted.fields().write_parts(profile);
        for (const QByteArray &part : before.keys())
            if (now[part] != before[part])
                names += QString("%1 %2").arg(QString(part)).arg(profile);
    }
    return names;
}

// Values that the reset of their control sets otherwise than the reset of the whole device.
QStringList other_first_values(const product_state &delivered)
{
    // Nobody knows how the switches of a real mouse are delivered; the list of minutes begins with 1.
    const QSet<QByteArray> unknown = {"standby_switch_1", "standby_switch_2", value::sleep_time};
    QByteArrayList names = {value::polling_rate, value::sensitivity, value::sensitivity_y,
        value::angle_snapping, value::debounce, value::caps_lock, value::fn_key, value::sleep_effect};
    for (const panel_row &panel : delivered.panels())
        for (const plain_row &row : panel.box.rows)
            names += row.name;
    QStringList others;
    for (const QByteArray &name : names)
        if (const product_value *value = delivered.find_value(name);
            value && value->set && value->factory != value->get(0) && !unknown.contains(name))
            others += QString("%1 %2, not %3").arg(QString(name)).arg(value->factory).arg(value->get(0));
    return others;
}
} // namespace

class reset_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { load_products(); }

    void cleanup() // the halves of a pair share their file
    {
        QDir(global_func_c::get_setting_path()).removeRecursively();
    }

    void every_profile_is_as_it_was_delivered_data()
    {
        QTest::addColumn<int>("type");
        QSet<int> types = {product::none, product::kaldor2_tkl}; // that one only takes firmware
        for (const simulated_model &model : simulated_models())
            if (!types.contains(model.type)) {
                types += model.type;
                QTest::newRow(model.name) << model.type;
            }
    }

    void every_profile_is_as_it_was_delivered()
    {
        served_product product(QTest::currentDataTag());
        QVERIFY(product.is_known());
        if (product.type == product::orva_pad || product.type == product::orva_pad_wide)
            QVERIFY(product.reset()); // a pad forgets its first light: it gets that of the suite
        const auto delivered = make_product_state(product.type);
        QVERIFY(delivered->read(product.gui.states[product.type]));
        QCOMPARE(other_first_values(*delivered).join("; "), "");

        for (int profile = 0; profile < product.state->max_profiles(); ++profile)
            change_profile(*product.state, profile);
        QVERIFY(product.apply());
        QVERIFY(product.reset());
        QCOMPARE(differences(*product.state, *delivered).join(", "), "");
    }

    void a_reset_missed_after_an_update_does_not_undo_what_is_applied_since_data()
    {
        QTest::addColumn<QByteArray>("reset");
        for (const auto &[name, reset] :
            {std::pair("vizor", "09 08 01"), {"halm_black", "09 08 01"}, {"vask_orva_16k", "09 08 01"},
                {"rt200", "09 08 01"}, {"kaldor2_mini_air", "07 08 50 00 52 65 73 65 74"}})
            QTest::newRow(name) << QByteArray::fromHex(reset);
    }

    void a_reset_missed_after_an_update_does_not_undo_what_is_applied_since()
    {
        QFETCH(QByteArray, reset);
        const int type = find_simulated_model(QTest::currentDataTag())->type;
        product_notes(type).set(notes::auto_reset, true);
        served_product product(QTest::currentDataTag(), 25, reset);
        QVERIFY(product.is_known() && product_notes(type).get(notes::auto_reset));
        change_profile(*product.state, 0);
        QVERIFY(product.apply());
        product.gui.states.remove(type);
        product.gui.send(type, CSC_GET_ALL_DATA, {});
        QVERIFY(product.is_known() && product.monitor.end());

        product.twin->refuse_from({}, 0);
        running_monitor next(25);
        gui_client gui;
        const auto found = make_product_state(type);
        QVERIFY(gui.wait_for_product(type) && found->read(gui.states[type]));
        QCOMPARE(differences(*found, *product.state).join(", "), "");
    }
};

QTEST_MAIN(reset_test)
#include "reset_test.moc"
