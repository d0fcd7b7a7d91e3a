#include "monitor/updates/update_service.h"

#include "foundation/system_helpers.h"
#include "monitor/updates/update_notice.h"

update_service::update_service(service_host &host, std::function<bool()> needs_audio_driver)
    : m_host(host)
    , m_service(web_service::of_installation(get_app_dir()))
    , m_updater(host, m_web, m_service, std::move(needs_audio_driver))
    , m_faq(host, m_web, m_service.address)
{
    on_command(CSC_START_DOWNLOAD_UPDATE, "Prepare download data", [this] { m_updater.start_download(); });
    on_command(CSC_CANCEL_DOWNLOAD_UPDATE, "Cancel download data", [this] { m_updater.cancel_download(); });
    on_command(CSC_START_SEARCH_UPDATE, "Search update data", [this] { m_updater.start_auto_search(true); });
    on_command(CSC_UPDATE_SETTING_CHANGED, "Autoupdate parameter changed.",
        [this] { m_updater.on_settings_changed(); });

    m_devices_settled.setSingleShot(true);
    connect(&m_devices_settled, &QTimer::timeout, this, &update_service::search_for_devices);
    connect(&host, &service_host::device_list_sent, this, [this] { m_devices_settled.start(real_ms(1000)); });
    connect(&host, &service_host::language_changed, this, [this] {
        if (!m_service.address.isEmpty())
            m_updater.start_auto_search(false); // for the change logs
        m_faq.start_delay_search();
    });
    connect(&host, &service_host::gui_connected, this, [this] {
        if (std::exchange(m_is_open_update_pending, false))
            open_update_center();
    });
}

update_service::~update_service() = default;

void update_service::on_command(client_command command, const char *log, const std::function<void()> &act)
{
    m_host.clients.on_command(IPC_GUI, command, this, [=](const client_request &) {
        write_log(log);
        act();
    });
}

void update_service::search_for_devices()
{
    write_log("monitor_kernel_c::updater_timer_trigger");
    m_updater.auto_search_if_enabled();
    m_faq.start_delay_search();
    write_log("monitor_kernel_c::updater_timer_trigger finish.");
}

void update_service::show()
{
    if (!m_notice) {
        m_notice = std::make_unique<update_notify_fm_c>(&m_host.kernel);
        connect(m_notice.get(), &update_notify_fm_c::clicked, this, &update_service::open_update_center);
    }
    m_notice->show();
}

void update_service::open_update_center()
{
    m_is_open_update_pending = !m_host.clients.is_gui_connected();
    if (m_is_open_update_pending)
        m_host.kernel.open_plexa();
    else
        m_host.kernel.send_data(IPC_GUI, MSC_OPEN_UPDATE, {});
}
