#pragma once

#include "kit/popup_frame.h"

#include <QLabel>
#include <QPushButton>

class QHBoxLayout;

// A title and a text above buttons, in a pop-up of the monitor that does not hold its caller up.
class notice_form : public popup_frame
{
protected:
    explicit notice_form(const char *name); // also the context of its translations

    QString translated(const char *english) const;
    QPushButton *add_button(const char *name, const char *caption);
    void set_texts(const QString &title, const QString &comment);
    void open_notice(); // after the texts and the buttons

private:
    QWidget *const m_content;
    QLabel *const m_title, *const m_comment;
    QHBoxLayout *const m_buttons;
};
