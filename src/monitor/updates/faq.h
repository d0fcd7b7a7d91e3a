#pragma once

#include "foundation/log.h"
#include "monitor/base/service_host.h"
#include "updates/web_service.h"

// Fetches the frequently asked questions about the suite and the connected devices, in the user's language,
// and stores them for the settings dialog.
//
//     GET <address>/plexa1/faq/<language>/0000-2C48-...
//     {"2711": [{"Title": ..., "Question": ..., "Answer": ...}], "2C48": [...]}
class faq_c final : public QObject
{
public:
    faq_c(service_host &host, web_access &web, const QString &address);

    void start_delay_search(); // a later call puts it off

private:
    void request();
    void store(const QByteArray &reply, int language);
    void log(const QString &text) { m_log.write_log(text, false); }

    service_host &m_host;
    web_access &m_web;
    const QString m_address;
    CLog m_log;
    QTimer m_delay;
    QString m_last_url;
    int m_last_language = 0;
    qint64 m_last_wish = 0; // when a request was last due
};
