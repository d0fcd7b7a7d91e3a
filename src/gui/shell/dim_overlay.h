#pragma once

#include "contracts/progress.h"
#include "foundation/component_registry.h"
#include "gui/shell/control_center.h"

#include <QWidget>

class QLabel;

// Lies over the main window while the user has to wait; on demand with an animation and a line of text.
class dim_overlay final : public QWidget
{
    Q_OBJECT
public:
    dim_overlay(QWidget *window, const darkness &dark);

    bool has_animation() const { return bool(m_animation); }
    void set_darkness(const darkness &dark); // another text or shade
    void place(const QRect &area);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    int m_alpha;
    component_ptr<animation_tool_i> m_animation;
    QLabel *m_text = nullptr;
};
