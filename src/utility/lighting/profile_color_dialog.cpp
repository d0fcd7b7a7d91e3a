#include "utility/lighting/profile_color_dialog.h"

#include "foundation/ui_text.h"
#include "kit/color_swatch.h"
#include "kit/host.h"
#include "utility/function_controls/control_panel.h"
#include "utility/lighting/lighting_widgets.h"

#include <QButtonGroup>

profile_color_dialog::profile_color_dialog()
    : m_content(new QWidget(this))
{
    constexpr int text_choose = 3252, text_explanation = 3253;
    constexpr int swatch_size = 36;

    setObjectName("profile_color_indicator_fm");
    auto *explanation = make_widget<QLabel>("lb_text", text_explanation);
    explanation->setWordWrap(true);
    auto *palette = new QWidget;
    connect(add_fixed_swatches(palette, {}, swatch_size),
        qOverload<QAbstractButton *>(&QButtonGroup::buttonClicked), this, [this](QAbstractButton *swatch) {
            m_color = static_cast<color_swatch *>(swatch)->color();
            m_image = QPixmap(180, 180);
            m_image.fill(m_color);
        });
    palette->setFixedSize(palette->childrenRect().size());

    auto *layout = new QVBoxLayout(m_content);
    layout->setContentsMargins(24, 20, 24, 28);
    layout->setSpacing(14);
    layout->addWidget(make_caption("lb_choose", text_choose, "caption", 14));
    layout->addWidget(explanation);
    layout->addWidget(palette, 1, Qt::AlignCenter);
    m_content->resize(520, 250);
    attach_to_host(this);
}

int profile_color_dialog::exec(QWidget *)
{
    constexpr int text_title = 3251;
    return run(m_content, get_ui_text(text_title));
}
