#pragma once

#include "profile_view/shown_profile.h"

#include <QWidget>

class QAbstractButton;
class QPushButton;

// The programs that select a profile, as small icons. The user ticks some and takes them out with the button
// beside them; while none is ticked, that button asks for a further one.
class program_strip final : public QWidget
{
    Q_OBJECT
public:
    explicit program_strip(const QString &button_name);

    void show_profile(const shown_profile &profile);
    void add_program(const QString &path);
    void browse(); // for a program that does not run

signals:
    void program_wanted();
    void edited();

private:
    void on_button();
    void show_button();
    QStringList unticked() const;

    shown_profile m_profile;
    QStringList m_paths;
    QVector<QAbstractButton *> m_icons; // made when a program needs one
    QPushButton *m_button;
};
