#pragma once

#include <QWidget>

#include <memory>

namespace Ui
{
class debug_window;
}

// Shows Qt's information messages of a program, for its developers. There is at most one. The monitor would
// call its own "ORVA : Monitor debug message window". With MSC_OPEN_PLEXA_DEBUG_MSG_WINDOW it would open that
// of the configuration program, "ORVA : PLEXA debug message window".
class debug_window_fm_c final : public QWidget
{
    Q_OBJECT
public:
    explicit debug_window_fm_c(const QString &title, QWidget *parent = nullptr);
    ~debug_window_fm_c() override;

public slots:
    void on_btn_clear_clicked();

private:
    void add_line(const QString &text);
    friend void debug_message_handler(QtMsgType type, const QMessageLogContext &context, const QString &text);

    std::unique_ptr<Ui::debug_window> m_ui;
    QtMessageHandler m_handler_before;
};
