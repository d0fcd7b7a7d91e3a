#pragma once

#include "foundation/form_base.h"

#include <QDialog>

namespace Ui
{
class update_message;
}

// The module's one message box: a title, a text, OK and perhaps CANCEL.
class update_message final : public QDialog, public form_base_c
{
public:
    enum kind { warning, prerequisite, result };

    update_message(kind shown, QWidget *owner);
    ~update_message() override;

    // Returns at once, while the message stays.
    void open_message(const QString &title, const QString &words, bool with_cancel = false);
    bool show_message(const QString &title, const QString &words, bool with_cancel); // true after OK

private:
    const std::unique_ptr<Ui::update_message> m_form;
};

QString in_accent(const QString &words); // as rich text
