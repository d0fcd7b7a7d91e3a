#include "monitor/tray_program.h"
#include "persistence/suite_settings.h"
#include "platform/input.h"
#include "platform/processes.h"
#include "simulated/system.h"
#include "tests/monitor/served_product.h"

#include <QDBusConnection>
#include <QDBusContext>
#include <QDBusInterface>
#include <QDBusMetaType>
#include <QDBusReply>

#include "tests/monitor/icon_panel.h"

// One entry of a menu on the session bus, with those below it.
struct menu_entry {
    int id = 0;
    QVariantMap properties;
    QVariantList children;
};
Q_DECLARE_METATYPE(menu_entry)

static const QDBusArgument &operator>>(const QDBusArgument &in, menu_entry &entry)
{
    in.beginStructure();
    in >> entry.id >> entry.properties >> entry.children;
    in.endStructure();
    return in;
}

static QDBusArgument &operator<<(QDBusArgument &out, const menu_entry &entry)
{
    out.beginStructure();
    out << entry.id << entry.properties << entry.children;
    out.endStructure();
    return out;
}

// The notification area of a desktop.
class notification_area final : public QObject, protected QDBusContext
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.kde.StatusNotifierWatcher")
    Q_PROPERTY(bool IsStatusNotifierHostRegistered READ is_there)
    Q_PROPERTY(int ProtocolVersion READ version)
public:
    notification_area()
    {
        QDBusConnection bus = QDBusConnection::sessionBus();
        bus.registerObject("/StatusNotifierWatcher", this,
            QDBusConnection::ExportAllSlots | QDBusConnection::ExportAllProperties);
        bus.registerService("org.kde.StatusNotifierWatcher");
    }
    ~notification_area() { QDBusConnection::sessionBus().unregisterService("org.kde.StatusNotifierWatcher"); }

    bool is_there() const { return true; }
    int version() const { return 0; }

    QVariant about_icon(const char *property) const
    {
        return QDBusInterface(icon, "/StatusNotifierItem", "org.kde.StatusNotifierItem").property(property);
    }

    QString tool_tip() const
    {
        QDBusInterface properties(icon, "/StatusNotifierItem", "org.freedesktop.DBus.Properties");
        const QDBusReply<QVariant> tip = properties.call("Get", "org.kde.StatusNotifierItem", "ToolTip");
        if (!tip.isValid())
            return {};
        const auto parts = tip.value().value<QDBusArgument>();
        QString name, title;
        parts.beginStructure();
        parts >> name;
        parts.asVariant(); // pictures
        parts >> title;
        return title;
    }

    bool has_picture() const
    {
        QDBusInterface properties(icon, "/StatusNotifierItem", "org.freedesktop.DBus.Properties");
        const QDBusReply<QVariant> sizes = properties.call("Get", "org.kde.StatusNotifierItem", "IconPixmap");
        const auto pictures = sizes.value().value<QDBusArgument>();
        int width = 0;
        pictures.beginArray();
        pictures.beginStructure();
        pictures >> width;
        return width > 0;
    }

    QDBusInterface menu() const { return QDBusInterface(icon, "/MenuBar", "com.canonical.dbusmenu"); }

    QMap<QString, int> menu_entries() const // their numbers by what the user reads
    {
        const QDBusMessage answer = menu().call("GetLayout", 0, -1, QStringList());
        QMap<QString, int> entries;
        for (const QVariant &child : qdbus_cast<menu_entry>(answer.arguments().value(1)).children) {
            const auto entry = qdbus_cast<menu_entry>(child);
            entries[entry.properties["label"].toString()] = entry.id;
        }
        return entries;
    }

    QString icon; // the program that shows one

public slots:
    void RegisterStatusNotifierItem(const QString &service) { icon = service; }
};

