#include "utility/lighting/lighting_widgets.h"

#include "kit/sliders.h"
#include "kit/style.h"
#include "utility/function_controls/control_panel.h"

elide_label_c *make_caption(const QString &name, int text, const char *look, int font_size)
{
    auto *label = make_widget<elide_label_c>(name, text);
    label->setProperty("font_role", QString("EurostileHea %1").arg(font_size));
    label->write_elide_mode(Qt::ElideRight);
    set_look(label, look);
    return label;
}

slider_c *make_light_slider(const QString &name, int lowest, int highest)
{
    slider_c *slider = make_slider(lowest, highest, 1);
    slider->setObjectName(name);
    slider->setFixedHeight(25);
    slider->setMinimumWidth(80);
    slider->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    return slider;
}

QPushButton *make_icon_button(const QString &name, const QString &picture, QWidget *parent)
{
    auto *button = new QPushButton(parent);
    button->setObjectName(name);
    button->setFixedSize(22, 22);
    button->setFocusPolicy(Qt::TabFocus);
    set_look(button, "picture");
    button->setStyleSheet(
        QString("QPushButton { background: url(:/graphics/popup_window/%1_normal.png) center no-repeat; }"
                "QPushButton:hover, QPushButton:focus { background-image: "
                "url(:/graphics/popup_window/%1_over.png); }")
            .arg(picture));
    return button;
}

QWidget *make_panel(const QString &name, const char *look)
{
    auto *panel = new QWidget;
    panel->setObjectName(name);
    panel->setAttribute(Qt::WA_StyledBackground);
    set_look(panel, look);
    return panel;
}
