#include "utility/lighting/color_picker.h"

#include "kit/color_swatch.h"
#include "kit/host.h"
#include "kit/place.h"
#include "utility/function_controls/control_panel.h"
#include "utility/lighting/color_fields.h"
#include "utility/lighting/color_wheel.h"
#include "utility/lighting/gradient_presets.h"
#include "utility/lighting/lighting_widgets.h"
#include "utility/lighting/marker_bar.h"

#include <QButtonGroup>
#include <QStackedWidget>

static constexpr int first_custom_id = 16; // among the swatches
static constexpr int right_half = 256; // where it begins
static constexpr int right_width = 218;

color_picker::color_picker(bool has_intensity)
    : anchored_popup(has_intensity ? "btn_color_picker_fm_c" : "btn_color_picker_ex2_fm")
{
    add_tools(has_intensity);
    add_mode_buttons();
    m_pages = new QStackedWidget(body());
    m_pages->setObjectName("tabWidget");
    m_pages->setGeometry(right_half, 62, right_width, 155);
    m_pages->addWidget(make_solid_page());
    m_pages->addWidget(make_gradient_page());
    set_color(Qt::red);
    show_page(solid_page);
    attach_to_host(this);
}

void color_picker::add_tools(bool has_intensity)
{
    m_wheel = new color_wheel(
        ":/graphics/popup_window/Color_Dropdown/Color-picker.png", 40, color_wheel::shows_color, body());
    m_wheel->move(22, 20);
    connect(m_wheel, &color_wheel::picked, this, [this](QColor color) {
        // After "no colour" the user wants light again.
        color.setAlpha(m_color.alpha() ? m_color.alpha() : 255);
        edit(color);
    });
    m_fields = new color_fields(Qt::Vertical, 21, has_intensity, body());
    m_fields->move(170, 26);
    connect(m_fields, &color_fields::edited, this, &color_picker::edit);
    m_intensity_bar = new intensity_bar(body());
    m_intensity_bar->setVisible(has_intensity);
    connect(m_intensity_bar, &intensity_bar::edited, this, &color_picker::edit);
    m_stop_bar = new stop_bar(body());
    m_stop_bar->move(17, 157);
    connect(m_stop_bar, &stop_bar::selected, this, &color_picker::select_stop);
}

void color_picker::add_mode_buttons()
{
    constexpr int text_solid = 454, text_gradient = 455;

    m_modes = new QButtonGroup(this);
    m_modes->addButton(make_widget<QPushButton>("btn_solid", text_solid), solid_page);
    m_modes->addButton(make_widget<QPushButton>("btn_gradient", text_gradient), gradient_page);
    for (QAbstractButton *button : m_modes->buttons()) {
        button->setParent(body());
        button->setCheckable(true);
        button->setFocusPolicy(Qt::TabFocus);
        button->setGeometry(
            right_half + m_modes->id(button) * (right_width / 2 + 2), 20, right_width / 2 - 2, 30);
    }
    connect(m_modes, &QButtonGroup::idClicked, this, [this](int id) {
        turn_to(page(id));
        tell_change();
    });
}

QWidget *color_picker::make_solid_page()
{
    constexpr int custom_row = 82;
    constexpr int pitch = 28;

    auto *page = new QWidget;
    page->setObjectName("wg_solid_mode");
    m_swatches = add_fixed_swatches(page, {0, 6});
    for (int i = 0; i < custom_color_count; ++i) {
        auto *swatch = new color_swatch(QString("btn_custom_color_%1").arg(i), page);
        swatch->setCheckable(true);
        swatch->move((i + 1) * pitch, custom_row);
        m_swatches->addButton(swatch, first_custom_id + i);
    }
    connect(m_swatches, &QButtonGroup::idClicked, this, [this](int id) {
        auto *swatch = static_cast<color_swatch *>(m_swatches->button(id));
        m_tuned = id >= first_custom_id ? swatch : nullptr;
        set_color(swatch->color());
        m_wheel->hide_cursor();
        tell_change();
    });
    QPushButton *keep =
        make_icon_button("btn_add_custom_solid_color", "Color_Dropdown/Add_custom-color_icon", page);
    keep->move(0, custom_row);
    connect(keep, &QPushButton::clicked, this, &color_picker::keep_color);
    return page;
}

QWidget *color_picker::make_gradient_page()
{
    constexpr int text_add_gradient = 456;

    auto *keep = make_widget<QPushButton>("btn_add_gradient", text_add_gradient);
    keep->setIcon(QIcon(":/graphics/popup_window/Color_Dropdown/Plus_normal.png"));
    keep->setFocusPolicy(Qt::TabFocus);
    connect(keep, &QPushButton::clicked, this, [this] {
        if (m_stops.isEmpty())
            return;
        m_presets->add(m_stops);
        m_presets->mark_last();
    });
    m_presets = new gradient_presets;
    connect(m_presets, &gradient_presets::chosen, this, &color_picker::take_preset);
    QWidget *well = make_panel("wg_scroller_container", "content");
    fill_place(well, m_presets);

    auto *page = new QWidget;
    page->setObjectName("wg_preset");
    auto *layout = new QVBoxLayout(page);
    layout->setContentsMargins({});
    layout->addWidget(keep);
    layout->addWidget(well, 1);
    return page;
}

// --- opening and closing ---

void color_picker::set_client(btn_color_picker_client_i *client, int stop_count)
{
    const QVector<QColor> first_stops = {Qt::red, Qt::green, Qt::blue, Qt::white};
    m_client = client;
    if (m_stops.isEmpty())
        m_stops = first_stops;
    m_stops.resize(std::max(0, stop_count));
}

