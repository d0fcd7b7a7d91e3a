#include "utility/function_controls/dpi_row.h"

#include "kit/slider_spin.h"
#include "kit/sliders.h"
#include "utility/function_controls/control_panel.h"

#include <QKeyEvent>
#include <QPainter>

int dpi_range::fit(int dpi) const
{
    const int grid = std::max(1, critical_from && dpi >= critical_from ? critical_step : step);
    const int above = dpi % grid;
    const bool is_up = critical_from && dpi >= critical_from ? above >= grid / 2 : above > grid / 2;
    return std::clamp(above && is_up ? dpi - above + grid : dpi - above, minimum, maximum);
}

dpi_row::dpi_row(int level, const dpi_range &range)
    : m_range(range)
    , m_enabled(make_widget<QCheckBox>("cb_dpi"))
    , m_auto(make_widget<QCheckBox>("cb_ad"))
    , m_x(make_axis("x", true))
    , m_y(make_axis("y", false))
{
    setObjectName(QString("wg_slot_%1").arg(level + 1));
    m_auto->setText("AUTO");
    m_auto->setProperty("tip_id", 2003);

    auto *sliders = new QVBoxLayout;
    sliders->setSpacing(0);
    sliders->addWidget(m_x);
    sliders->addWidget(m_y);
    for (QCheckBox *box : {m_enabled, m_auto}) // level with the slider, whose captions hang below it
        box->setMinimumHeight(2 * m_x->slider()->groove().center().y() + 1);
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(8, 2, 8, 2);
    row->setSpacing(10);
    row->addWidget(m_enabled, 0, Qt::AlignTop);
    row->addLayout(sliders, 1);
    row->addWidget(m_auto, 0, Qt::AlignTop);

    connect(m_enabled, &QCheckBox::clicked, this, &dpi_row::enabled_edited);
    connect(m_auto, &QCheckBox::clicked, this, &dpi_row::auto_edited);
    connect(m_x, &slider_spin::edited, [this](int dpi) { emit x_edited(m_range.fit(dpi)); });
    connect(m_y, &slider_spin::edited, [this](int dpi) { emit y_edited(m_range.fit(dpi)); });
    for (slider_spin *axis : {m_x, m_y})
        connect(axis->slider(), &groove_slider::pressed, this, [this] {
            if (m_enabled->isChecked())
                emit chosen();
        });
}

slider_spin *dpi_row::make_axis(const QString &name, bool with_captions)
{
    auto *slider = new slider_ex_c(Qt::Horizontal);
    slider->setObjectName("wg_slider_" + name);
    slider->set_range(m_range.maximum, m_range.minimum, m_range.step);
    const int marks = std::min({m_range.values.size(), m_range.labels.size(), m_range.percents.size()});
    for (int mark = 0; mark < marks; ++mark)
        slider->add_scale_mark(m_range.values[mark], m_range.labels[mark], m_range.percents[mark]);
    slider->set_critical_enabled(false);
    slider->set_captions_visible(with_captions);
    slider->set_caption_layout(14, false); // clear of the handle
    slider->set_top_offset(6);
    slider->setMinimumHeight(with_captions ? 50 : 30);

    auto *axis = new slider_spin(slider);
    axis->spin_box()->setObjectName("sb_value_" + name);
    axis->spin_box()->setFixedWidth(53);

    m_axis_names.append(make_axis_name(name.toUpper()));
    axis->put_before(m_axis_names.last());
    return axis;
}

void dpi_row::show_level(const dpi_slot_t &level, bool in_use, bool xy_mode)
{
    m_enabled->setChecked(level.enabled);
    m_enabled->setEnabled(!in_use); // the level in use cannot be left out
    m_auto->setChecked(level.auto_dpi);
    m_auto->setEnabled(level.enabled);
    show_dpi(m_x, level.x);
    show_dpi(m_y, level.y);
    m_y->setVisible(xy_mode);
    for (QLabel *name : m_axis_names)
        name->setVisible(xy_mode);
    const bool is_open = level.enabled && !level.auto_dpi;
    for (slider_spin *axis : {m_x, m_y}) {
        axis->slider()->set_interactive(is_open);
        axis->spin_box()->setEnabled(is_open);
    }
    m_is_in_use = in_use;
    update();
}

void dpi_row::show_dpi(slider_spin *axis, int dpi)
{
    // Beyond the critical value a usual step down would be rounded up again.
    const bool is_critical = m_range.critical_from && dpi > m_range.critical_from;
    const int step = is_critical ? m_range.critical_step : m_range.step;
    static_cast<slider_ex_c *>(axis->slider())->set_range(m_range.maximum, m_range.minimum, step);
    axis->spin_box()->set_step(step);
    axis->show_value(dpi);
}

void dpi_row::mousePressEvent(QMouseEvent *)
{
    if (m_enabled->isChecked())
        emit chosen();
}

// The space bar on a slider does what a press on it does.
void dpi_row::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_Space && m_enabled->isChecked())
        emit chosen();
    else
        QWidget::keyPressEvent(event);
}

// The level in use glows.
void dpi_row::paintEvent(QPaintEvent *)
{
    if (!m_is_in_use)
        return;
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    QLinearGradient glow(0, 0, width(), 0);
    glow.setColorAt(0, QColor(42, 154, 212, 60));
    glow.setColorAt(1, QColor(42, 154, 212, 12));
    painter.setPen(QPen(QColor(101, 195, 247, 150), 1));
    painter.setBrush(glow);
    painter.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 4, 4);
}
