#include "utility/function_controls/control_panel.h"

#include "contracts/product_kernel.h"
#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/slider_spin.h"
#include "kit/sliders.h"
#include "utility/function_controls/control_table.h"

#include <QButtonGroup>
#include <QRadioButton>
#include <QTimer>

static constexpr int least_width = 452; // in a column of a product page that scrolls
static const QMargins margins(90, 34, 6, 0); // right of the icon, below the title

control_panel::control_panel(const control_row &row, ctrl_funcs_i *control, product_kernel_i *product)
    : m_row(row)
    , m_box(new ctrl_funcs_box_fm_c)
    , m_rows(new QVBoxLayout(this))
{
    setObjectName(row.panel);
    m_rows->setContentsMargins(margins);

    m_box->set_control(control);
    m_box->set_icon(QString(":/graphics/controls/functions/") + row.icon);
    if (row.star_needs_page && product)
        m_box->set_favorite_visible(product->find_page(page_id::settings));
}

void control_panel::finish(QWidget *parent)
{
    m_rows->addStretch();
    m_box->place(parent, this);
    attach_to_host(this);
}

void control_panel::retranslate()
{
    m_box->set_title(get_ui_text(m_row.title).toUpper());
    m_box->set_info(get_ui_text(m_row.title), get_ui_text(m_row.info));
}

// The lists and fields in it hear of the language after it.
void control_panel::on_language_applied()
{
    fit_box();
    QTimer::singleShot(0, this, &control_panel::fit_box);
}

void control_panel::fit_box()
{
    constexpr int tight = 4, loose = 14;
    if (!m_box->parentWidget())
        return; // not placed yet, or given up: its control may be gone
    arrange_options();
    m_rows->activate(); // or rows within it remember the height of their former text
    m_rows->setSpacing(tight);
    const int rows = m_rows->hasHeightForWidth() ? m_rows->totalHeightForWidth(least_width)
                                                 : m_rows->totalMinimumSize().height();
    const int needed = rows + 2 * ctrl_funcs_box_fm_c::frame;
    const int usual = m_row.height - m_saved_height;
    m_box->set_fixed_height(std::max(usual, needed));
    if (m_row.sizes_host)
        m_box->parentWidget()->setFixedHeight(m_box->height());
    m_rows->setSpacing(std::clamp(tight + (usual - needed) / m_rows->count(), tight, loose));
}

QHBoxLayout *control_panel::add_row()
{
    auto *row = new QHBoxLayout;
    row->setSpacing(12);
    m_rows->addLayout(row);
    return row;
}

QGridLayout *control_panel::add_grid()
{
    auto *grid = new QGridLayout;
    grid->setHorizontalSpacing(12);
    grid->setVerticalSpacing(8);
    m_rows->addLayout(grid);
    return grid;
}

void control_panel::add_options(const QVector<QWidget *> &options, int first_column)
{
    m_options = options;
    m_first_column = first_column;
    m_option_grid = add_grid();
    m_option_grid->setVerticalSpacing(0);
    arrange_options();
}

void control_panel::arrange_options()
{
    int widest = 0;
    for (QWidget *option : m_options)
        widest = std::max(widest, option->sizeHint().width());
    const int room = least_width - margins.left() - margins.right();
    const int rows = 2 * widest + 12 <= room ? m_first_column : m_options.size();
    for (int i = 0; i < m_options.size(); ++i)
        m_option_grid->addWidget(m_options[i], i % rows, i / rows);
}

void control_panel::add_linked(QWidget *button)
{
    auto *line = new QLabel(m_box);
    line->setObjectName("wg_b_line");
    line->setPixmap(QPixmap(":/graphics/controls/blue-line.png"));
    line->setGeometry(63, 58, 38, 1);
    add(button);
}

QHBoxLayout *control_panel::add_choices(setting<int> &shown, std::initializer_list<choice> choices)
{
    auto *group = new QButtonGroup(this);
    QHBoxLayout *row = add_row();
    for (const choice &one : choices) {
        auto *button = make_widget<QRadioButton>(one.name, one.text);
        button->setMinimumHeight(25);
        group->addButton(button, one.value);
        row->addWidget(button);
    }
    tie(group, shown);
    return row;
}

QLabel *make_axis_name(const QString &axis)
{
    auto *name = make_widget<QLabel>("lb_" + axis.toLower());
    name->setText(axis);
    name->setProperty("look", "title");
    name->setMinimumWidth(12); // the sliders of both begin at the same place
    return name;
}

QLabel *make_picture(const char *file)
{
    auto *picture = new QLabel;
    picture->setPixmap(QPixmap(QString(":/graphics/controls/") + file));
    return picture;
}

QCheckBox *make_check_box(const QString &name, int text, setting<bool> &shown)
{
    auto *check_box = make_widget<QCheckBox>(name, text);
    check_box->setProperty("capitals", true);
    check_box->setMinimumHeight(24);
    tie(check_box, shown);
    return check_box;
}

list_button *make_list(const QString &name, const QVector<list_button::entry> &entries, setting<int> &shown)
{
    auto *list = new list_button(name, entries);
    shown.show_on(list, [list](int value) { list->show_entry(value); });
    QObject::connect(list, &list_button::chosen, [&shown](int value) { shown.edit(value); });
    return list;
}

QVector<QWidget *> add_timed_choice(
    QGridLayout *grid, int row, QLabel *caption, list_button *what, setting<int> &time)
{
    constexpr int minutes = 5180;
    QVector<list_button::entry> times;
    for (int value = 1; value <= 30; ++value)
        times.append({value, minutes, QString::number(value)});

    auto *after = make_widget<QLabel>("lb_after", 398, ":");
    auto *arrow = make_picture("Dimmer-Timeout-Screensaver_arrow.png");
    auto *when = make_list("btn_time", times, time);
    when->setFixedWidth(92);

    grid->addWidget(caption, row, 0);
    grid->addWidget(after, row, 2);
    grid->addWidget(what, row + 1, 0);
    grid->addWidget(arrow, row + 1, 1);
    grid->addWidget(when, row + 1, 2);
    grid->setColumnStretch(0, 1);
    return {after, arrow, when};
}

void tie(QButtonGroup *choices, setting<int> &shown)
{
    shown.show_on(choices, [choices](int value) {
        if (QAbstractButton *button = choices->button(value))
            button->setChecked(true);
    });
    QObject::connect(choices, &QButtonGroup::idClicked, [&shown](int value) { shown.edit(value); });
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

void tie(number_box *box, setting<int> &shown)
{
    shown.show_on(box, [box](int value) { box->show_number(value); });
    QObject::connect(box, &number_box::edited, [&shown](int value) { shown.edit(value); });
}
