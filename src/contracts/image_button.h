#pragma once

#include "foundation/interface.h"

#include <QString>

class QColor;
class QPixmap;
class QWidget;

// A button drawn from three pictures for each state: left end, stretched middle, right end
// (component::image_button). When it can be dragged, its dynamic property "array" travels as data of the
// type that the property "drag_type" names.
class scaled_button_i : public interface_i
{
public:
    static constexpr guid iid{"{3FC06BDB-FB30-4595-A595-910826D2CD4B}"};

    enum state { normal, hover, checked, disabled };

    virtual void set_normal_images(const QString &left, const QString &middle, const QString &right) = 0;
    virtual void set_hover_images(const QString &left, const QString &middle, const QString &right) = 0;
    virtual void set_checked_images(const QString &left, const QString &middle, const QString &right) = 0;
    virtual void set_disabled_images(const QString &left, const QString &middle, const QString &right) = 0;
    virtual void set_text_colors(
        const QString &normal, const QString &hover, const QString &checked, const QString &disabled) = 0;
    virtual void set_icon_images(const QString &normal, const QString &hover, const QString &checked,
        const QString &disabled, int x, int y) = 0;
    virtual void set_icon_visible(bool visible) = 0;
    virtual void set_overlay_images(const QString &normal, const QString &hover, const QString &checked,
        const QString &disabled, int x, int y) = 0;
    virtual void set_overlay_visible(bool visible) = 0;
    virtual void set_state(int state) = 0;
    virtual void set_text_layout(int alignment, int x, int y) = 0;
    virtual void set_checked(bool checked) = 0;
    virtual void set_drag_enabled(bool enabled) = 0;
    virtual void set_drag_opacity(int alpha) = 0;
    virtual void set_highlight_color(const QColor &color) = 0;
    virtual QPixmap drag_pixmap() = 0;
    virtual bool is_drag_enabled() = 0;
    virtual void set_drop_highlight(bool on) = 0; // looks hovered while something is dragged over it
    virtual void set_enabled(bool enabled) = 0;
    virtual QWidget *widget() = 0;
};
