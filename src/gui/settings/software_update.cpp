#include "gui/settings/software_update.h"

#include "foundation/log.h"
#include "gui/settings/firmware_wait.h"
#include "gui/settings/hand_over.h"
#include "platform/clock.h"
#include "platform/processes.h"
#include "updates/update_list.h"
#include "updates/update_options.h"

#include <QtConcurrent>

namespace
{
constexpr int update_title = 443, notice_title = 370;

bool needs_download(const update_entry &entry)
{
    const int current = global_func_c::get_product_version(entry.type).toInt();
    if (!entry.type || current >= entry.latest_version || entry.file_version > entry.latest_version)
        return false;
    write_log(
        QString("section = %1\nlastest_ver = %2\nfile_ver = %3\nfile = %4\ncdn = %5\ncurrent_ver = %6")
            .arg(entry.alias, QString::number(entry.latest_version), QString::number(entry.file_version),
                entry.file, QString::number(entry.is_offered), QString::number(current)),
        false);
    write_log(entry.is_downloaded() ? "Downloaded file is ready."
            : entry.file_version == entry.latest_version
            ? "Can't find download file, need download, file = " + entry.package()
            : "There are newer version than existing file, need re-download, product:"
                + global_func_c::get_disp_name(entry.type),
        false);
    return !entry.is_downloaded();
}
} // namespace

software_update::software_update(settings_host &host)
    : m_host(host)
{
    connect(&host, &settings_host::told, this, &software_update::on_news);
    connect(
        &m_hand_over, &QFutureWatcherBase::finished, this, [this] { on_handed_over(m_hand_over.result()); });
}

software_update::~software_update()
{
    m_hand_over.waitForFinished();
}

void software_update::set_state(state_e state, qint64 done, qint64 total)
{
    m_state = state;
    m_done = done;
    m_total = total;
    emit changed();
}

void software_update::decide()
{
    const QVector<update_entry> entries = has_update_list() ? read_update_list() : QVector<update_entry>();
    if (!m_found_nothing && std::ranges::any_of(entries, &update_entry::is_offered)
        && std::ranges::any_of(entries, needs_download))
        set_state(download_offered);
    else
        set_state(std::ranges::any_of(entries, &update_entry::is_downloaded) ? install_offered : up_to_date);
}

void software_update::look_at_files()
{
    if (m_state == up_to_date || m_state == download_offered || m_state == install_offered)
        decide();
}

void software_update::search()
{
    m_is_searching = m_host.send_command(CSC_START_SEARCH_UPDATE);
    emit changed();
}

void software_update::download()
{
    constexpr qint64 least_megabytes = 500;
    if (const qint64 free = get_free_megabytes(); free < least_megabytes) {
        write_log(QString("Not enough storage, availabe space  = %1 MB").arg(free));
        emit failed(update_title, get_failure_text(update_failure::disk_full));
    } else if (m_host.send_command(CSC_START_DOWNLOAD_UPDATE)) {
        set_state(downloading);
    }
}

void software_update::cancel()
{
    if (m_host.send_command(CSC_CANCEL_DOWNLOAD_UPDATE))
        set_state(cancelling, m_done, m_total);
}

void software_update::on_news(settings_news news, const QByteArray &data)
{
    if (m_state == installing || news == settings_news::faq_refreshed)
        return;
    qint64 received = 0, total = 0;
    auto failure = qint32(update_failure::incomplete);
    const auto end = [this](int title = 0, int text = 0) {
        m_is_searching = false;
        decide();
        if (text)
            emit failed(title, text);
    };
    switch (news) {
    case settings_news::download_progress:
        read_all(data, received, total);
        write_log(QString("Auto update : set_download_progress total %1, value %2").arg(total).arg(received),
            false);
        return set_state(m_state == cancelling ? cancelling : downloading, received, total);
    case settings_news::download_finished:
        write_log(QString("Auto update : set_download_finish total %1").arg(m_total));
        return end();
    case settings_news::download_cancelled:
        write_log("Auto update : set_download_cancel");
        return end();
    case settings_news::search_finished:
        m_found_nothing = data.startsWith(write_all(qint32(0)));
        m_is_searching = false;
        write_setting_later(suite_option::file(), option::last_search, QDateTime::currentDateTime());
        look_at_files();
        return emit searched();
    case settings_news::server_unreachable:
        return end(update_title, 446);
    case settings_news::download_failed:
        read_all(data, failure);
        return end(notice_title, get_failure_text(update_failure(failure)));
    case settings_news::download_host_failed:
        return end(update_title, 444);
    case settings_news::offline:
        return end(notice_title, 445);
    case settings_news::faq_refreshed:
        return;
    }
}

void software_update::install()
{
    if (m_state != install_offered || must_wait_for_firmware())
        return;
    if (const update_failure failure = check_space_for_install(); failure != update_failure::none)
        return on_handed_over(failure);
    write_log("User start upgrade progress");
    set_state(installing);
    write_log("Start upgrade thread.");
    m_hand_over.setFuture(QtConcurrent::run([this] {
        return hand_over_to_installer([this](int done, int total) {
            QMetaObject::invokeMethod(this, [=, this] { set_state(installing, done, total); });
        });
    }));
}

// An installer that has started ends this program. Should it give up before that, the user may try again.
void software_update::on_handed_over(update_failure failure)
{
    if (failure == update_failure::none)
        return watch_installer();
    m_found_nothing = false; // a bad package is gone, and can be fetched again
    decide();
    emit failed(update_title, get_failure_text(failure));
}

void software_update::watch_installer()
{
    call_after(1000, this, [this] {
        if (is_process_running("patchrunner"))
            watch_installer();
        else
            on_handed_over(update_failure::not_started);
    });
}
