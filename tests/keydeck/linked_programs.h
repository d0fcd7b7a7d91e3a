#pragma once

#include "keydeck/core/manager.h"
#include "keydeck/services/app_client.h"
#include "keydeck/services/setup_page.h"
#include "kit/message_box.h"

#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QtTest>

#define WAIT_FOR(condition) QTRY_VERIFY_WITH_TIMEOUT(condition, 30000)

struct keyboard final : keydeck_listener_i {
    void *query_interface(const guid &) override { return nullptr; }
    void release() override { }
    void on_skf_value_changed(int, int) override { }
    void on_skf_color_changed(int, QColor) override { }
    void on_skf_color_setting_changed(int, QColor) override { }
};

inline manager_parts with_clients()
{
    const auto secrets = std::make_shared<secret_store>();
    manager_parts parts;
    parts.apps.emplace_back(create_discord_c(secrets));
    parts.apps.emplace_back(create_obs_c(secrets));
    return parts;
}

// Monitor and window, with a key for each function.
struct suite {
    suite()
    {
        for (const int function : {SKF_INSTANT_CALL, SKF_INSTANT_MSG, SKF_STREAMING})
            monitor.add_key(function, &board);
        (void)QTest::qWaitFor([this] { return plexa.knows_settings(); }, 30000);
    }

    bool is_lit(int function) { return monitor.get_active_map()[function]; }
    void tap(int function)
    {
        monitor.set_function_value(function, 1, &board);
        monitor.set_function_value(function, 0, &board);
    }
    third_party_app_base_c &client(int app)
    {
        return *static_cast<third_party_app_base_c *>(plexa.find_app(app));
    }

    keyboard board;
    keydeck_mgr_c monitor{SK_MONITOR, with_clients()};
    keydeck_mgr_c plexa{SK_PLEXA, with_clients()};
};

// Closes what the user is told, and keeps the words.
struct message_reader {
    message_reader()
    {
        QObject::connect(&closer, &QTimer::timeout, [this] {
            if (auto *box = qobject_cast<message_box *>(QApplication::activeModalWidget())) {
                for (const QLabel *label : box->findChildren<QLabel *>())
                    messages += label->text();
                box->accept();
            }
        });
        closer.start(20);
    }

    QStringList messages;
    QTimer closer;
};

inline void enter(setup_page &page, const QMap<QString, QString> &fields)
{
    for (auto field = fields.begin(); field != fields.end(); ++field)
        page.findChild<QLineEdit *>(field.key())->setText(*field);
    page.findChild<QPushButton *>("btn_connect")->click();
}
