#include "utility/function_controls/control_panel.h"

#include "contracts/product_kernel.h"
#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/slider_spin.h"
#include "kit/sliders.h"
#include "utility/function_controls/control_table.h"

#include <QButtonGroup>
#include <QCheckBox>
#include <QRadioButton>

control_panel::control_panel(const control_row &row, ctrl_funcs_i *control, product_kernel_i *product)
    : m_row(row)
    , m_box(new ctrl_funcs_box_fm_c)
    , m_rows(new QVBoxLayout(this))
{
    constexpr int favorites_page = 4;

    setObjectName(row.panel);
    m_rows->setContentsMargins(90, 28, 6, 0); // right of the icon, below the title
    m_rows->setSpacing(8);

    m_box->set_control(control);
    m_box->set_icon(QString(":/graphics/controls/functions/") + row.icon);
    if (row.star_needs_page && product)
        m_box->set_favorite_visible(product->find_page(favorites_page));
}

void control_panel::finish(QWidget *parent)
{
    m_rows->addStretch();
    m_box->place(parent, this);
    attach_host(get_host());
}

void control_panel::retranslate()
{
    m_box->set_title(get_ui_text(m_row.title));
    m_box->set_info(get_ui_text(m_row.title), get_ui_text(m_row.info));
}

void control_panel::on_language_applied()
{
    constexpr int frame = 2 * 11;
    m_box->set_fixed_height(std::max(m_row.height, minimumSizeHint().height() + frame));
}

QHBoxLayout *control_panel::add_row()
{
    auto *row = new QHBoxLayout;
    row->setSpacing(12);
    m_rows->addLayout(row);
    return row;
}

void control_panel::add_choices(setting<int> &shown, std::initializer_list<choice> choices)
{
    auto *group = new QButtonGroup(this);
    QHBoxLayout *row = add_row();
    for (const choice &one : choices) {
        auto *button = make_widget<QRadioButton>(one.name, one.text);
        group->addButton(button, one.value);
        row->addWidget(button);
    }
    shown.show_on(group, [group](int value) {
        if (QAbstractButton *button = group->button(value))
            button->setChecked(true);
    });
    connect(group, &QButtonGroup::idClicked, [&shown](int value) { shown.edit(value); });
}

slider_c *make_slider(int minimum, int maximum, int step, const QMap<int, QString> &captions)
{
    auto *slider = new slider_c;
    slider->setObjectName("wg_slider");
    slider->set_handle_image("://graphics/controls/slider/Slider.png");
    slider->set_groove_geometry(10, 12, 20, 11);
    slider->set_caption_placement(12, false);
    slider->set_range(maximum, minimum, step);
    for (auto caption = captions.begin(); caption != captions.end(); ++caption)
        slider->set_caption(caption.key(), *caption);
    slider->setMinimumHeight(captions.isEmpty() ? 35 : 50);
    return slider;
}

void tie(QAbstractButton *check_box, setting<bool> &shown)
{
    shown.show_on(check_box, [check_box](bool on) { check_box->setChecked(on); });
    QObject::connect(check_box, &QAbstractButton::clicked, [&shown](bool on) { shown.edit(on); });
}

void tie(groove_slider *slider, setting<int> &shown)
{
    shown.show_on(slider, [slider](int value) { slider->show_value(value); });
    QObject::connect(slider, &groove_slider::edited, [&shown](int value) { shown.edit(value); });
}

void tie(slider_spin *value, setting<int> &shown)
{
    shown.show_on(value, [value](int number) { value->show_value(number); });
    QObject::connect(value, &slider_spin::edited, [&shown](int number) { shown.edit(number); });
}
