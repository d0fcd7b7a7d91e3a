#pragma once

#include "profile_view/shown_profile.h"

#include <QLineEdit>
#include <QTimer>

constexpr int longest_profile_name = 12; // that can be typed

// The name of a profile, which also serves as that of its file. Only what the user types renames it: a longer
// name from elsewhere is shown cut, and stays whole. Left empty, it becomes the default name. The desktop
// profile has a mark behind it.
class profile_name_edit final : public QLineEdit
{
    Q_OBJECT
public:
    explicit profile_name_edit(const QString &object_name);

    void show_profile(const shown_profile &profile);

signals:
    void edited(); // when the user pauses or has finished: the device may leave before he does

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;

private:
    void show_desktop_mark(bool is_shown);
    void tell_edited();

    QAction *m_desktop_mark = nullptr;
    shown_profile m_profile;
    QString m_name; // as the profile has it
    QTimer m_pause;
};
