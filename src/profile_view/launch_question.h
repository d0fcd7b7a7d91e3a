#pragma once

#include "kit/popup_frame.h"

// Shows what the keys of a profile from outside would start, and asks whether to import that with the rest.
// It runs beside its caller and ends with its parent.
class launch_question final : public popup_frame
{
    Q_OBJECT
public:
    launch_question(QWidget *parent, QStringList launches);

signals:
    void answered(bool with_launches); // not when the user wants nothing of the profile
};

QString make_visible(const QString &text); // writes characters that cannot be seen as numbers
