#include "products/base/state_profiles.h"

#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "products/all/product_states.h"
#include "products/base/product_light.h"

#include <QtTest>

namespace
{
// An item as it travels, with bytes that tell it from that of any other profile.
QByteArray make_up(const profile_item &item, char mark, quint32 count = 2)
{
    QByteArray bytes = write_all(count);
    switch (item.kind) {
    case profile_item::record:
        return write_all(QByteArray(item.content.size(), mark));
    case profile_item::byte:
        return QByteArray(1, char(mark & 1));
    case profile_item::text:
        return write_all(QString("/usr/games/%1").arg(int(mark)));
    default:
        for (; count > 0; --count)
            bytes += (item.kind == profile_item::map ? write_all(count) : "")
                + make_up(item.element.front(), mark);
        return bytes;
    }
}

profile_content make_up_profile(product_state &state, int number)
{
    profile_content profile = get_profile(state, 0);
    set_text(profile.data.name, QString("A rather long name %1").arg(number));
    set_text(profile.programs.path[4], QString("/not/here/%1").arg(number));
    profile.data.auto_switch = profile.data.custom_image = 1;
    profile.picture = QPixmap(4 + number, 4);
    profile.picture.fill(Qt::red);
    for (const profile_item &item : find_profile_layout(state.type())->items)
        if (item.name && item.is_for(profile.model_id)) {
            quint32 count = 2;
            if (item.kind == profile_item::list && profile.parts.contains(item.name))
                record_reader(profile.parts[item.name]) >> count; // one macro for each key
            profile.parts[item.name] = make_up(item, char(1 + number), count);
        }
    return profile;
}

QByteArray to_file(product_state &state, int index)
{
    return write_profile(*find_profile_layout(state.type()), get_profile(state, index));
}

std::optional<profile_content> from_file(int type, QByteArray bytes)
{
    QBuffer file(&bytes);
    file.open(QIODevice::ReadOnly);
    return read_profile_file(type, file);
}

std::unique_ptr<product_state> make_full_state(int type)
{
    std::unique_ptr<product_state> state = make_product_state(type);
    state->m_profile.count = quint8(state->max_profiles());
    for (int index = 0; index < state->max_profiles(); ++index)
        set_profile(*state, index, make_up_profile(*state, index));
    return state;
}

// Items of a file that mean nothing to this product. A Pelto keeps only the macros that its keys play.
bool is_unused(const QByteArray &item, int type)
{
    return item == "favorites" || item == "report_12" || item == "trailer"
        || (item == "thumb_keys" && !global_func_c::is_t_key_product(type))
        || (item == "macros" && (type == product::pelto || type == product::pelto_fx));
}

// The last characters of their names.
QString get_order(const product_state &state)
{
    QString order;
    for (int index = 0; index < count_profiles(state); ++index)
        order += get_text(state.m_profile_datas[index].name).right(1);
    return order;
}
} // namespace

class state_profiles_test : public QObject
{
    Q_OBJECT

    static void add_products(int least_profiles)
    {
        QTest::addColumn<int>("type");
        for (int type = 0; type < 128; ++type)
            if (const auto state = make_product_state(type); state && state->max_profiles() >= least_profiles)
                QTest::addRow("%d %s", type, qPrintable(global_func_c::get_alias_name(type))) << type;
    }

private slots:
    // Changes that the user has not applied go from one to the other.
    void the_halves_of_a_pair_hold_the_same_values()
    {
        const auto sizes = [](int type) {
            QVector<int> bytes;
            for (const QByteArray &value : make_product_state(type)->write_answers())
                bytes += value.size();
            return bytes;
        };
        for (const product_pair &pair : product_pairs)
            if (pair.preferred)
                QCOMPARE(sizes(pair.device), sizes(pair.partner));
    }

    void initTestCase() { global_func_c::init(); }

