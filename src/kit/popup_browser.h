#pragma once

#include "foundation/form_base.h"

#include <QTimer>

class QPushButton;
class QTextBrowser;

// A header that unfolds a text below itself, and folds it away again. Its height follows, so a layout around
// it moves along. Links lead to the web or to mail, nowhere else.
class CPopup_Browser final : public QWidget, public form_base_c
{
public:
    explicit CPopup_Browser(int header_height);

    QPushButton &header() const { return *m_header; }
    QTextBrowser &browser() const { return *m_browser; }
    QWidget &middle_panel() const { return *m_panel; } // between both, for widgets of the caller
    void set_line_offset(int height); // of the middle panel

    void load_file(const QString &path); // one that cannot be read changes nothing

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    int open_height() const;
    void follow_text();
    void step();

    QPushButton *m_header;
    QWidget *m_panel;
    QTextBrowser *m_browser;
    QTimer m_steps;
};
