#pragma once

#include "contracts/audio_driver.h"
#include "contracts/audio_parameters.h"
#include "foundation/listener.h"
#include "platform/program_link.h"

#include <QTimer>

#include <map>

// The monitor's side of the talk with the audio-driver program. The program serves one headset at a time, its
// target: parameters wait until it has acknowledged theirs. A program that starts anew is told them all
// again.
class waves_driver_c final : public QObject,
                             public waves_driver_i,
                             public waves_control_i,
                             public listener_mgr_i
{
public:
    waves_driver_c();
    ~waves_driver_c() override;

    void *query_interface(const guid &id) override
    {
        return find_interface<waves_driver_i, waves_control_i, listener_mgr_i>(this, id);
    }
    void release() override { delete this; }
    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }

    bool start_driver_app() override;
    bool is_connected() override { return m_status != ADS_UNKNOWN; }
    int driver_status() override { return m_status; }
    void request_install() override
    {
        m_link.send({waves_link::control, waves_link::status, waves_link::install, {}});
    }
    void request_uninstall() override
    {
        m_link.send({waves_link::control, waves_link::status, waves_link::uninstall, {}});
    }
    void set_parameter_delayed(const QString &target, const audio_parameter &parameter, int delay) override;

private:
    struct wish {
        QString target;
        audio_parameter parameter;
        int delay;
        enum { waiting, due, sent } stage = waiting;
    };

    void greet();
    void on_message(const link_message &message);
    void send_what_is_due();

    program_link m_link{waves_link::monitor, waves_link::program};
    listener_list m_listeners;
    int m_status = ADS_UNKNOWN;
    QString m_target;
    bool m_is_target_acknowledged = true;
    std::vector<wish> m_wishes;
    std::map<int, QTimer> m_delays;
};