    void what_goes_out_comes_back_the_same_data() { add_products(1); }
    void what_goes_out_comes_back_the_same()
    {
        QFETCH(int, type);
        const auto state = make_product_state(type);
        const profile_content made = make_up_profile(*state, 7);
        set_profile(*state, 0, made);

        // The state holds every item of the file. Heads and sums of records are its own.
        const profile_content held = get_profile(*state, 0);
        for (const profile_item &item : find_profile_layout(type)->items) {
            if (!item.name || !item.is_for(made.model_id) || is_unused(item.name, type))
                continue;
            if (item.name == QByteArray("report_12") // which no keyboard has, and only the Fenk the next
                || (item.name == QByteArray("thumb_keys") && type != product::fenk_mk_fx))
                continue;
            const QByteArray given = made.parts[item.name], kept = held.parts[item.name];
            QVERIFY2(kept.size() == given.size(), item.name);
            const int changed = std::inner_product(
                given.begin(), given.end(), kept.begin(), 0, std::plus<>(), std::not_equal_to<>());
            QVERIFY2(changed <= std::min(given.size() / 2, 8 + given.size() / 100), item.name);
        }

        // Through a file into another slot of another device, and through the monitor.
        const auto read = from_file(type, to_file(*state, 0));
        QVERIFY(read);
        const auto other = make_product_state(type), told = make_product_state(type);
        const int slot = other->max_profiles() - 1;
        set_profile(*other, slot, *read);
        QVERIFY(told->read(other->write()));
        set_profile(*told, 0, *from_file(type, to_file(*told, slot)));
        QCOMPARE(to_file(*told, 0), to_file(*state, 0));
    }

    // The layouts of files and devices are tables apart: where a new file says something of a record, such as
    // its number and length, the device's own record says the same.
    void a_new_file_holds_records_like_those_of_the_device_data() { add_products(1); }
    void a_new_file_holds_records_like_those_of_the_device()
    {
        QFETCH(int, type);
        const QByteArrayList with_own_values = {"led_types", "reaction_times", "options", "user_pictures"};
        const int first = is_like(type, {product::marqen, product::tavo_plus_force}) ? 1 : 0; // own numbers
        const auto state = make_product_state(type);
        const profile_content held = get_profile(*state, 0);
        for (const profile_item &item : find_profile_layout(type)->items) {
            if (item.kind != profile_item::record || !item.is_for(get_profile_model(type))
                || with_own_values.contains(item.name))
                continue;
            const QByteArray own = held.parts[item.name].mid(4);
            const bool is_light = QByteArray(item.name).endsWith("light"); // they begin with another effect
            const int end = std::min(own.size(), is_light ? 3 : item.content.size());
            for (int at = first; at < end; ++at)
                if (const char fresh = item.content[at])
                    QVERIFY2(own[at] == fresh, item.name);
        }
    }

    void a_light_that_files_have_no_place_for_follows_the_settings()
    {
        const auto state = make_product_state(product::halm_orva_gray);
        const auto light = [&state](int profile) {
            return write_all(state->fields().write_parts(profile)["lights"]).right(10).toHex(' ');
        };
        auto *lights = state->ability<product_light>();
        lights->set(0,
            {.effect = page_effect::orva,
                .brightness = 90,
                .colors = {{1, QColor(10, 20, 30)}, {2, QColor(40, 50, 60)}}});
        lights->set(3, {.brightness = 7, .color_selection = 0x83, .colors = {{1, Qt::red}, {2, Qt::red}}});
        set_profile(*state, 3, *from_file(state->type(), to_file(*state, 0)));
        QCOMPARE(light(3), QByteArray("ff 0a 14 1e ff 28 32 3c 00 5a"));
        QCOMPARE(light(3), light(0));
    }

    void a_profile_moves_whole_data() { add_products(3); }
    void a_profile_moves_whole()
    {
        QFETCH(int, type);
        const auto moved = make_full_state(type), expected = make_full_state(type);
        const int order[] = {1, 2, 0};
        for (int index = 0; index < 3; ++index)
            set_profile(*expected, index, get_profile(*moved, order[index]));
        expected->m_profile.current = 2;
        move_profile(*moved, 0, 2);
        QCOMPARE(moved->write(), expected->write());
    }

    void the_marks_stay_with_their_profiles()
    {
        // The order, the profile in use and the desktop profile; before: "01234 1 3".
        const auto after = [](auto change, auto... indices) {
            const auto state = make_full_state(product::vask_emp);
            state->m_profile.current = 1;
            const qint32 &desktop = state->m_main_sub_data.desktop_profile = 3;
            change(*state, indices...);
            return QString("%1 %2 %3").arg(get_order(*state)).arg(state->profile()).arg(desktop);
        };
        const auto insert_for_last = [](product_state &state, int before) {
            delete_profile(state, 4);
            insert_profile(state, before);
        };
        QCOMPARE(after(move_profile, 1, 3), "02314 3 2");
        QCOMPARE(after(move_profile, 4, 0), "40123 2 4");
        QCOMPARE(after(delete_profile, 0), "1234 0 2");
        QCOMPARE(after(delete_profile, 1), "0234 0 2");
        QCOMPARE(after(delete_profile, 3), "0124 1 -1");
        QCOMPARE(after(insert_for_last, 2), "01523 1 4");
    }