void color_picker::show_picker(QPoint position, int context_value, int mode)
{
    m_context_value = context_value;
    m_solid_color = m_color;
    m_modes->button(solid_page)->setEnabled(mode != gradient_only);
    m_modes->button(gradient_page)->setEnabled(mode != solid_only);
    m_wheel->hide_cursor();

    const bool is_kept = m_presets->mark_same(m_stops);
    if (mode == gradient_only || (mode != solid_only && (is_kept || has_gradient()))) {
        show_page(gradient_page);
    } else {
        const bool starts_with_first_stop = context_value == 30 || context_value == 480;
        if (starts_with_first_stop && !m_stops.isEmpty())
            set_color(m_stops[0]);
        show_page(solid_page);
    }
    open_at(position, width() - anchor_margin - m_anchor_width, m_anchor_width);
}

void color_picker::closeEvent(QCloseEvent *)
{
    m_selected_stop = -1;
    if (m_client)
        m_client->on_picker_closed();
    m_stops.fill(QColor(0, 0, 0, 0));
}

void color_picker::show_page(page wanted)
{
    m_modes->button(wanted)->setChecked(true);
    m_pages->setCurrentIndex(wanted);
    m_stop_bar->setVisible(wanted == gradient_page);
    m_intensity_bar->move(17, wanted == gradient_page ? 193 : 157);
    set_body_size(500, wanted == gradient_page ? 233 : 203);
    uncheck_all(m_swatches);
    m_tuned = nullptr;
    if (wanted == solid_page)
        check_swatch_of_color();
    else if (!m_stops.isEmpty())
        select_stop(0); // the tools must have something to work on
}

// Neither the colour nor the gradient is lost by a look at the other page.
void color_picker::turn_to(page wanted)
{
    if (is_solid_mode()) {
        m_solid_color = m_color;
        if (!has_gradient())
            m_stops.fill(m_color);
    }
    if (wanted == solid_page)
        set_color(m_solid_color);
    show_page(wanted);
}

bool color_picker::has_gradient() const
{
    return m_stops.count(m_stops.value(0)) != m_stops.size();
}

bool color_picker::is_solid_mode()
{
    return m_pages->currentIndex() == solid_page;
}

// --- the colour ---

void color_picker::set_color(const QColor &color)
{
    m_color = color;
    m_wheel->show_color(color);
    m_fields->show_color(color);
    m_intensity_bar->show_color(color);
}

void color_picker::edit(const QColor &color)
{
    set_color(color);
    if (!is_solid_mode()) {
        set_stop_color(m_selected_stop, color);
        m_presets->recolor_clicked(m_selected_stop, color);
    } else if (m_tuned) {
        m_tuned->set_color(color);
    } else {
        uncheck_all(m_swatches);
    }
    tell_change();
}

void color_picker::tell_change()
{
    if (m_client)
        m_client->on_color_changed();
}

// --- solid colours ---

void color_picker::check_swatch_of_color()
{
    for (QAbstractButton *button : m_swatches->buttons())
        if (const auto *swatch = static_cast<color_swatch *>(button);
            !swatch->stops().isEmpty() && swatch->color() == m_color)
            return button->setChecked(true);
}

color_swatch *color_picker::custom_swatch(int key) const
{
    return key < first_custom_key
        ? nullptr
        : static_cast<color_swatch *>(m_swatches->button(key - first_custom_key + first_custom_id));
}

// In the chosen place, or in the first free one, or in the first.
void color_picker::keep_color()
{
    color_swatch *place = custom_swatch(first_custom_key);
    for (int key = first_custom_key + custom_color_count - 1; key >= first_custom_key; --key)
        if (custom_swatch(key)->stops().isEmpty())
            place = custom_swatch(key);
    if (m_swatches->checkedId() >= first_custom_id)
        place = static_cast<color_swatch *>(m_swatches->checkedButton());
    place->set_color(m_color);
}

void color_picker::set_custom_color(int key, const QColor &color)
{
    if (color_swatch *swatch = custom_swatch(key))
        swatch->set_color(color);
}

QColor color_picker::custom_color(int key, bool *is_used)
{
    const color_swatch *swatch = custom_swatch(key);
    if (is_used)
        *is_used = swatch && !swatch->stops().isEmpty();
    return swatch ? swatch->color() : Qt::black;
}

// --- gradients ---

void color_picker::set_stop_color(int index, const QColor &color)
{
    if (index < 0 || index >= m_stops.size())
        return;
    m_stops[index] = color;
    m_stop_bar->show_stops(m_stops, m_selected_stop);
}

void color_picker::select_stop(int stop)
{
    m_selected_stop = stop;
    m_stop_bar->show_stops(m_stops, stop);
    m_wheel->hide_cursor();
    set_color(m_stops[stop]);
}

void color_picker::take_preset(const QVector<QColor> &colors)
{
    for (int stop = 0; stop < m_stops.size(); ++stop)
        m_stops[stop] = colors.value(stop, Qt::black);
    if (!m_stops.isEmpty())
        select_stop(0);
    tell_change();
}

QWidget *color_picker::add_preset(const QVector<QColor> &colors)
{
    return m_presets->add(colors);
}

void color_picker::clear_presets()
{
    m_presets->clear();
}

int color_picker::preset_count()
{
    return m_presets->count();
}

QVector<QColor> color_picker::preset_colors(int index)
{
    return m_presets->colors(index);
}
