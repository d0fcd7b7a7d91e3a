#include "dormant/devices/brel_labels.h"

#include "foundation/product_types.h"

#include <QtTest>

class brel_labels_test : public QObject
{
    Q_OBJECT

private slots:
    void buttons_are_named_after_what_they_do()
    {
        const struct {
            const char *entry;
            const char *label;
        } buttons[] = {{"000000", "Disabled"}, {"be0000", "System: Wake"}, {"890000", "Open document"},
            {"05063e", "Shift + Ctrl + F5"}, {"300000", "Reload"}, {"310000", "Twenty-four letters long"},
            {"310000", "Timer"}, {"310000", ""}, {"370000", "Lock-Aim 3200 DPI"},
            {"7c2003", "Lock-Aim 800 DPI"}, {"710000", "Sensitivity-5"}, {"7b0000", "Sensitivity5"},
            {"c30000", "Mine"}, {"380000", ""}, {"700000", ""}, {"c40000", ""}};
        constexpr int profile = 1, known_timer = 7;
        mouse_state brel(*find_mouse_model(product::brel_black));
        brel.m_profile.count = 5;
        for (int button = 0; button < int(std::size(buttons)); ++button)
            brel.m_buttons[profile].replace(3 + 3 * button, 3, QByteArray::fromHex(buttons[button].entry));
        brel.m_settings[profile].replace(15, 2, QByteArray::fromHex("800c"));
        strcpy(brel.m_macros[profile][4].member_name, "Reload");
        brel.m_button_timers[profile] = {{5, {.timer_id = known_timer}}, {6, {.timer_id = 99}}};
        set_text(brel.m_profile_datas[4].name, "Mine");
        timer_data_t timer = {};
        memcpy(timer.name, buttons[5].label, sizeof timer.name);

        const auto find_timer = [&](int id) { return id == known_timer ? &timer : nullptr; };
        for (int button = 0; button < int(std::size(buttons)); ++button)
            QCOMPARE(brel_button_label(brel, profile, button, find_timer), QString(buttons[button].label));
        QCOMPARE(brel_button_label(brel, 5, 0, find_timer), QString());
        QCOMPARE(brel_button_label(brel, 0, 40, find_timer), QString());
    }

    void kept_colours_have_a_number()
    {
        mouse_state brel(*find_mouse_model(product::brel_white));
        brel.m_custom_colors.replace(40, 8, QByteArray::fromHex("01ff0203 ff020399"));
        QCOMPARE(brel_color_index(brel, 255, 2, 3), 11);
        QCOMPARE(brel_color_index(brel, 0, 0, 0), 0);
        QCOMPARE(brel_color_index(brel, 3, 2, 255), -1);
    }
};

QTEST_MAIN(brel_labels_test)
#include "brel_labels_test.moc"
