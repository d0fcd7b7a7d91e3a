#pragma once

#include "utility/profile_manager/profile_list.h"

#include <QTimer>

#include <functional>

class QLabel;

// The user drags a row by its free space to a place in either list. A picture of it follows the pointer.
class row_drag final : public QObject
{
    Q_OBJECT
public:
    using rule = std::function<drop_place(const shown_profile &dragged, bool on_device)>;

    row_drag(profile_list &on_device, profile_list &stored, rule place_for);

    void cancel();
    void set_locked(bool is_locked) { m_is_locked = is_locked; } // no drag starts meanwhile

signals:
    void dropped(shown_profile profile, bool on_device, int place); // also where there is none for it

protected:
    bool eventFilter(QObject *row, QEvent *event) override;

private:
    void follow(profile_row &row, const QPoint &global);
    void aim();
    void scroll_at_edge();

    profile_list &m_on_device;
    profile_list &m_stored;
    const rule m_place_for;
    shown_profile m_dragged; // empty while the button is up
    QPoint m_grip; // in the row
    QPoint m_pointer; // on the screen
    QPointer<QLabel> m_picture; // once it has moved
    profile_list *m_target = nullptr;
    int m_place = -1;
    bool m_is_locked = false;
    QTimer m_scrolling;
};
