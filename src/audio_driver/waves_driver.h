#pragma once

#include "contracts/audio_driver.h"
#include "foundation/listener.h"
#include "platform/program_link.h"

#include <QTimer>

#include <map>

// The suite's side of the talk with the audio-driver program; monitor and configuration program have one
// each. The program serves one headset at a time, its target: what is meant for another waits until it has
// acknowledged that one. A program that starts anew is told all parameters again.
class waves_driver_c final : public QObject, public waves_driver_i, public listener_mgr_i
{
public:
    explicit waves_driver_c(const waves_link::client &client);
    ~waves_driver_c() override;

    void *query_interface(const guid &id) override
    {
        return find_interface<waves_driver_i, listener_mgr_i>(this, id);
    }
    void release() override { delete this; }
    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }

    bool start_driver_app() override;
    bool is_connected() override { return m_has_answered; }
    int driver_status() override { return m_status; }
    void request_install() override { request(waves_link::install); }
    void request_uninstall() override { request(waves_link::uninstall); }
    QString audio_target() override { return m_target; }
    void set_audio_target(const QString &name) override;
    bool send_entry_lists(const QString &target, const QVector<waves_entry_list_t> &entries) override;
    bool set_parameters(const QString &target, const QVector<audio_parameter> &parameters) override;
    void set_parameter_delayed(const QString &target, const audio_parameter &parameter, int delay) override;

private:
    struct wish {
        audio_parameter parameter;
        int delay;
        enum { waiting, due, sent } stage;
    };
    struct headset {
        std::vector<wish> wishes;
        QVector<waves_entry_list_t> entries; // still to be sent

        bool has_something_due() const;
    };

    void greet();
    void request(waves_link::request what);
    void on_message(const link_message &message);
    void on_parameters(const QVector<audio_parameter> &parameters);
    void keep(const QString &target, const wish &newest);
    void end_delay(int delay);
    void send_what_is_due();
    template <class Record> void send_records(waves_link::code code, const QVector<Record> &records);

    const waves_link::client m_client;
    program_link m_link;
    listener_list m_listeners;
    std::optional<qint64> m_started_at; // ms
    bool m_has_answered = false;
    int m_status = ADS_UNKNOWN;
    QString m_target;
    QString m_wanted_target;
    QString m_acknowledged_target; // to which the answers belong
    std::map<QString, headset> m_headsets;
    std::map<int, QTimer> m_delays;
};
