#pragma once

#include "foundation/form_base.h"

#include <QDialog>

// A message with an OK button. Returns when the user has closed it.
void show_message(const QString &title, const QString &message);

// Returns at once: the message stands above whatever the user works in, and he goes on typing there.
void show_message_above_all(const QString &title, const QString &message);

class message_box final : public QDialog, public form_base_c
{
    Q_OBJECT
public:
    message_box(const QString &title, const QString &message);
};
