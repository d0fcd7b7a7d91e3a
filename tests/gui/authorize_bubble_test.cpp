#include "contracts/ctrl_center_kernel.h"
#include "contracts/smart_keys.h"
#include "gui/profiles_settings/authorize_bubble.h"
#include "kit/clickable_label.h"
#include "kit/host.h"
#include "kit/style.h"

#include <QtTest>

struct simulated_app final : third_party_app_function_i {
    simulated_app(int app_id, const QString &app_name, int app_state)
        : id(app_id)
        , name(app_name)
        , state(app_state)
    {
    }

    int id;
    QString name;
    int state;
    int starts = 0;

    void *query_interface(const guid &wanted) override
    {
        return find_interface<third_party_app_function_i>(this, wanted);
    }
    void release() override { }
    void set_mgr(keydeck_mgr_i *) override { }
    QString get_name() override { return name; }
    QString get_description() override { return {}; }
    bool is_installed() override { return true; }
    int get_app_id() override { return id; }
    int get_state() override { return state; }
    void start_authorize_procedure() override { ++starts; }
    QList<int> get_function_ids() override { return {}; }
    void write_state(QDataStream &) override { }
    void read_state(QDataStream &) override { }
    void on_message(keydeck_ipc_data_s) override { }
    bool start() override { return true; }
    void stop() override { }
    void show_setup_dialog(int) override { }
};

struct simulated_manager final : keydeck_mgr_i, keydeck_mgr_owner_i {
    QList<simulated_app *> apps;

    void *query_interface(const guid &id) override
    {
        return find_interface<keydeck_mgr_i, keydeck_mgr_owner_i>(this, id);
    }
    void release() override { }
    keydeck_mgr_i *keydeck_mgr() override { return this; }
    int get_app_count() override { return apps.size(); }
    third_party_app_function_i *get_app(int index) override { return apps[index]; }
    third_party_app_function_i *find_app(int id) override
    {
        for (simulated_app *app : apps)
            if (app->id == id)
                return app;
        return nullptr;
    }

    int get_side() override { return 2; }
    bool is_function_supported(int) override { return false; }
    void add_key(int, keydeck_listener_i *) override { }
    void remove_key(int, keydeck_listener_i *) override { }
    void remove_key_from_all(keydeck_listener_i *) override { }
    keydeck_function_i *get_function(int) override { return nullptr; }
    keydeck_effect_mgr_i *get_effect_mgr() override { return nullptr; }
    message_center_i *get_message_center() override { return nullptr; }
    QColor get_function_color(int) override { return {}; }
    QMap<int, bool> get_active_map() override { return {}; }
    void set_function_active(int, bool) override { }
    void reset_all_functions() override { }
    void reset_function(int) override { }
    void set_function_value(int, int, keydeck_listener_i *) override { }
    void send_message(keydeck_ipc_data_s) override { }
    void show_editor() override { }
    QList<third_party_app_function_i *> get_apps_for_function(int) override { return {}; }
    void on_peer_connected() override { }
    void on_mgr_message(keydeck_ipc_data_s) override { }
};

class authorize_bubble_test : public QObject
{
    Q_OBJECT

private slots:
    void waiting_services_are_offered_and_started()
    {
        load_style();
        simulated_app chat(4098, "Discord", 2), music(4096, "Spotify", 1), stream(4097, "Twitch Studio", 2);
        simulated_manager manager;
        comp_creator_c registry;
        registry.set_host(static_cast<keydeck_mgr_i *>(&manager));
        set_component_registry(&registry);
        const auto end = qScopeGuard([] { set_component_registry(nullptr); });

        QVERIFY(!keydeck_authorize_fm_c::has_apps_to_authorize());
        manager.apps = {&chat, &music, &stream};
        QVERIFY(keydeck_authorize_fm_c::has_apps_to_authorize());

        keydeck_authorize_fm_c bubble;
        bubble.show_popup(400, 100);
        QVERIFY(QTest::qWaitForWindowActive(&bubble));
        const auto links = bubble.findChildren<clickable_label_c *>();
        QCOMPARE(links.size(), 2);
        QTest::mousePress(links[1], Qt::LeftButton);
        QCOMPARE(chat.starts + music.starts, 0);
        QCOMPARE(stream.starts, 1);

        QWidget other; // the user turns to something else
        other.show();
        other.activateWindow();
        QTRY_VERIFY(!bubble.is_popup_shown());
    }
};

QTEST_MAIN(authorize_bubble_test)
#include "authorize_bubble_test.moc"
