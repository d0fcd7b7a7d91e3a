#include "monitor/services/long_warning.h"

#include "foundation/product_types.h"
#include "persistence/product_notes.h"
#include "ui_warning_long_msg.h"

#include <QTimer>

static QString as_link(const QString &address)
{
    return QString("<a href=\"%1\" style=\"color:#65c3f7\">%1</a>").arg(address.toHtmlEscaped());
}

void long_warning_notice::show(const long_warning &texts)
{
    if (m_frame)
        return;
    m_frame = new popup_frame;
    m_frame->setWindowFlag(Qt::WindowStaysOnTopHint);
    m_frame->set_buttons(true, false);

    auto *content = new QWidget(m_frame);
    Ui::warning_long_msg_fm_c form;
    form.setupUi(content);
    form.lb_comment->setText(texts.first_text.trimmed());
    form.lb_link_1->setText(as_link(texts.first_link));
    form.lb_comment_2->setText(texts.second_text);
    form.lb_link_2->setText(as_link(texts.second_link));
    form.cb_dismiss->setText(texts.check_text);

    QObject::connect(m_frame, &QDialog::finished, m_frame, [frame = m_frame, box = form.cb_dismiss] {
        product_notes(product::vask_xp_air).set_later(notes::macro_warning_dismissed, box->isChecked());
        frame->deleteLater();
    });
    QTimer::singleShot(
        0, m_frame, [frame = m_frame, content, title = texts.title] { frame->run(content, title); });
}

// The user has not answered, so nothing is kept.
void long_warning_notice::close()
{
    if (!m_frame)
        return;
    m_frame->hide();
    std::exchange(m_frame, nullptr)->deleteLater();
}
