#include "contracts/monitor_device.h"
#include "contracts/product_modules.h"
#include "devices/accessories/accessories.h"
#include "devices/base/product_table.h"
#include "devices/headsets/headsets.h"
#include "devices/keyboards/keyboards.h"
#include "devices/mice/mice.h"
#include "foundation/component_registry.h"
#include "foundation/device_kind.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "foundation/siblings.h"
#include "fwflash/updaters/routes.h"
#include "products/all/product_states.h"
#include "products/base/product_light.h"
#include "products/base/profile_layout.h"
#include "products/mice/mouse_model.h"
#include "simulated/firmware/loaders.h"
#include "utility/key_assignment/key_rules.h"

#include <QtTest>

// Every table of the suite that has a row for each product, whether of its own or of its sibling.
class product_rows_test : public QObject
{
    Q_OBJECT

    device_factories m_classes;
    QJsonObject m_led_places;

    // A new receiver is like the older one, not like the mouse in front of it.
    static bool has_partner_like_its_sibling(int type)
    {
        const int older = get_partner(get_sibling(type));
        return !older || older == type || get_sibling(get_partner(type)) == older;
    }

    QStringList find_missing_rows(int type)
    {
        QStringList missing;
        if (std::ranges::none_of(simulated_models(), [=](const auto &twin) { return twin.type == type; }))
            missing += "its twin, in simulated/devices/";
        const std::unique_ptr<product_state> state = make_product_state(type);
        if (!state) // its class could not be made either
            return missing << "its model, in src/products/";

        const component_ptr<monitor_device_i> device(m_classes.make(type));
        const quint16 pid = global_func_c::get_pid(type);
        const product_traits &traits = get_product_traits(type);
        const mouse_model *mouse = find_mouse_model(type);
        const bool takes_firmware = traits.version.version;
        const bool is_keyboard = global_func_c::get_device_type(pid) == device_kind::keyboard;
        const std::pair<bool, const char *> rows[] = {
            {get_product_component(type), "the number of its pages, in src/contracts/product_modules.h"},
            {bool(device), "its class, in src/devices/"},
            {(!device || device->product_type() == type) && state->type() == type,
                "its own number, which its class or its pages take for that of its sibling"},
            {traits.version.ask, "its version query, in src/devices/base/"},
            {!mouse || !mouse->settings.report || !traits.reset_report.isEmpty(),
                "its reset, in src/devices/base/mouse_rows.cpp"},
            {(!traits.partner_delay || get_rival(type)) && has_partner_like_its_sibling(type),
                "its partner, in src/foundation/product_pairs.h, which is like that of its sibling"},
            {!state->max_profiles() || find_profile_layout(type),
                "its profile files, in src/products/base/profile_layout.cpp"},
            {!is_keyboard || has_key_rules(type),
                "the captions of its keys, in src/utility/key_assignment/key_rules.cpp"},
            {!global_func_c::is_orva_product(type)
                    || m_led_places.contains(QString::number(pid, 16).toUpper()),
                "the places of its LEDs, in data/lighting/led_places.cpp"},
            {!find_route(type).types.empty(), "its updater, in src/fwflash/updaters/routes.cpp"},
            {!takes_firmware || find_loader_row(type),
                "the twin's boot loader, in simulated/firmware/loader_table.cpp"},
        };
        for (const auto &[is_there, row] : rows)
            if (!is_there)
                missing += row;
        return missing;
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        add_mice(m_classes);
        add_keyboards(m_classes);
        add_headsets(m_classes);
        add_accessories(m_classes);
        QFile places("://resource/VEKDevices.json");
        QVERIFY(places.open(QFile::ReadOnly));
        m_led_places = QJsonDocument::fromJson(places.readAll())["Devices"].toObject();
    }

    void no_product_lacks_a_row_data()
    {
        const QSet<int> only_updated = {product::vask_air_bluetooth, product::kaldor2_tkl}; // if at all
        QTest::addColumn<int>("type");
        for (const auto &[type, name] : global_func_c::get_alias_map().toStdMap())
            if (global_func_c::get_device_type(global_func_c::get_pid(type)) != device_kind::unknown
                && !only_updated.contains(type))
                QTest::newRow(qPrintable(name)) << type;
    }

    void no_product_lacks_a_row()
    {
        QFETCH(int, type);
        QCOMPARE(find_missing_rows(type).join("; "), QString());
    }

    void the_reset_of_a_control_chooses_what_it_offers_data() { no_product_lacks_a_row_data(); }
    void the_reset_of_a_control_chooses_what_it_offers()
    {
        QFETCH(int, type);
        const auto state = make_product_state(type);
        if (!state)
            return;
        const auto is_offered = [&state](const QByteArray &name, const auto &offers, auto value) {
            const int factory = state->find_value(name)->factory;
            return std::ranges::any_of(offers, [=](const auto &one) { return one.*value == factory; });
        };
        for (const panel_row &panel : state->panels()) {
            for (const plain_row &row : panel.box.rows)
                if (row.kind == plain_row::choice)
                    QVERIFY2(is_offered(row.name, row.options, &plain_row::option::value), row.name);
            if (panel.sleep_effects)
                QVERIFY(is_offered(value::sleep_effect, panel.sleep_effects(), &sleep_effect_entry_t::id));
        }
    }

    void each_led_of_a_page_has_a_color_data() { no_product_lacks_a_row_data(); }
    void each_led_of_a_page_has_a_color()
    {
        QFETCH(int, type);
        const auto state = make_product_state(type);
        const product_light *light = state ? state->ability<product_light>() : nullptr;
        if (!light || light->traits.is_keyboard)
            return;
        const QMap<int, QColor> colors = light->get(0).colors;
        for (const layout_key &led : light->layout().keys)
            QVERIFY2(colors.contains(led.id), QByteArray::number(led.id));
    }

    void every_twin_plays_a_product()
    {
        for (const simulated_model &twin : simulated_models())
            QVERIFY2(twin.ids.product || global_func_c::get_alias_map().contains(twin.type),
                twin.name + QByteArray(" is not in data/products.xml"));
    }

    void a_reset_has_the_length_that_the_product_takes()
    {
        QCOMPARE(make_reset_report(product::kaldor_tkl), QByteArray("\x11\x03\x04"));
        QCOMPARE(make_reset_report(product::vask_pro), QByteArray("\x09\x08\x01").leftJustified(9, 0));
    }

    void a_sibling_shares_what_it_has_no_row_for()
    {
        struct row {
            std::vector<int> types;
        };
        const row rows[] = {{{product::kaldor_tkl_pro}}, {{product::teskor, product::solen_mini}}};
        QCOMPARE(find_row(rows, &row::types, product::kaldor_pro), &rows[0]);
        QCOMPARE(find_row(rows, &row::types, product::solen), &rows[1]);
        QCOMPARE(find_listed(rows, &row::types, product::solen), int(product::teskor));
        QCOMPARE(find_listed(rows, &row::types, product::solen_mini), int(product::solen_mini));
        QVERIFY(!find_row(rows, &row::types, product::pelto));
        QVERIFY(!find_row(rows, &row::types, product::none));
        QVERIFY(is_like(product::solen_mini, {product::pelto, product::teskor}));
        QVERIFY(!is_like(product::teskor, {product::solen}) && !is_like(product::none, {product::solen}));
    }
};

QTEST_MAIN(product_rows_test)
#include "product_rows_test.moc"
