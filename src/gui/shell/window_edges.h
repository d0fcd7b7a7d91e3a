#pragma once

#include <QObject>

class QWidget;

// The edges and corners of a frameless window resize it, as those of any other window.
class window_edges final : public QObject
{
public:
    explicit window_edges(QWidget *window);

protected:
    bool eventFilter(QObject *handle, QEvent *event) override;

private:
    Qt::Edges get_edges(const QPoint &point) const;
    void show_cursor(Qt::Edges edges);

    QWidget *m_window;
    Qt::Edges m_grip; // pressed, not yet moved: the desktop would miss the release of a quick click
    Qt::Edges m_shown;
};
