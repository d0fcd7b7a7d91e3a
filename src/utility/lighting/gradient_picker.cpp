#include "utility/lighting/gradient_picker.h"

#include "contracts/key_gradient.h"
#include "foundation/ui_text.h"
#include "kit/color_swatch.h"
#include "kit/host.h"
#include "kit/style.h"
#include "utility/function_controls/control_panel.h"
#include "utility/lighting/color_fields.h"
#include "utility/lighting/color_wheel.h"
#include "utility/lighting/gradient_bar.h"
#include "utility/lighting/lighting_widgets.h"

#include <QApplication>
#include <QMouseEvent>

namespace
{
constexpr int pitch = 26; // of the swatches
constexpr int middle_column = 217; // where it begins
constexpr int right_column = 515;
constexpr int swatch_top = 64;

constexpr struct {
    int direction;
    int text;
} flows[] = {{0, 194}, {4, 435}, {5, 436}, {2, 437}, {3, 438}};

const QColor presets[] = {{179, 0, 0}, {255, 0, 0}, {255, 71, 0}, {255, 106, 0}, {255, 157, 71},
    {248, 232, 0}, {246, 255, 78}, {201, 255, 78}, {165, 225, 78}, {132, 255, 78}, {0, 255, 0}, {0, 207, 55},
    {0, 166, 44}, {0, 207, 124}, {0, 207, 158}, {0, 203, 207}, {41, 197, 255}, {37, 162, 233}, {99, 158, 239},
    {37, 132, 233}, {0, 72, 255}, {15, 15, 255}, {15, 15, 188}, {89, 7, 255}, {121, 12, 255}, {161, 12, 255},
    {170, 108, 232}, {181, 10, 216}, {205, 10, 217}, {217, 10, 125}};

QString numbered(const char *name, int number)
{
    return name + QString::number(number).rightJustified(2, '0');
}
} // namespace

gradient_picker::gradient_picker()
    : anchored_popup("btn_color_picker_ex_fm_c")
{
    set_body_size(659, 251);
    add_tools();
    add_presets();
    add_places();
    add_flow_and_gradient();
    m_dragged = new color_swatch("wg_dragged", body());
    m_dragged->setAttribute(Qt::WA_TransparentForMouseEvents);
    m_dragged->hide();
    m_solid->set_color(Qt::black);
    set_gradient({});
    attach_to_host(this);
}

void gradient_picker::add_tools()
{
    m_wheel = new color_wheel(
        ":/graphics/popup_window/Color_Dropdown_ex/Color-picker.png", 70, color_wheel::offers_shades, body());
    m_wheel->move(20, 32);
    connect(m_wheel, &color_wheel::picked, this, &gradient_picker::pick);

    m_solid = new color_swatch("wg_solid_rect", body());
    m_solid->setCheckable(true);
    m_solid->move(middle_column, 22);
    m_solid->installEventFilter(this);
    connect(m_solid, &QAbstractButton::clicked, this, &gradient_picker::make_solid);

    m_fields = new color_fields(Qt::Horizontal, 14, false, body());
    m_fields->move(middle_column + 57, 21);
    connect(m_fields, &color_fields::edited, this, [this](const QColor &color) {
        m_wheel->show_color(color);
        pick(color);
        if (place *chosen = chosen_place()) {
            set_stops(*chosen->gradient, solid_stops(color));
            chosen->swatch->set_color(color);
        }
    });
}

void gradient_picker::add_presets()
{
    constexpr int columns = 10;
    for (int i = 0; i < int(std::size(presets)); ++i) {
        auto *swatch = new color_swatch(numbered("btn_color_", i), body());
        swatch->set_color(presets[i]);
        swatch->move(middle_column + i % columns * pitch, swatch_top + i / columns * pitch);
        swatch->installEventFilter(this);
        connect(swatch, &QAbstractButton::clicked, this, [this, i] {
            show_color(presets[i]);
            make_solid();
        });
    }
}