    // What stands behind the profile in use in the record of a Kaldor is no number of profiles.
    void a_kaldor_has_all_five()
    {
        for (const int type :
            {product::kaldor, product::kaldor_100_orva, product::kaldor_orva, product::kaldor_tkl}) {
            const auto state = make_product_state(type);
            for (const quint8 byte : {0, 4, 5}) {
                state->m_profile.count = byte;
                select_profile(*state, 4);
                select_profile(*state, 0);
                move_profile(*state, 0, 4);
                QCOMPARE(count_profiles(*state), 5);
                QCOMPARE(state->m_profile.count, byte);
            }
        }
    }

    void a_deleted_profile_does_not_come_back()
    {
        const auto state = make_full_state(product::melo_120);
        const QByteArray macros = get_profile(*state, 4).parts["macros"];
        delete_profile(*state, 4);
        QVERIFY(get_text(state->m_game_file_names[4].path[4]).isEmpty()); // the monitor watches for all five
        insert_profile(*state, 4);
        QVERIFY(get_profile(*state, 4).parts["macros"] != macros);
        QVERIFY(get_profile(*state, 4).picture.isNull());
    }

    void the_users_own_equalizer_goes_with_its_profile()
    {
        constexpr int type = product::tobu_orva, shooter = 1, own = 11;
        const auto state = make_product_state(type);
        const product_value &preset = *state->find_value("eq_preset"), &gain = *state->find_value("band_3");
        gain.set(1, -12);
        const QByteArray before = state->write_answer();
        preset.set(1, shooter);
        QCOMPARE(gain.get(1), 10);
        preset.set(1, own);
        QCOMPARE(state->write_answer(), before); // there is nothing to apply after a look

        preset.set(1, shooter);
        move_profile(*state, 1, 3);
        set_profile(*state, 0, *from_file(type, to_file(*state, 3)));
        QString gains;
        for (int profile = 0; profile < 5; ++profile) {
            preset.set(profile, own);
            gains += QString::number(gain.get(profile)) + ' ';
        }
        QCOMPARE(gains, "-12 1 1 -12 1 ");
    }

    void a_file_with_the_macros_of_all_profiles_gives_its_own()
    {
        constexpr int type = product::kaldor2_mini_air, number = 2;
        const auto state = make_full_state(type);
        const QByteArray own = get_profile(*state, number).parts["macros"];
        const QByteArray other = get_profile(*state, 0).parts["macros"];
        QByteArray file = to_file(*state, number);
        QCOMPARE(file.count(write_all(quint32(1)) + own), 1);
        file.replace(write_all(quint32(1)) + own, write_all(quint32(4)) + other + other + own + other);

        const auto read = from_file(type, file);
        QVERIFY(read && read->parts["macros"] == own);
        QVERIFY(!from_file(type, file + 'x') && !from_file(type, file.chopped(1)));
    }

    void only_a_whole_file_of_a_like_product_is_taken()
    {
        using namespace product;
        const auto fits = [](int from, int to) {
            return from_file(to, to_file(*make_full_state(from), 0)).has_value();
        };
        QVERIFY(fits(halm_gray, halm_white) && fits(kaldor_orva, kaldor_100_orva));
        QVERIFY(!fits(vask_emp, vask_nuvo_vizor) && !fits(vambo, melo_120));
        QVERIFY(
            !fits(vask_orva, vask_orva_16k) && !fits(kaldor_tkl, kaldor_orva) && !fits(melo_100, melo_120));

        const QByteArray whole = to_file(*make_full_state(melo_120), 0);
        for (int size = 0; size < whole.size(); size += size < 3200 ? 3 : 211)
            QVERIFY2(!from_file(melo_120, whole.left(size)), qPrintable(QString::number(size)));
        QVERIFY(!from_file(melo_120, whole.chopped(1)) && !from_file(melo_120, whole + 'x'));

        // Whatever is taken leaves a state that the monitor can read.
        const auto state = make_product_state(melo_120);
        for (int at = 2680; at < 3200; ++at)
            if (const auto read = from_file(melo_120, QByteArray(whole).replace(at, 4, "\xFF\xFF\xFF\xF0"))) {
                set_profile(*state, 2, *read);
                QVERIFY(make_product_state(melo_120)->read(state->write()));
            }
    }
};

QTEST_MAIN(state_profiles_test)
#include "state_profiles_test.moc"
