#pragma once

#include "foundation/form_base.h"

#include <QDialog>

// A message with an OK button. Returns when the user has closed it.
void show_message(const QString &title, const QString &message);

class message_box final : public QDialog, public form_base_c
{
    Q_OBJECT
public:
    message_box(const QString &title, const QString &message);
};
