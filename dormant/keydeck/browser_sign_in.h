#pragma once

#include "keydeck/services/app_client.h"
#include "keydeck/services/web_request.h"

#include <QTcpServer>

struct sign_in_row {
    const char *redirect_path;
    const char *scope;
    QList<quint16> ports; // tried first; else any free one
    bool has_secret_in_form; // else in the header
    int poll_period;
};

// The client of a web service to which the user signs in with his browser. The browser brings the code to a
// port on this computer, together with a random state that proves which sign-in it answers. The client's two
// values are the access token and the refresh token; its addresses are the settings of its group.
class browser_client : public third_party_app_base_c
{
public:
    browser_client(const app_row &app, const sign_in_row &sign_in, const shared_secrets &secrets);

    bool is_installed() override { return true; }
    void show_setup_dialog(int page) final { page == 0 ? start_authorize_procedure() : reset_settings(); }
    std::function<bool(const QString &)> open_in_browser;

protected:
    virtual void poll() = 0; // while signed in and wanted, and no question is open
    virtual void on_signed_in() { }
    void ask_service(const QString &path, const form_items &query, web_requests::headers headers,
        web_requests::listener hear);
    QString setting(const QString &key) const { return service_setting(row().group + ('/' + key)); }

private:
    void on_loaded() final;
    void connect_app() final;
    void disconnect_app() final;
    void authorize() final;
    void write_values(QDataStream &) const final { } // the tokens stay in the monitor
    void read_values(QDataStream &) final { }
    bool needs_program() const final { return false; }

    bool listen();
    void on_callback(QTcpSocket *browser);
    QString redirect() const;
    void refresh_tokens();
    form_items identity() const; // of the suite, towards the service
    void request_tokens(const form_items &form);

    const sign_in_row &m_sign_in;
    web_requests m_web;
    QTcpServer m_callback;
    quint16 m_port = 0;
    QString m_state; // of the sign-in that waits for its code
    QTimer m_poll;
    bool m_is_asking = false;
    bool m_has_fresh_token = false; // that the service has not accepted yet
};
