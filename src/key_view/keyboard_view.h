#pragma once

#include "key_view/key_painter.h"
#include "key_view/layout_file.h"
#include "keys/key_layout.h"

#include <QWidget>

class QDropEvent;

// A device seen from above, on which the user points at keys, selects them and drops things onto them.
// Keys are named by their ids; ids that no key has change nothing.
class kb_layout_c : public QWidget
{
    Q_OBJECT
public:
    // In the lit modes legends and the rims of the keys shine in the colours of the LEDs; in the others the
    // whole key does. Several keys are selected with a rubber band, or with Ctrl held.
    enum view_mode { single, shown_only, several, whole, lit_single, lit_shown_only, lit_several };

    explicit kb_layout_c(QWidget *parent = nullptr);

    // Either drawn to fit the widget, or from files. What was selected stays so.
    void set_layout(const key_layout &layout);
    void load(const layout_files &files);
    void set_design_size(int width, int height); // what the places of the next file refer to
    const key_layout &drawn_layout() const { return m_layout; }

    void set_mode(int mode);
    int mode() const { return m_mode; }
    void set_offset(const QPoint &offset); // from the middle of the widget
    QRect image_rect() const;

    // Valid until the next layout or size. Call update() after changing one.
    kb_layout_key_c *key(int id);
    kb_layout_key_c *key_at(const QPoint &in_picture); // the topmost
    const QVector<kb_layout_key_c> &keys() const { return m_board.keys; }
    QPixmap legend_pixmap(int id);

    QVector<int> selected_keys() const;
    void set_key_selected(int id, bool selected);
    void set_keys_selected(const QVector<int> &ids, bool selected);
    void set_all_selected(bool selected);

    void set_marked(const QVector<int> &ids); // and no others
    void set_led_color(int id, const QColor &color, int layer = 0);
    void set_all_led_colors(const QColor &color);
    void set_all_led_enabled(bool enabled);

signals:
    void key_selection_changed(int id); // not while one gesture changes several
    void selection_finished(); // after such a gesture
    void key_double_clicked(int id);
    void key_hover_entered(int id);
    void key_hover_left(int id);
    void dragged_over_key(int id, QDropEvent *event); // who does not want it there ignores the event
    void dropped_on_key(int id, QDropEvent *event);

protected:
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void dragEnterEvent(QDragEnterEvent *event) override;
    void dragMoveEvent(QDragMoveEvent *event) override;
    void dragLeaveEvent(QDragLeaveEvent *event) override;
    void dropEvent(QDropEvent *event) override;

private:
    struct gesture {
        QPoint from;
        QPoint to;
        std::optional<int> pressed_key;
        QVector<int> kept; // what was selected when it began
    };

    void draw();
    void apply_mode();
    QPoint in_picture(const QPoint &point) const { return point - image_rect().topLeft(); }
    void hover(std::optional<QPoint> point);
    void select_silently(const std::function<bool(const kb_layout_key_c &)> &is_wanted);
    void select_in_band();
    void click(kb_layout_key_c &key, const gesture &done);

    key_layout m_layout;
    key_board m_board;
    QString m_key_settings;
    layout_style m_style;
    QSize m_design_size{1, 1};
    QPoint m_offset;
    int m_mode = several;
    view_rules m_rules{view_rules::several, false};
    std::optional<gesture> m_gesture; // while the left button is down
};