void gradient_picker::add_places()
{
    constexpr int count = 12, columns = 4;
    for (int i = 0; i < count; ++i) {
        auto *swatch = new color_swatch(numbered("btn_custom_color_", i), body());
        swatch->move(right_column + i % columns * pitch, swatch_top + i / columns * pitch);
        swatch->setContextMenuPolicy(Qt::CustomContextMenu);
        connect(swatch, &QAbstractButton::clicked, this, [this, i] { take(m_places[i]); });
        connect(swatch, &QWidget::customContextMenuRequested, this, [this, i] { fill(m_places[i], {}); });
        m_places.push_back({swatch, {}});
    }

    QPushButton *add = make_icon_button("btn_add", "Color_Dropdown_ex/add_plus", body());
    add->move(right_column + 2 * pitch, 22);
    connect(add, &QPushButton::clicked, this, [this] {
        const auto free = std::ranges::find_if(m_places, [](const place &one) { return !one.gradient; });
        if (chosen_place() || free != m_places.end())
            fill(chosen_place() ? *chosen_place() : *free, gradient());
    });
    QPushButton *remove = make_icon_button("btn_delete", "Color_Dropdown_ex/garbage_can", body());
    remove->move(right_column + 3 * pitch, 22);
    connect(remove, &QPushButton::clicked, this, [this] {
        if (place *chosen = chosen_place())
            fill(*chosen, {});
    });
}

void gradient_picker::add_flow_and_gradient()
{
    constexpr int text_flow = 439, text_gradient = 440, text_drag_colors = 3250;
    constexpr int top = 158, bar_left = 464;

    const auto add_caption = [this](const char *name, int text, int left, int width) {
        QLabel *caption = make_caption(name, text, "title", 14);
        caption->setParent(body());
        caption->setGeometry(left, top, width, 20);
    };
    add_caption("lb_color_flow_effect", text_flow, middle_column, 230);
    add_caption("lb_color_gradient", text_gradient, bar_left + 5, 175);

    m_flow_button = make_widget<QPushButton>("btn_color_cycle");
    m_flow_button->setParent(body());
    m_flow_button->setGeometry(middle_column, top + 26, 230, 26);
    set_look(m_flow_button, "drop_down");
    m_flows.init(m_flow_button, this);
    for (const auto &flow : flows)
        m_flows.add_item({}, {}, {}, flow.direction, 0);

    m_bar = new gradient_bar(body());
    m_bar->setProperty("tip_id", text_drag_colors);
    m_bar->move(bar_left, top + 26);
    m_bar->installEventFilter(this);
    connect(m_bar, &gradient_bar::clicked, this, [this] { set_solid_mode(false); });
    connect(m_bar, &gradient_bar::edited, this, &gradient_picker::on_stops_edited);
}

void gradient_picker::retranslate()
{
    for (const auto &[direction, text] : flows)
        m_flows.set_item_text(direction, get_ui_text(text));
    m_flow_button->setText(m_flows.item_text(m_edited.flow_direction));
}

void gradient_picker::closeEvent(QCloseEvent *)
{
    m_dragged->hide();
    m_grip.reset();
    choose(nullptr);
    if (m_client)
        m_client->on_picker_closed();
}

// --- the edited record ---

key_gradient_t gradient_picker::gradient()
{
    set_stops(m_edited, m_bar->stops());
    return m_edited;
}

void gradient_picker::set_gradient(const key_gradient_t &gradient)
{
    m_edited = gradient;
    QGradientStops stops = get_stops(gradient);
    const bool is_solid = stops.size() < 2 || (stops.size() == 2 && stops[0].second == stops[1].second);
    show_color(stops.isEmpty() ? m_solid->color() : stops[0].second);
    if (is_solid) {
        stops = m_solid->stops();
        m_edited.preset_index = -1;
        m_edited.flow_direction = 0;
    }
    stops.last().first = 1;
    m_bar->set_stops(stops);
    set_solid_mode(is_solid); // a pick must not cost the gradient that the user has made
    choose(nullptr);
    m_flows.set_current_item(m_edited.flow_direction);
    retranslate();
}

void gradient_picker::show_color(const QColor &color)
{
    m_solid->set_color(color);
    m_fields->show_color(color);
    m_wheel->show_color(color);
    m_wheel->hide_cursor();
}

// Beside a gradient the colour waits in its swatch until it is dragged.
void gradient_picker::pick(const QColor &color)
{
    m_solid->set_color(color);
    m_fields->show_color(color);
    if (m_is_solid)
        m_bar->set_stops(m_solid->stops());
    tell_change();
}

