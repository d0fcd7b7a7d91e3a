#include "dormant/gui/monitoring_page.h"

#include "contracts/agent_request.h"
#include "gui/settings/settings_form.h"
#include "gui/settings/settings_host.h"
#include "ui_monitoring_page.h"
#include "updates/update_options.h"

namespace
{
constexpr suite_option hardware_monitor = {"cpu_z", true};
constexpr suite_option actions_per_minute = {"actions_per_minute", true};
constexpr suite_option mistakes_per_hit = {"mistakes_per_hit", true};
constexpr suite_option mobile_app = {"show_mobile_app", true};

class monitoring_page final : public settings_form<Ui::CMonitor>
{
public:
    monitoring_page(settings_host &host, std::function<void(bool)> show_mobile_app)
        : m_host(host)
    {
        offer_statistic(m_form.ck_actions_per_minute, actions_per_minute, CSC_ACTIONS_PER_MINUTE_TOOGLE);
        offer_statistic(m_form.ck_mistakes_per_hit, mistakes_per_hit, CSC_MISTAKES_PER_HIT_TOOGLE);
        m_form.ck_cpu_z->setChecked(hardware_monitor.read());
        connect(m_form.ck_cpu_z, &QCheckBox::clicked, this, &monitoring_page::switch_hardware_monitor);
        m_form.ck_active_plexa_connect->setChecked(mobile_app.read());
        connect(m_form.ck_active_plexa_connect, &QCheckBox::clicked, this, [show_mobile_app](bool on) {
            mobile_app.write(on);
            show_mobile_app(on);
        });
        connect(m_form.bt_reset, &QPushButton::clicked, this,
            [this] { m_host.send_command(CSC_PLEXA_APP_RESET); });
        attach_to_host(this);
    }

private:
    void offer_statistic(QCheckBox *box, suite_option option, client_command toggle)
    {
        box->setChecked(option.read());
        connect(box, &QCheckBox::clicked, this, [=, this](bool on) {
            option.write(on);
            m_host.send_command(toggle);
        });
    }

    void switch_hardware_monitor(bool on)
    {
        if (ask_agent(on ? PK_ENABLE_HW_STATISTICS : PK_DISABLE_HW_STATISTICS))
            hardware_monitor.write(on);
        else
            m_form.ck_cpu_z->setChecked(!on);
    }

    settings_host &m_host;
};
} // namespace

QWidget *make_monitoring_page(settings_host &host, std::function<void(bool)> show_mobile_app)
{
    return new monitoring_page(host, std::move(show_mobile_app));
}
