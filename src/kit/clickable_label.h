#pragma once

#include <QLabel>

// A label that can be pressed like a link.
class clickable_label_c : public QLabel
{
    Q_OBJECT
public:
    explicit clickable_label_c(QWidget *parent = nullptr)
        : QLabel(parent)
    {
        setCursor(Qt::PointingHandCursor);
    }

signals:
    void clicked();

protected:
    void mousePressEvent(QMouseEvent *) override { emit clicked(); }
};
