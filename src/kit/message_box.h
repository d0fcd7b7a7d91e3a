#pragma once

#include "foundation/form_base.h"

#include <QDialog>

#include <functional>

// A message with an OK button. Returns when the user has closed it, or when it is no longer true.
void show_message(
    const QString &title, const QString &message, const std::function<bool()> &is_outdated = {});

// Returns at once: the message stands above whatever the user works in, and he goes on typing there.
void show_message_above_all(const QString &title, const QString &message);

class message_box final : public QDialog, public form_base_c
{
    Q_OBJECT
public:
    message_box(const QString &title, const QString &message);
};
