#pragma once

#include "contracts/image_button.h"
#include "kit/eliding.h"

#include <array>
#include <optional>

class CScaled_Button final : public elide_push_button_c, public scaled_button_i
{
public:
    explicit CScaled_Button(QWidget *parent = nullptr);

    void *query_interface(const guid &id) override { return find_interface<scaled_button_i>(this, id); }
    void release() override { delete this; }

    void set_normal_images(const QString &left, const QString &middle, const QString &right) override
    {
        m_slices[normal] = {left, middle, right};
    }
    void set_hover_images(const QString &left, const QString &middle, const QString &right) override
    {
        m_slices[hover] = {left, middle, right};
    }
    void set_checked_images(const QString &left, const QString &middle, const QString &right) override
    {
        m_slices[checked] = {left, middle, right};
    }
    void set_disabled_images(const QString &left, const QString &middle, const QString &right) override
    {
        m_slices[disabled] = {left, middle, right};
    }
    void set_text_colors(
        const QString &normal, const QString &hover, const QString &checked, const QString &disabled) override
    {
        m_text_colors = {normal, hover, checked, disabled};
    }
    void set_icon_images(const QString &normal, const QString &hover, const QString &checked,
        const QString &disabled, int x, int y) override
    {
        m_icon.pictures = {normal, hover, checked, disabled};
        m_icon.place = {x, y};
    }
    void set_icon_visible(bool visible) override { m_icon.visible = visible; }
    void set_overlay_images(const QString &normal, const QString &hover, const QString &checked,
        const QString &disabled, int x, int y) override
    {
        m_overlay.pictures = {normal, hover, checked, disabled};
        m_overlay.place = {x, y};
    }
    void set_overlay_visible(bool visible) override { m_overlay.visible = visible; }
    void set_state(int state) override;
    void set_text_layout(int alignment, int x, int y) override;
    void set_checked(bool checked) override;
    void set_drag_enabled(bool enabled) override { m_drag_enabled = enabled; }
    void set_drag_opacity(int alpha) override { m_drag_opacity = alpha & 0xFF; }
    void set_highlight_color(const QColor &color) override { m_highlight = color; }
    QPixmap drag_pixmap() override;
    bool is_drag_enabled() override { return m_drag_enabled; }
    void set_drop_highlight(bool on) override { m_drop_highlight = on; }
    void set_enabled(bool enabled) override;
    QWidget *widget() override { return this; }

protected:
    void paintEvent(QPaintEvent *event) override;
    void enterEvent(QEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void dragEnterEvent(QDragEnterEvent *event) override;
    void dragLeaveEvent(QDragLeaveEvent *event) override;
    void dropEvent(QDropEvent *event) override;

private:
    // One for each state.
    struct picture {
        std::array<QString, 4> pictures;
        QPoint place;
        bool visible;
    };

    void set_hovered(bool hovered); // a checked or disabled button stays as it is
    void paint_slices(QPainter &painter, int state) const;
    void paint_picture(QPainter &painter, const picture &one) const;
    void drag(const QPoint &hot_spot);
    QString drag_type() const { return property("drag_type").toString(); }

    int m_state = normal;
    std::array<std::array<QString, 3>, 4> m_slices; // left end, middle, right end
    std::array<QString, 4> m_text_colors;
    picture m_icon{{}, {}, true};
    picture m_overlay{{}, {}, false};
    int m_alignment = Qt::AlignCenter;
    QPoint m_text_place;
    bool m_drag_enabled = false;
    std::optional<QPoint> m_press_point; // none once a drag has begun there
    bool m_drop_highlight = false;
    int m_drag_opacity = 178;
    QColor m_highlight{101, 195, 247, 51};
};
