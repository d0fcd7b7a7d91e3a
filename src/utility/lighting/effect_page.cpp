#include "utility/lighting/effect_page.h"

#include "kit/host.h"
#include "kit/sliders.h"
#include "kit/style.h"
#include "kit/windows.h"
#include "persistence/post_event.h"
#include "utility/function_controls/control_panel.h"
#include "utility/lighting/effect_panel.h"
#include "utility/lighting/lighting_widgets.h"

#include <QPainter>

namespace
{
// The brightness of the light that all devices share.
class orva_brightness final : public QWidget, public form_base_c
{
public:
    orva_brightness(const effect_page_style &style, slider_c *slider)
    {
        constexpr int text_brightness = 62;
        setObjectName(QString("COrva_Brightness_Setting") + style.suffix);
        setAttribute(Qt::WA_StyledBackground);
        set_look(this, "panel");
        setFixedHeight(52);
        auto *row = new QHBoxLayout(this);
        row->setContentsMargins(16, 0, 16, 0);
        row->setSpacing(12);
        row->addWidget(make_caption("lb_brightness", text_brightness));
        row->addWidget(slider, 1);
        attach_to_host(this);
    }
};

// The picture keeps its shape; what does not fit is cut off at the right.
class description_ground final : public QWidget
{
protected:
    void paintEvent(QPaintEvent *) override
    {
        constexpr int widest_for_small_picture = 650;
        const QPixmap picture(QString(":/graphics/key_illumination/orva_back/%1.png")
                                  .arg(width() > widest_for_small_picture ? "ORVA_BACK_2" : "ORVA_BACK"));
        QPainter painter(this);
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.drawPixmap(QRect({}, picture.size().scaled(size(), Qt::KeepAspectRatioByExpanding)), picture);
    }
};
} // namespace

effect_page::effect_page(const effect_page_style *style)
    : m_style(*style)
    , m_panel(new effect_panel(m_style))
    , m_orva_slider(make_light_slider("wd_orva_brightness", 0, 255))
    , m_orva_brightness(new orva_brightness(m_style, m_orva_slider))
{
    setObjectName(m_style.page_name);
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(12);
    layout->addWidget(m_button = make_effect_button());
    layout->addWidget(m_settings = make_settings());
    layout->addWidget(m_description = make_description());
    layout->addStretch();
    m_description->hide();

    m_effects.init(m_button, this);
    m_effects.set_icon_size(64, 40);
    m_effects.set_icon_spacing(20);
    report_to_client();
    if (QWidget *sized = m_style.is_description_beside_keys ? find_main_window() : this)
        sized->installEventFilter(this);
    attach_to_host(this);
}

effect_page::~effect_page()
{
    delete m_orva_brightness;
}

QPushButton *effect_page::make_effect_button()
{
    auto *button = make_widget<elide_push_button_c>("btn_effect_presets");
    button->setProperty("font_role", "EurostileHea 14");
    button->write_elide_mode(Qt::ElideRight);
    button->setFixedHeight(40);
    button->setFocusPolicy(Qt::TabFocus);
    set_look(button, "drop_down");
    button->setStyleSheet("QPushButton { padding-left: 94px; }");
    m_icon = new QLabel(button);
    m_icon->setObjectName("wd_effect_icon");
    m_icon->setGeometry(11, 0, 64, 40);
    return button;
}

QWidget *effect_page::make_settings()
{
    constexpr int text_settings = 27;
    QWidget *settings = make_panel("wd_setting_content", "panel");
    auto *layout = new QVBoxLayout(settings);
    layout->setContentsMargins(16, 14, 16, 16);
    layout->setSpacing(14);
    layout->addWidget(make_caption("lb_effect_settings", text_settings, "title", 14));
    layout->addWidget(m_panel);
    return settings;
}

QWidget *effect_page::make_description()
{
    constexpr int text_description = 635;
    auto *text = make_widget<QLabel>("lb_orva_description", text_description);
    text->setProperty("font_role", "EurostileHea 14");
    text->setProperty("tip_id", -1); // it is never cut short
    text->setWordWrap(true);

    auto *description = new description_ground;
    description->setObjectName("orva_description");
    auto *layout = new QVBoxLayout(description);
    layout->setContentsMargins(16, 16, 16, 16);
    layout->setSpacing(12);
    layout->addStretch();
    layout->addWidget(text);
    if (!m_style.is_description_beside_keys)
        layout->addWidget(m_orva_brightness);
    return description;
}

