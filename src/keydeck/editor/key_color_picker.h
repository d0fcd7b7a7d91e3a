#pragma once

#include "kit/anchored_popup.h"

class QButtonGroup;

// Sixteen colours for a key. Each click is told at once; closing changes nothing.
class key_color_picker final : public anchored_popup
{
    Q_OBJECT
public:
    explicit key_color_picker(QWidget *button);
    void open(const QColor &current);

signals:
    void picked(const QColor &color);

private:
    QWidget *const m_button;
    QButtonGroup *const m_colors;
};
