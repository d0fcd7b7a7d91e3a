#pragma once

#include "utility/function_controls/control_box.h"
#include "utility/function_controls/setting.h"

#include <QVBoxLayout>

class QAbstractButton;
class QHBoxLayout;
class groove_slider;
class product_kernel_i;
class slider_c;
class slider_spin;
struct control_row;

// The inside of a control's box: rows of widgets, each of which shows a setting and edits it.
class control_panel final : public QWidget, public form_base_c
{
public:
    control_panel(const control_row &row, ctrl_funcs_i *control, product_kernel_i *product);

    ctrl_funcs_box_fm_c *box() const { return m_box; } // owns the panel once it is placed
    void finish(QWidget *parent); // after the rows: shows the box in the parent

    QHBoxLayout *add_row();

    struct choice {
        const char *name;
        int text;
        int value;
    };
    void add_choices(setting<int> &shown, std::initializer_list<choice> choices); // radio buttons in a row

    void retranslate() override;
    void on_language_applied() override;

private:
    const control_row &m_row;
    ctrl_funcs_box_fm_c *const m_box;
    QVBoxLayout *m_rows;
};

// A widget of a panel: its object name and the number of its text.
template <class Widget> Widget *make_widget(const char *name, int text = 0)
{
    auto *widget = new Widget;
    widget->setObjectName(name);
    widget->setProperty("font_role", "EurostileHea 12");
    if (text)
        widget->setProperty("text_id", text);
    return widget;
}

// A slider in the look of the panels; the captions also give it tick marks.
slider_c *make_slider(int minimum, int maximum, int step, const QMap<int, QString> &captions = {});

// What ties a widget to a setting, in both directions.
void tie(QAbstractButton *check_box, setting<bool> &shown);
void tie(groove_slider *slider, setting<int> &shown);
void tie(slider_spin *value, setting<int> &shown);
