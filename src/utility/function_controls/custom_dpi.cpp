#include "utility/function_controls/custom_dpi.h"

#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/popup_frame.h"
#include "kit/slider_spin.h"
#include "kit/sliders.h"
#include "utility/function_controls/control_panel.h"

#include <QKeyEvent>

static slider_ex_c *make_slider()
{
    auto *slider = new slider_ex_c(Qt::Horizontal);
    slider->set_ticks_visible(false);
    slider->set_caption_layout(20, false);
    slider->set_top_offset(6);
    slider->setMinimumHeight(55);
    return slider;
}

custom_dpi_fm_c::custom_dpi_fm_c()
    : m_slider(make_slider())
    , m_editor(new slider_spin(m_slider))
{
    setObjectName("custom_dpi_fm_c");
    QSpinBox *typed = m_editor->spin_box();
    typed->setObjectName("sb_dpi");
    typed->setFixedWidth(60);
    typed->installEventFilter(this);
    connect(m_editor, &slider_spin::edited, [this](int value) { m_value = value; });
    connect(typed, &QSpinBox::editingFinished, [this] { round_typed_value(); });

    auto *text = make_widget<QLabel>("lb_text", 661);
    text->setProperty("font_role", "EurostileHea 14");
    text->setAlignment(Qt::AlignCenter);

    setFocusProxy(typed);
    setMinimumWidth(460);
    auto *rows = new QVBoxLayout(this);
    rows->setContentsMargins(40, 36, 40, 28);
    rows->setSpacing(24);
    rows->addWidget(text);
    rows->addWidget(m_editor);
    attach_to_host(this);
}

void custom_dpi_fm_c::setup(int maximum, int minimum, int step, int value, int threshold, int rounding)
{
    m_slider->set_range(maximum, minimum, std::max(1, step));
    m_slider->set_critical_enabled(threshold != -1);
    m_slider->set_critical_value(threshold);
    m_editor->adopt_range();
    m_typed.maximum = maximum;
    m_typed.minimum = minimum;
    m_typed.step = rounding == -1 ? step : rounding;
    m_value = std::clamp(value, minimum, std::max(minimum, maximum));
    m_editor->show_value(m_value);
}

void custom_dpi_fm_c::add_scale_mark(int value, const QString &label, double percent)
{
    m_slider->add_scale_mark(value, label, percent);
}

int custom_dpi_fm_c::exec()
{
    constexpr int title = 379, info = 380;
    popup_frame frame;
    frame.set_info(get_ui_text(title), get_ui_text(info));
    m_frame = &frame;
    const int answer = frame.run(this, get_ui_text(title));
    m_frame = nullptr;
    setParent(nullptr);
    return answer;
}

void custom_dpi_fm_c::close()
{
    if (m_frame)
        m_frame->reject();
}

void custom_dpi_fm_c::round_typed_value()
{
    m_value = m_typed.fit(m_editor->spin_box()->value());
    m_editor->show_value(m_value);
}

// Return ends typing, not the dialog.
bool custom_dpi_fm_c::eventFilter(QObject *, QEvent *event)
{
    if (event->type() != QEvent::KeyPress)
        return false;
    const int key = static_cast<QKeyEvent *>(event)->key();
    if (key != Qt::Key_Return && key != Qt::Key_Enter)
        return false;
    m_editor->spin_box()->interpretText();
    round_typed_value();
    m_editor->spin_box()->clearFocus();
    return true;
}
