#include "contracts/plain_control.h"

#include "kit/slider_spin.h"
#include "kit/sliders.h"
#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"
#include "utility/function_controls/control_table.h"

#include <map>

namespace
{
// The other controls have their captions in capitals.
template <class Widget> Widget *make_in_capitals(const QString &name, int text)
{
    auto *widget = make_widget<Widget>(name, text);
    widget->setProperty("capitals", true);
    return widget;
}

// Its gain above an upright slider, its frequency below.
QWidget *make_band(const plain_row &row, setting<int> &shown)
{
    auto *gain = make_widget<QLabel>("lb_gain");
    gain->setProperty("look", "caption");
    auto *slider = new slider_ex_c(Qt::Vertical);
    slider->setObjectName("wg_slider");
    slider->set_range(row.highest, row.lowest, row.step);
    slider->set_critical_enabled(false);
    slider->setFixedSize(32, 150);
    slider->setToolTip(QString("%1 … +%2 %3").arg(row.lowest).arg(row.highest).arg(row.unit));
    auto *frequency = make_widget<QLabel>("lb_" + row.name, row.text);
    frequency->setProperty("font_role", "EurostileHea 11");
    frequency->setProperty("look", "hint");

    auto *band = new QWidget;
    auto *column = new QVBoxLayout(band);
    column->setContentsMargins({});
    column->setSpacing(2);
    for (QWidget *piece : std::initializer_list<QWidget *>{gain, slider, frequency})
        column->addWidget(piece, 0, Qt::AlignHCenter);
    shown.show_on(band, [=](int value) {
        slider->show_value(value);
        gain->setText(QString::asprintf(value ? "%+d" : "%d", value));
    });
    QObject::connect(slider, &groove_slider::edited, [&shown](int value) { shown.edit(value); });
    return band;
}

// Switches, sliders, lists, readings and buttons, one below the other, as a product describes them.
class plain_control final : public control_with<plain_ctrl_funcs_i>
{
public:
    explicit plain_control(const control_row &row)
        : control_with(m_frame)
        , m_frame(row)
    {
    }

private:
    void set_box(const plain_box &box) override
    {
        m_frame.title = box.title;
        m_frame.info = box.info;
        if (box.icon)
            m_frame.icon = box.icon;
        m_rows = box.rows;
        for (const plain_row &row : std::as_const(m_rows))
            m_values.try_emplace(
                row.name, 0,
                [this, &row](int value) {
                    tell(&plain_ctrl_funcs_listener_i::on_row_changed, row.name, value);
                    if (row.act && product())
                        row.act(*product());
                },
                row.kind == plain_row::button);
    }

    void set_value(const QByteArray &name, int value) override
    {
        if (const auto found = m_values.find(name); found != m_values.end())
            found->second.set(value);
    }

    void build(control_panel &panel) override
    {
        QGridLayout *grid = panel.add_grid();
        grid->setColumnStretch(1, 1);
        bool has_settings = false;
        int line = 0;
        QHBoxLayout *side_by_side = nullptr;
        for (const plain_row &row : std::as_const(m_rows)) {
            QWidget *widget = make_row(row, m_values.at(row.name));
            widget->setObjectName(row.name);
            if (row.kind == plain_row::button || row.kind == plain_row::band) {
                if (&row == m_rows.constData() || (&row - 1)->kind != row.kind)
                    grid->addLayout(side_by_side = new QHBoxLayout, line++, 0, 1, 2,
                        row.kind == plain_row::button ? Qt::AlignLeft : Qt::Alignment());
                side_by_side->setSpacing(row.kind == plain_row::button ? 10 : 0);
                side_by_side->addWidget(widget);
            } else if (row.kind == plain_row::toggle || !row.text) {
                grid->addWidget(widget, line++, 0, 1, 2, Qt::AlignLeft);
            } else {
                grid->addWidget(make_in_capitals<QLabel>("lb_" + row.name, row.text), line, 0);
                grid->addWidget(widget, line++, 1);
            }
            has_settings |= row.kind != plain_row::reading && row.kind != plain_row::note
                && row.kind != plain_row::button;
        }
        panel.box()->set_reset_visible(has_settings);
    }

    QWidget *make_row(const plain_row &row, setting<int> &shown)
    {
        switch (row.kind) {
        case plain_row::toggle: {
            auto *box = make_in_capitals<QCheckBox>({}, row.text);
            tie(box, shown);
            return box;
        }
        case plain_row::slider: {
            auto *value = new slider_spin(make_slider(row.lowest, row.highest, row.step));
            auto *unit = make_widget<QLabel>("lb_unit");
            unit->setText(row.unit);
            value->put_after(unit);
            tie(value, shown);
            return value;
        }
        case plain_row::choice: {
            QVector<list_button::entry> choices;
            for (const auto &[value, text, suffix] : row.options)
                choices.append({value, text, suffix});
            return make_list(row.name, choices, shown);
        }
        case plain_row::reading:
        case plain_row::note: {
            auto *label = make_widget<QLabel>({});
            label->setWordWrap(row.kind == plain_row::note);
            label->setProperty("look", "caption");
            shown.show_on(label, [label, &row](int value) {
                label->setText(row.describe ? row.describe(value) : QString::number(value) + row.unit);
            });
            return label;
        }
        case plain_row::band:
            return make_band(row, shown);
        case plain_row::button:
            break;
        }
        auto *button = make_in_capitals<QPushButton>({}, row.text);
        button->setProperty("look", "action");
        button->setMinimumWidth(120);
        QObject::connect(button, &QPushButton::clicked, [&shown] { shown.edit(1); });
        return button;
    }

    control_row m_frame;
    QVector<plain_row> m_rows;
    std::map<QByteArray, setting<int>> m_values;
};
} // namespace

ctrl_funcs_c *make_plain_control(const control_row &row)
{
    return new plain_control(row);
}