class tray_icon_test : public QObject
{
    Q_OBJECT
    static constexpr int german = 4;

private slots:
    void the_user_finds_the_monitor_by_its_icon()
    {
        qDBusRegisterMetaType<menu_entry>();
        global_func_c::init();
        simulated_system::instance();
        write_language_setting(german);
        notification_area area;
        running_monitor monitor;
        QTRY_VERIFY_WITH_TIMEOUT(!area.icon.isEmpty(), 20000);
        QCOMPARE(area.about_icon("Title").toString(), QString("Vexlor_Plexa_Monitor"));
        QVERIFY(area.has_picture());
        QTRY_COMPARE_WITH_TIMEOUT(
            area.menu_entries().keys(), QStringList({"Beenden", "Einstellungen"}), 20000);

        area.menu().call("Event", area.menu_entries()["Beenden"], "clicked",
            QVariant::fromValue(QDBusVariant("")), uint(0));
        QVERIFY(monitor.has_ended());
    }

    void a_click_on_the_icon_opens_the_menu_and_its_first_entry_the_window()
    {
        const QRect place(800, 400, 24, 24);
        icon_panel panel(place);
        running_monitor monitor;
        QTRY_VERIFY_WITH_TIMEOUT(panel.has_icon(), 20000);
        const auto click = [](mouse_button button, const QPoint &point) {
            QCursor::setPos(point);
            (void)QCursor::pos(); // the button takes another way to the display: the pointer has to be there
            send_button(button, true);
            send_button(button, false);
        };
        click(mouse_button::right, place.center());
        QTRY_VERIFY_WITH_TIMEOUT(!panel.find_menu().isEmpty(), 20000);
        const QRect menu = panel.find_menu();
        click(mouse_button::left, {menu.center().x(), menu.top() + menu.height() / 4});
        const QString window = SUITE_FOLDER "/Vexlor_Plexa";
        QTRY_COMPARE_WITH_TIMEOUT(get_foreground_program().path, window, 60000);
        QVERIFY(panel.find_menu().isEmpty());
        QByteArray log; // a window that has not found its monitor yet does not end with it
        QTRY_VERIFY_WITH_TIMEOUT((log += monitor.process.readAll()).contains("send_datas_to_plexa"), 60000);
        QVERIFY(monitor.end());
        QTRY_VERIFY_WITH_TIMEOUT(!get_programs_with_windows().contains(window), 60000);
    }

    void a_panel_that_starts_late_shows_the_icon()
    {
        running_monitor monitor;
        QByteArray log;
        QTRY_VERIFY_WITH_TIMEOUT((log += monitor.process.readAll()).contains("init() 11"), 20000);
        notification_area area;
        QTRY_VERIFY_WITH_TIMEOUT(!area.icon.isEmpty(), 20000);
        QTRY_VERIFY(area.has_picture());
    }

    void a_mouse_shows_its_battery_in_an_icon_of_its_own()
    {
        notification_area area;
        served_product mouse("vask_pro_dongle");
        QTRY_VERIFY_WITH_TIMEOUT(!area.icon.isEmpty() && mouse.is_known(), 20000);
        const QString monitors = area.icon;
        mouse.set("icon_on", 1);
        QVERIFY(mouse.apply());
        QTRY_VERIFY_WITH_TIMEOUT(area.icon != monitors, 20000);
        mouse.twin->set_control("Battery", 57);
        QTRY_COMPARE_WITH_TIMEOUT(area.tool_tip(), "57%", 20000);
        QVERIFY(area.has_picture());
    }

    void a_headset_charges_until_its_cable_is_out()
    {
        notification_area area;
        write_language_setting(german);
        const auto cable = make_simulated<simulated_device>("ixu_air_headset");
        served_product headset("ixu_air");
        QTRY_VERIFY_WITH_TIMEOUT(!area.icon.isEmpty() && headset.is_known(), 20000);
        headset.set("icon_on", 1);
        QVERIFY(headset.apply());
        QTRY_COMPARE_WITH_TIMEOUT(area.tool_tip(), "100%", 20000);
        cable->plug();
        QTRY_COMPARE_WITH_TIMEOUT(area.tool_tip(), "Lädt", 20000);
        cable->unplug();
        QTRY_COMPARE_WITH_TIMEOUT(area.tool_tip(), "100%", 20000);
    }
};

QTEST_MAIN(tray_icon_test)
#include "tray_icon_test.moc"
