#pragma once

#include "kit/list_button.h"
#include "utility/function_controls/control_box.h"
#include "utility/function_controls/setting.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>

class QButtonGroup;
class groove_slider;
class number_box;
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
    void fit_box(); // to the height that the rows need
    void save_height(int height) { m_saved_height = height; } // for what the device lacks

    // Each goes below what is there.
    void add(QWidget *widget) { m_rows->addWidget(widget); }
    QHBoxLayout *add_row();
    QGridLayout *add_grid();
    void add_linked(QWidget *button); // with a line from the icon to it
    // In two columns while the texts are short enough, with so many in the first one.
    void add_options(const QVector<QWidget *> &options, int first_column);

    struct choice {
        const char *name;
        int text;
        int value;
    };
    // Radio buttons in a row, which has room for more.
    QHBoxLayout *add_choices(setting<int> &shown, std::initializer_list<choice> choices);

    void retranslate() override;
    void on_language_applied() override;

protected:
    void showEvent(QShowEvent *) override { fit_box(); } // the style sheet has spoken by then

private:
    void arrange_options();

    const control_row &m_row;
    ctrl_funcs_box_fm_c *const m_box;
    QVBoxLayout *m_rows;
    QVector<QWidget *> m_options;
    QGridLayout *m_option_grid = nullptr;
    int m_first_column = 0;
    int m_saved_height = 0;
};

// A widget of a panel: its object name, the number of its text, and what follows that in all languages.
template <class Widget> Widget *make_widget(const QString &name, int text = 0, const QString &suffix = {})
{
    auto *widget = new Widget;
    widget->setObjectName(name);
    widget->setProperty("font_role", "EurostileHea 12");
    if (text) {
        widget->setProperty("text_id", text);
        widget->setProperty("text_suffix", suffix);
    }
    return widget;
}

QLabel *make_axis_name(const QString &axis); // "X" or "Y", before a slider
QLabel *make_picture(const char *file); // below :/graphics/controls/
QCheckBox *make_check_box(const QString &name, int text, setting<bool> &shown);
list_button *make_list(const QString &name, const QVector<list_button::entry> &entries, setting<int> &shown);

// Two rows of a grid: what happens, and after how many minutes, 1 to 30. Returns the widgets of the time.
QVector<QWidget *> add_timed_choice(
    QGridLayout *grid, int row, QLabel *caption, list_button *what, setting<int> &time);

// What ties a widget to a setting, in both directions.
template <class Value> void tie(QAbstractButton *check_box, setting<Value> &shown)
{
    shown.show_on(check_box, [check_box](Value on) { check_box->setChecked(on); });
    QObject::connect(check_box, &QAbstractButton::clicked, [&shown](bool on) { shown.edit(on); });
}
void tie(QButtonGroup *choices, setting<int> &shown);
void tie(groove_slider *slider, setting<int> &shown);
void tie(slider_spin *value, setting<int> &shown);
void tie(number_box *box, setting<int> &shown);
