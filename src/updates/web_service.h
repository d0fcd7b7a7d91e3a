#pragma once

#include <QNetworkAccessManager>
#include <QNetworkRequest>

#include <memory>

// The maker's web service, as "web_service.ini" in the folder of the programs names it. The build writes that
// file from its settings; whoever can change it can change the programs, too.
struct web_service {
    QString address; // of updates, questions and support; empty when there is none
    QString development_address; // of updates for those who try them first
    QByteArray public_key; // Ed25519: packages are signed for it; empty when none is known

    static web_service of_installation(const QString &folder);
};

// Only HTTPS leaves this computer.
bool is_safe_address(const QUrl &address);

// Made when it is first needed: it takes a while, some memory and a thread.
class web_access
{
public:
    QNetworkAccessManager &operator*();
    QNetworkAccessManager *operator->() { return &**this; }

private:
    std::unique_ptr<QNetworkAccessManager> m_manager;
};

// A request that gives up when nothing arrives for half a minute. Redirections never lower its safety.
QNetworkRequest make_web_request(const QUrl &address);
QNetworkRequest make_form_request(const QUrl &address);

// An answer that is read in one piece is cancelled when it exceeds a megabyte or takes more than two minutes.
void limit_answer(QNetworkReply &reply);

// Whether the service can be tried: this computer is online, or plays the service itself.
bool is_way_open_to(const QUrl &address);