void effect_page::report_to_client()
{
    using client = effect_setting_client_i;
    connect(m_panel->speed, &groove_slider::edited, this,
        [this](int value) { tell(&client::on_speed_changed, value); });
    for (slider_c *slider : {m_panel->brightness, m_orva_slider})
        connect(slider, &groove_slider::edited, this,
            [this](int value) { tell(&client::on_brightness_changed, value); });
    connect(m_panel, &effect_panel::color_mode_changed, this,
        [this](bool is_custom) { tell(&client::on_color_mode_changed, is_custom); });
    connect(m_panel, &effect_panel::theme_changed, this,
        [this](int theme) { tell(&client::on_theme_changed, theme); });
    connect(m_panel, &effect_panel::settings_changed, this, [this] { tell(&client::on_settings_changed); });
}

void effect_page::attach(QWidget *host)
{
    fill_place(host, this);
}

// --- effects ---

void effect_page::set_effects(const QVector<int> &effects)
{
    m_effects.clear_items();
    for (const int effect : m_style.order)
        if (effects.contains(effect))
            m_effects.add_item(
                get_effect_name(effect), get_effect_icon(effect), get_effect_icon(effect), effect, 0);
}

void effect_page::on_selection_changed(combobox_fm_i *, int effect)
{
    tell(&effect_setting_client_i::on_effect_changed, effect);
    apply_effect_layout(effect);
    tell(&effect_setting_client_i::on_settings_changed);
    show_effect(effect);
    lay_out_description();
}

void effect_page::apply_effect_layout(int effect)
{
    effect_rule rule = m_style.rule_of(effect);
    if (m_style.lacks_colors(m_product_type) || (m_style.is_description_beside_keys && !m_has_color_area))
        rule.has_color_area = false;
    m_panel->follow(rule);
    m_settings->setVisible(rule.content == effect_rule::panel);
    m_description->setVisible(rule.content == effect_rule::description);
}

void effect_page::show_effect(int effect)
{
    m_button->setText(m_effects.item_text(effect));
    m_button->setToolTip(m_button->text());
    m_icon->setPixmap(m_effects.item_icon(current_effect()));
    tell(&effect_setting_client_i::on_effect_shown);
    tell(&effect_setting_client_i::on_effect_shown_done);
}

void effect_page::retranslate()
{
    for (const int effect : m_style.order)
        m_effects.set_item_text(effect, get_effect_name(effect));
    m_button->setText(m_effects.item_text(current_effect()));
}

// --- the description ---

bool effect_page::eventFilter(QObject *, QEvent *event)
{
    if (event->type() == QEvent::Resize)
        lay_out_description();
    return false;
}

void effect_page::lay_out_description()
{
    int width = std::max(568, this->width());
    if (m_style.is_description_beside_keys) {
        const QWidget *window = find_main_window();
        width = window ? int((window->width() - 1044) * 0.29624478442280944 + 266) : this->width();
        m_description->setMinimumHeight(std::max(300, width - 127));
    } else {
        m_description->setFixedHeight(width - 268);
    }
    if (parent() && (m_style.is_description_beside_keys || m_description->isVisible()))
        post_custom_event(parent(), description_width_event, width);
}

// --- the panel ---

bool effect_page::is_custom_color()
{
    return m_panel->is_custom_color();
}

void effect_page::set_custom_color(bool is_custom)
{
    m_panel->select_color_mode(is_custom);
}

void effect_page::set_color_selection(quint8 selection)
{
    m_panel->set_color_selection(selection);
}

QVector<QColor> effect_page::colors()
{
    return m_panel->colors();
}

void effect_page::set_speed(int speed)
{
    m_panel->speed->set_value(speed);
}

void effect_page::set_brightness(int brightness)
{
    m_panel->brightness->set_value(brightness);
}

void effect_page::set_orva_brightness(int brightness)
{
    if (m_orva_brightness)
        m_orva_slider->set_value(brightness);
}

void effect_page::set_speed_range(int lowest, int highest)
{
    m_panel->speed->set_range(highest, lowest, 1);
}

void effect_page::set_brightness_range(int lowest, int highest)
{
    m_panel->brightness->set_range(highest, lowest, 1);
}