void gradient_picker::make_solid()
{
    choose(nullptr);
    set_solid_mode(true);
    pick(m_solid->color());
}

void gradient_picker::set_solid_mode(bool is_solid)
{
    m_is_solid = is_solid;
    m_solid->setChecked(is_solid);
    m_bar->set_highlighted(!is_solid);
}

void gradient_picker::on_stops_edited()
{
    set_solid_mode(false);
    if (place *chosen = chosen_place())
        fill(*chosen, gradient());
    tell_change();
}

void gradient_picker::on_selection_changed(combobox_fm_i *, int direction)
{
    m_edited.flow_direction = direction;
    tell_change();
}

void gradient_picker::tell_change()
{
    if (m_client)
        m_client->on_color_changed();
}

// --- the places that keep gradients ---

void gradient_picker::fill(place &target, const std::optional<key_gradient_t> &gradient)
{
    target.gradient = gradient;
    target.swatch->set_stops(gradient ? get_stops(*gradient) : QGradientStops());
    if (!gradient)
        target.swatch->setChecked(false);
    target.swatch->setCheckable(gradient.has_value());
}

gradient_picker::place *gradient_picker::chosen_place()
{
    const auto found =
        std::ranges::find_if(m_places, [](const place &one) { return one.swatch->isChecked(); });
    return found == m_places.end() ? nullptr : &*found;
}

void gradient_picker::choose(const place *chosen)
{
    for (const place &one : m_places)
        if (&one != chosen)
            one.swatch->setChecked(false);
}

void gradient_picker::take(const place &chosen)
{
    choose(&chosen);
    if (const QGradientStops stops = chosen.swatch->stops(); !stops.isEmpty())
        m_bar->set_stops(stops.size() == 1 ? solid_stops(stops[0].second) : stops);
    set_solid_mode(false);
    tell_change();
}

void gradient_picker::set_custom_gradients(const QVector<key_gradient_t> &gradients)
{
    for (int i = 0; i < int(m_places.size()); ++i)
        fill(m_places[i], i < gradients.size() ? std::optional(gradients[i]) : std::nullopt);
}

QVector<key_gradient_t> gradient_picker::custom_gradients()
{
    QVector<key_gradient_t> gradients;
    for (const place &one : m_places)
        if (one.gradient)
            gradients.append(*one.gradient);
    return gradients;
}

// --- dragging ---
// Nothing leaves the window, and a pop-up holds the pointer anyway: the desktop's drag and drop has no part.

bool gradient_picker::eventFilter(QObject *watched, QEvent *event)
{
    const bool is_mouse = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseMove
        || event->type() == QEvent::MouseButtonRelease;
    return is_mouse && follow_drag(static_cast<QWidget *>(watched), *static_cast<QMouseEvent *>(event));
}

bool gradient_picker::follow_drag(QWidget *source, const QMouseEvent &event)
{
    const QPoint point = source->mapToParent(event.pos());
    if (event.type() == QEvent::MouseButtonPress) {
        const bool can_drag =
            event.button() == Qt::LeftButton && (source != m_bar || m_bar->is_on_gradient(event.pos()));
        m_grip = can_drag ? std::optional(point) : std::nullopt;
        return false;
    }
    if (event.type() == QEvent::MouseButtonRelease) {
        m_grip.reset();
        if (m_dragged->isHidden())
            return false;
        drop(source, point);
        return true;
    }
    if (!m_grip
        || (m_dragged->isHidden() && (point - *m_grip).manhattanLength() < QApplication::startDragDistance()))
        return false;
    m_dragged->set_stops(source == m_bar ? m_bar->stops() : static_cast<color_swatch *>(source)->stops());
    m_dragged->move(point + QPoint(6, 6));
    m_dragged->show();
    if (source != m_bar)
        m_bar->preview(m_dragged->color(), m_bar->mapFromParent(point));
    return true;
}

void gradient_picker::drop(QWidget *source, QPoint point)
{
    m_dragged->hide();
    if (source != m_bar) {
        static_cast<color_swatch *>(source)->setDown(false);
        return m_bar->drop(m_dragged->color(), m_bar->mapFromParent(point));
    }
    for (place &one : m_places)
        if (one.swatch->geometry().contains(point))
            fill(one, gradient());
}
