#pragma once

#include "foundation/form_base.h"
#include "products/base/product_light.h"

class QButtonGroup;
class QLabel;
class color_choice;
class kb_layout_c;
class slider_c;

// The device with its LEDs in their colours. Where the effect takes colours, the user selects LEDs and
// colours them; in the custom mode the selected keys become a group with an effect of its own. Without a
// selection all LEDs are meant.
class led_editor final : public QWidget
{
    Q_OBJECT

public:
    explicit led_editor(const product_light &light);

    void show_setting(const light_setting &setting);

signals:
    void edited(const light_setting &setting);

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    QWidget *make_color_row();
    QWidget *make_group_row();

    QVector<int> meant_leds() const;
    QMap<int, QColor> shown_colors() const;
    key_gradient_t meant_gradient();
    void show_selection();
    void select_group_of(int key);
    void color_leds(const QGradientStops &stops, int flow_direction);
    void edit_group(const std::function<void(key_gradient_t &)> &change);

    const product_light &m_light;
    light_setting m_setting;
    kb_layout_c *const m_view;
    color_choice *const m_color;
    QLabel *m_hint;
    QWidget *m_color_row;
    QWidget *m_group_row;
    QButtonGroup *m_group_effects;
    slider_c *m_group_speed;
    slider_c *m_group_brightness;
};
