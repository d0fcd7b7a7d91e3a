#pragma once

#include "contracts/monitor_services.h"
#include "monitor/updates/auto_updater.h"
#include "monitor/updates/faq.h"

class update_notify_fm_c;

// All that the monitor has to do with the maker's web service: it tells updater and questions when it is
// their turn, and leads the user from the notice to the update centre.
class update_service final : public QObject, public update_notice_i
{
public:
    update_service(service_host &host, std::function<bool()> needs_audio_driver);
    ~update_service() override;

    void *query_interface(const guid &id) override { return find_interface<update_notice_i>(this, id); }
    void release() override { delete this; }
    void show() override;

private:
    void on_command(client_command command, const char *log, const std::function<void()> &act);
    void search_for_devices();
    void open_update_center();

    service_host &m_host;
    const web_service m_service;
    web_access m_web;
    auto_updater_c m_updater;
    faq_c m_faq;
    QTimer m_devices_settled;
    std::unique_ptr<update_notify_fm_c> m_notice;
    bool m_is_open_update_pending = false; // until the configuration program is there
};
