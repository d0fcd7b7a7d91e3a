#pragma once

#include "profile_view/shown_profile.h"

#include <functional>

class QFileDialog;

// The dialogs here run beside their caller, and end with their parent.

QFileDialog *make_file_dialog(
    QWidget *parent, const QString &caption, const QString &folder, const QString &filter); // for show()
void close_file_dialogs(QWidget *parent); // and the questions that follow them
// Shows a message once the dialog is closed; %1 in it stands for the file's name.
void refuse_file(const QString &path, const QString &why);

// A failure leaves the old file.
void export_profile_file(QWidget *parent, const shown_profile &profile);

// Hands on the stream of a whole profile that the product can use. Any other file is named in a message. What
// its keys would start comes along only when the user has seen it and agreed.
void choose_profile_file(QWidget *parent, int product_type, std::function<void(QIODevice &stream)> take);
