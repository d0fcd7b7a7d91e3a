#pragma once

#include <QScrollArea>

class QButtonGroup;
class QVBoxLayout;

// The gradients that the user has kept, a row for each. The one that he has clicked follows what he edits.
class gradient_presets final : public QScrollArea
{
    Q_OBJECT

public:
    gradient_presets();

    QWidget *add(const QVector<QColor> &colors);
    void clear();
    int count() const { return m_rows.size(); }
    QVector<QColor> colors(int index) const;

    // These only mark a row, so that it keeps its colours.
    void mark_last();
    bool mark_same(const QVector<QColor> &colors); // or none

    void recolor_clicked(int stop, const QColor &color);

signals:
    void chosen(const QVector<QColor> &colors); // by the user

private:
    class row;

    QButtonGroup *const m_choices;
    QVBoxLayout *m_layout;
    QList<row *> m_rows;
    row *m_clicked = nullptr;
};
