#include "dormant/gui/debug_window.h"

#include "ui_debug_window.h"

static debug_window_fm_c *the_window = nullptr;

// Messages come from any thread.
void debug_message_handler(QtMsgType type, const QMessageLogContext &, const QString &text)
{
    if (type == QtInfoMsg && the_window)
        QMetaObject::invokeMethod(
            the_window, [text] { the_window->add_line(text); }, Qt::AutoConnection);
}

debug_window_fm_c::debug_window_fm_c(const QString &title, QWidget *parent)
    : QWidget(parent)
    , m_ui(std::make_unique<Ui::debug_window>())
{
    m_ui->setupUi(this);
    setWindowTitle(title);
    the_window = this;
    m_handler_before = qInstallMessageHandler(debug_message_handler);
}

debug_window_fm_c::~debug_window_fm_c()
{
    qInstallMessageHandler(m_handler_before);
    the_window = nullptr;
}

void debug_window_fm_c::add_line(const QString &text)
{
    if (isVisible() && m_ui->rb_start->isChecked())
        m_ui->plainTextEdit->appendPlainText(text);
}

void debug_window_fm_c::on_btn_clear_clicked()
{
    m_ui->plainTextEdit->clear();
}
