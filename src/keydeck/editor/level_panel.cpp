#include "keydeck/editor/level_panel.h"

#include "foundation/ui_text.h"
#include "keydeck/editor/key_color_picker.h"
#include "kit/color_swatch.h"
#include "kit/list_button.h"
#include "kit/number_box.h"
#include "kit/sliders.h"
#include "kit/style.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QLabel>

level_panel::level_panel(const form_row &form, int level)
    : m_name(form.levels[size_t(level)].name)
    , m_form(form)
    , m_level(level)
{
    auto *lines = new QVBoxLayout(this);
    lines->setContentsMargins(0, 0, 0, 0);
    lines->setSpacing(8);
    if (form.levels[size_t(level)].caption) {
        auto *head = new QHBoxLayout;
        add_caption(head);
        if (form.thresholds.slider_end && level > 0)
            add_threshold(head);
        lines->addLayout(head);
    }
    auto *line = new QHBoxLayout;
    line->setSpacing(6);
    add_color(line);
    if (form.has_color_only) {
        line->addStretch();
    } else {
        add_effect(line);
        m_speed = add_slider(line, "Speed", 10, &level_look::speed);
        m_brightness = add_slider(line, "Brightness", 255, &level_look::brightness);
    }
    lines->addLayout(line);
}

level_panel::~level_panel() = default;

QString level_panel::name(const QString &kind, const QString &what) const
{
    QStringList words = {kind, m_name, what};
    words.removeAll({});
    return words.join('_');
}

void level_panel::add_caption(QHBoxLayout *line)
{
    if (m_form.has_switches) {
        m_caption = m_used = new QCheckBox;
        connect(m_used, &QCheckBox::clicked, this, [this](bool on) { edit(&level_look::is_used, on); });
    } else {
        m_caption = new QLabel;
    }
    m_caption->setObjectName(name(m_form.has_switches ? "cb" : "lb"));
    m_caption->setProperty("font_role", "EurostileHea 14");
    m_caption->setMinimumSize(200, 26);
    line->addWidget(m_caption);
}

void level_panel::add_threshold(QHBoxLayout *line)
{
    m_threshold = make_slider(0, m_form.thresholds.slider_end, 1);
    m_threshold->setObjectName(name("wg", "slider"));
    m_typed_threshold = new number_box(name("sb", "value"));
    m_typed_threshold->setMaximum(m_form.thresholds.highest);
    m_unit = new QLabel;
    m_unit->setObjectName(name("lb", "percent"));
    m_unit->setProperty("font_role", "EurostileHea 12");
    set_look(m_unit, "hint");
    const auto edit_threshold = [this](int value) { edit(&level_look::threshold, value); };
    connect(m_threshold, &groove_slider::edited, this, edit_threshold);
    connect(m_typed_threshold, &number_box::edited, this, edit_threshold);
    line->addWidget(m_threshold, 1, Qt::AlignVCenter);
    line->addWidget(m_typed_threshold);
    line->addWidget(m_unit);
}

void level_panel::add_color(QHBoxLayout *line)
{
    m_color = new color_swatch(name("btn", "color"));
    m_color->setFixedSize(76, 26);
    m_color->set_opens_list();
    m_picker = std::make_unique<key_color_picker>(m_color);
    connect(m_color, &QAbstractButton::clicked, this, [this] { m_picker->open(m_look.color); });
    connect(m_picker.get(), &key_color_picker::picked, this,
        [this](const QColor &color) { edit(&level_look::color, color); });
    line->addWidget(m_color);
}

void level_panel::add_effect(QHBoxLayout *line)
{
    m_effect = new list_button(
        name("btn", "effect"), {{SKE_FULLY_LIT, 63}, {SKE_BREATHING, 64}, {SKE_BLINKING, 239}});
    m_effect->setFixedWidth(154);
    connect(m_effect, &list_button::chosen, this, [this](int effect) { edit(&level_look::effect, effect); });
    line->addSpacing(12);
    line->addWidget(m_effect);
}

groove_slider *level_panel::add_slider(
    QHBoxLayout *line, const QString &what, int maximum, int level_look::*member)
{
    auto *icon = new QLabel;
    icon->setPixmap(QPixmap(":/graphics/Keydecks_Icon_" + what + ".png"));
    icon->setProperty("tip_id", member == &level_look::speed ? 3854 : 3855);
    groove_slider *slider = make_slider(0, maximum, 1);
    slider->setObjectName(name("wg", what.toLower() + "_slider"));
    connect(slider, &groove_slider::edited, this, [this, member](int value) { edit(member, value); });
    line->addSpacing(12);
    line->addWidget(icon);
    line->addWidget(slider, 1, Qt::AlignVCenter);
    return slider;
}

void level_panel::retranslate()
{
    if (m_caption)
        m_caption->setProperty("text", get_ui_text(m_form.levels[size_t(m_level)].caption).toUpper());
    if (m_unit)
        m_unit->setText(get_ui_text(m_form.thresholds.unit));
}

void level_panel::show_look(const level_look &look)
{
    m_look = look;
    m_color->set_color(look.color);
    if (m_used)
        m_used->setChecked(look.is_used);
    if (m_threshold) {
        m_threshold->show_value(look.threshold);
        m_typed_threshold->show_number(look.threshold);
    }
    if (m_effect) {
        m_effect->show_entry(look.effect);
        m_speed->show_value(look.speed);
        m_speed->setEnabled(look.effect != SKE_FULLY_LIT);
        m_brightness->show_value(look.brightness);
    }
}
