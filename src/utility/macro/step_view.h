#pragma once

#include "utility/macro/macro_steps.h"

#include <QHash>
#include <QWidget>

class QScrollArea;
class QSpinBox;

// Shows the steps of a macro in a scroll area. A click chooses a step, and opens a delay for typing.
// The steps are painted: a long macro has a thousand of them.
class step_view final : public QWidget
{
    Q_OBJECT
public:
    enum class arrangement { list, tiles };

    step_view(macro_steps &steps, arrangement arrangement, QScrollArea *area);

    QRect place_of(int index) const { return m_places.value(index); }
    void scroll_to(int index);
    void set_hint(const QString &text); // shown while there are no steps

signals:
    void menu_wanted(int index, QPoint global_position); // -1: beside the steps

protected:
    void showEvent(QShowEvent *) override { lay_out(); }
    void resizeEvent(QResizeEvent *) override { lay_out(); }
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void contextMenuEvent(QContextMenuEvent *event) override;

private:
    void on_steps_changed();
    void lay_out();
    int width_of(const macro_steps::step &step);
    int step_at(QPoint position) const;
    void edit_delay();
    void cancel_delay();
    void paint_joint(QPainter &painter, int index) const;
    void paint_step(QPainter &painter, int index) const;

    macro_steps &m_steps;
    const arrangement m_arrangement;
    QScrollArea *const m_area;
    QSpinBox *const m_delay_editor;
    int m_delay_before = 0; // it was edited
    QVector<QRect> m_places;
    QHash<int, int> m_widths; // by key code, or by the negated digits of a delay
    QString m_hint;
    int m_chosen = -1;
    bool m_is_typing = false;
};

QString get_step_key_name(quint8 code); // of a key or a mouse button
