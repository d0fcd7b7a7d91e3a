#include "gui/settings/support_form.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/ui_text.h"
#include "gui/settings/settings_form.h"
#include "kit/message_box.h"
#include "ui_support_form.h"
#include "updates/web_service.h"

#include <QNetworkReply>
#include <QTimer>

namespace
{
class support_form final : public settings_form<Ui::CSupport>
{
public:
    support_form(settings_host &host, const QString &address)
        : m_host(host)
        , m_address(address)
    {
        m_form.product_row->insertWidget(1, make_product_chooser(host, m_product));
        connect(m_form.ed_message, &QPlainTextEdit::textChanged, this, &support_form::limit_message);
        connect(m_form.bt_send, &QPushButton::clicked, this, &support_form::send);
        attach_to_host(this);
    }

private:
    void limit_message()
    {
        constexpr int longest = 5000;
        if (const QString text = m_form.ed_message->toPlainText(); text.size() > longest) {
            m_form.ed_message->setPlainText(text.left(longest));
            m_form.ed_message->moveCursor(QTextCursor::End);
        }
    }

    void send()
    {
        // The service expects a short number to be filled up at its right.
        const QString product =
            QString::number(global_func_c::get_pid(m_product), 16).leftJustified(4, '0').toUpper();
        const QByteArray body = "Product=" + product.toLatin1()
            + "&Name=" + QUrl::toPercentEncoding(m_form.ed_name->text())
            + "&Email=" + QUrl::toPercentEncoding(m_form.ed_email->text())
            + "&Message=" + QUrl::toPercentEncoding(m_form.ed_message->toPlainText());
        const QString url = m_address + "/plexa1/form/" + get_language_code(m_host.language());
        write_log(QString("Send the support URL: %1 \ncmd: Product=%2").arg(url, product), false);

        m_form.bt_send->setEnabled(false);
        setCursor(Qt::BusyCursor);
        QNetworkReply *reply = m_web->post(make_form_request(url), body);
        limit_answer(*reply);
        connect(reply, &QNetworkReply::finished, this, [this, reply] {
            reply->deleteLater();
            show_answer(reply->error() ? 0 : reply->readAll().trimmed().toInt());
        });
    }

    // The texts stand in the order of the service's answers: 1 is success, 2 to 7 name what is wrong.
    void show_answer(int answer)
    {
        constexpr int title = 3599, send_failed = 3600, success = 1, last_answer = 7;
        unsetCursor();
        m_form.bt_send->setEnabled(true);
        if (answer == success) {
            m_form.ed_name->clear();
            m_form.ed_email->clear();
            m_form.ed_message->clear();
        }
        const int text = send_failed + (answer >= success && answer <= last_answer ? answer : 0);
        QTimer::singleShot(0, this, [text] { show_message(get_ui_text(title), get_ui_text(text)); });
    }

    settings_host &m_host;
    const QString m_address;
    int m_product = 0;
    web_access m_web;
};
} // namespace

QWidget *make_support_form(settings_host &host, const QString &address)
{
    return new support_form(host, address);
}
