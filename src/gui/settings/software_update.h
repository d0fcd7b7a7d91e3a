#pragma once

#include "gui/settings/settings_host.h"
#include "updates/update_failure.h"

#include <QFutureWatcher>

#include <optional>

// How far the update of the software has come. The monitor searches and downloads; this follows it, also
// while the settings dialog is closed, and hands the packages to the installer.
class software_update final : public QObject
{
    Q_OBJECT
public:
    enum state_e { up_to_date, download_offered, downloading, cancelling, install_offered, installing };

    explicit software_update(settings_host &host);
    ~software_update() override;

    state_e state() const { return m_state; }
    bool is_searching() const { return m_is_searching; } // at the user's wish
    bool has_offer() const { return m_state != up_to_date; }
    qint64 done() const { return m_done; } // bytes while downloading, packages while installing
    qint64 total() const { return m_total; }

    void look_at_files(); // others change them, too
    void search();
    void download();
    void cancel();
    void install();

signals:
    void changed();
    void searched();
    void failed(int title, int text); // numbers of texts

private:
    void on_news(settings_news news, const QByteArray &data);
    void on_handed_over(update_failure failure);
    void set_state(state_e state, qint64 done = 0, qint64 total = 0);
    void watch_installer();
    void decide();

    settings_host &m_host;
    state_e m_state = up_to_date;
    bool m_is_searching = false;
    bool m_found_nothing = false; // the last search left nothing to download
    qint64 m_done = 0;
    qint64 m_total = 0;
    QFutureWatcher<update_failure> m_hand_over;
};
