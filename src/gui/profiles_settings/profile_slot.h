#pragma once

#include "profile_view/shown_profile.h"

#include <QAbstractButton>

class QPushButton;
class profile_name_edit;
class profile_picture_button;

// One of the five places of the profile bar: picture, caption, name, and the arrow of its menu. Without a
// profile it keeps its room and shows nothing. Pressing it chooses the profile.
class profile_slot final : public QAbstractButton
{
    Q_OBJECT
public:
    explicit profile_slot(int index);

    void show_profile(const shown_profile &profile, bool is_current);
    void set_menu_open(bool is_open);
    QWidget *arrow() const;

signals:
    void menu_wanted();

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    const char *look() const;

    const int m_index;
    profile_picture_button *m_picture;
    profile_name_edit *m_name;
    QPushButton *m_arrow;
    bool m_is_current = false;
};
