#pragma once

#include "utility/profile_manager/profile_row.h"

#include <QAbstractScrollArea>

#include <map>

// Where a dragged profile can go: between two others, or into the place of one.
enum class drop_place { none, gap, row };

// The profiles of the device, or the stored ones, one below the other. Only those get a row that have been in
// sight: a user may keep hundreds.
class profile_list final : public QAbstractScrollArea
{
    Q_OBJECT
public:
    static constexpr int row_step = profile_row::row_height + 1;

    explicit profile_list(const char *name);

    void show_profiles(const QVector<shown_profile> &profiles, bool can_remove);
    void scroll_to_end();

    // For a dragged row: the gap or row nearest to a point of the screen, -1 outside the list; and its mark.
    int find_place(const QPoint &global, drop_place kind) const;
    void mark_place(int place, drop_place kind = drop_place::none);

signals:
    void row_made(profile_row *row);

protected:
    void resizeEvent(QResizeEvent *) override { arrange(); }
    void showEvent(QShowEvent *) override { arrange(); }
    void scrollContentsBy(int, int) override { arrange(); }

private:
    void arrange();

    QVector<shown_profile> m_profiles;
    bool m_can_remove = false;
    std::map<int, profile_row *> m_rows;
    QWidget *m_mark;
};
