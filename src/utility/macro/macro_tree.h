#pragma once

#include "utility/macro/macro_draft.h"

#include <QTreeWidget>

// The groups of a draft with their macros: the user unfolds, ticks, renames, adds and chooses them here.
class macro_tree final : public QTreeWidget
{
    Q_OBJECT
public:
    explicit macro_tree(QWidget *parent);

    void show_draft(macro_draft &draft);
    void refresh(); // after the draft has changed; ticks and open groups stay
    void search(const QString &text);
    void add_group();

    macro_draft::selection ticked() const { return m_ticked; }
    int chosen_macro() const { return m_chosen; } // its id, 0 for none

signals:
    void macro_chosen();
    void ticks_changed();

protected:
    void mousePressEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void commitData(QWidget *editor) override;
    void drawBranches(QPainter *, const QRect &, const QModelIndex &) const override { }

private:
    void show_marks();
    void tick(QTreeWidgetItem *row);
    void choose(int id);
    void add_macro(int group_id);
    void start_rename(int id);

    macro_draft *m_draft = nullptr;
    QHash<int, QTreeWidgetItem *> m_rows; // of groups and macros, by id
    QSet<int> m_ticked;
    QSet<int> m_unfolded;
    int m_chosen = 0;
    int m_renamed = 0;
    QString m_searched;
};
