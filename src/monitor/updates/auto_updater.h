#pragma once

#include "monitor/base/service_host.h"
#include "monitor/updates/package_download.h"
#include "platform/network.h"
#include "updates/web_service.h"

// Asks the maker's service for newer versions, and downloads them when the user wants that. Installing is
// left to the configuration program, which hears of every step.
class auto_updater_c final : public QObject
{
    Q_OBJECT
public:
    auto_updater_c(service_host &host, web_access &web, const web_service &service,
        std::function<bool()> needs_audio_driver);
    ~auto_updater_c() override;

    void start_auto_search(bool may_notify); // in a moment: wishes until then make one search
    void auto_search_if_enabled();
    void on_settings_changed();
    void start_download();
    void cancel_download();

private:
    struct options {
        bool searches, downloads, notifies, is_offline;
        static options read();
    };

    void follow_options();
    void search();
    bool is_online();
    void look_up_host(const char *step, const std::function<void()> &then);
    void send_query();
    bool take_reply(const QByteArray &body, int language);
    void on_search_done();
    update_interest get_interest() const;
    QVector<update_item_t> collect_updatable_items() const;
    bool has_pending_updates() const;
    void download();
    void end_download(monitor_command news, const QByteArray &detail = {});
    void tell_gui(monitor_command news) { m_host.kernel.send_data(IPC_GUI, news, {}); }

    service_host &m_host;
    web_access &m_web;
    const bool m_is_development; // "test.ini" lies in the update folder
    const QString m_address;
    const std::function<bool()> m_needs_audio_driver;
    options m_options = options::read();
    bool m_may_notify = true;
    bool m_wants_download = false; // while the host is looked up
    QTimer m_delay;
    QTimer m_six_hours;
    network_watcher m_network;
    QMap<int, update_item_t> m_items; // by product type
    package_download *m_download = nullptr;
};
