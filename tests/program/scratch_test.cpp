#include "persistence/settings.h"
#include "contracts/common_data.h"
#include "simulated/devices/pelto_keyboard.h"
#include "simulated/devices/pro_keyboard.h"
#include "simulated/devices/core_keyboard.h"
#include "simulated/devices/radio_mouse.h"
#include "simulated/devices/table_keyboard.h"
#include "simulated/devices/block_mouse.h"
#include "tests/program/key_desk.h"

class scratch_test : public QObject
{
    Q_OBJECT
    template <class Device> void sweep(const char *name, int key, const char *slot)
    {
        write_setting(global_func_c::get_product_setting_name(product::suite), "MigrationEnable", true);
        key_desk<Device> desk(name);
        key_user &user = desk.user;
        if (!desk.open_keys())
            return qWarning("%s not open", name);
        user.click(user.key(key)).play();
        QTest::qWait(200);
        auto *list = desk.window.template findChild<QTreeWidget *>("tree_wg");
        QStringList texts;
        const QStringList skip = {"HOTKEY", "RE-MAP KEY", "SUPER", "RECORD A MACRO", "NEW TIMER", "EDIT TIMERS", "OPEN PROGRAM", "OPEN DOCUMENT", "OPEN FOLDER", "OPEN WEBSITE", "CUSTOM DPI"};
        for (QTreeWidgetItemIterator it(list); *it; ++it)
            if ((*it)->parent() && !(*it)->isDisabled() && !skip.contains((*it)->text(0)))
                texts += (*it)->text(0);
        qInfo() << name << key << texts.size() << texts;
        for (const QString &text : texts) {
            const QString before = user.selected(slot);
            user.drag(text, {user.widget("CSelect_Key", slot)});
            user.play();
            if (key_user::dialog()) { qWarning() << name << text << "opened" << key_user::dialog()->objectName(); return; }
            if (!QTest::qWaitFor([&] { return user.selected(slot) == text; }, 700))
                qWarning() << name << key << text << "shows" << user.selected(slot) << "other" << user.selected("wd_primary") << "before" << before;
            else if (!QTest::qWaitFor([&] { return user.is_used(text); }, 500))
                qWarning() << name << key << text << "not marked";
        }
    }
private slots:
    void initTestCase() { prepare_suite(); }
    void all()
    {
        sweep<block_mouse>("vizor", 6, "wd_primary");
        sweep<table_keyboard>("vambo", 46, "wd_second");
        sweep<pro_keyboard>("kaldor2_max", 2, "wd_primary");
        sweep<pro_keyboard>("kaldor2_max", 46, "wd_second");
        sweep<radio_mouse>("xp_air", 6, "wd_second");
        sweep<pelto_keyboard>("pelto", 46, "wd_second");
    }
};
QTEST_MAIN(scratch_test)
#include "scratch_test.moc"
