#include "utility/macro/step_view.h"

#include "foundation/ui_text.h"
#include "kit/colours.h"
#include "kit/sharp_pictures.h"
#include "platform/keys.h"
#include "utility/macro/step_layout.h"

#include <QContextMenuEvent>
#include <QPainter>
#include <QPixmapCache>
#include <QScrollArea>
#include <QSpinBox>

namespace
{
constexpr QMargins tile_margins(6, 5, 6, 5);
constexpr int icon_width = 31;
constexpr int arrow_width = 24;
constexpr int narrowest_key = 92;
const QColor key_colour(0x2b, 0x4b, 0x5c);

QString text_of(const macro_steps::step &step)
{
    return step.is_delay() ? QString("%1ms").arg(step.delay) : get_step_key_name(step.key.key_map);
}

QRect text_area(const QRect &place, bool is_delay)
{
    return (place - tile_margins).adjusted(icon_width, 0, is_delay ? -4 : -arrow_width, 0);
}

void draw_icon(QPainter &painter, const QRect &area, const QString &name)
{
    QPixmap icon;
    if (!QPixmapCache::find(name, &icon)) { // a pixmap's own use of the cache looks at the file each time
        icon.load(":/graphics/macro/Buttons/MACRO-RECORDING/" + name + ".png");
        QPixmapCache::insert(name, icon);
    }
    draw_around(painter, area.center(), icon);
}
} // namespace

QString get_step_key_name(quint8 code)
{
    static const QHash<int, int> buttons = {
        {macro_key_info_t::left, 564}, {macro_key_info_t::right, 565}, {macro_key_info_t::middle, 568}};
    return buttons.contains(code) ? get_ui_text(buttons[code]) : get_usage_key_name(code);
}

step_view::step_view(macro_steps &steps, arrangement arrangement, QScrollArea *area)
    : m_steps(steps)
    , m_arrangement(arrangement)
    , m_area(area)
    , m_delay_editor(new QSpinBox(this))
{
    setObjectName(arrangement == arrangement::list ? "wg_list" : "wg_tile");
    setProperty("font_role", "EurostileHea 14");
    setFocusPolicy(Qt::ClickFocus);
    area->setWidget(this);
    connect(&steps, &macro_steps::changed, this, &step_view::on_steps_changed);
    connect(&steps, &macro_steps::inserted, this, &step_view::scroll_to);

    m_delay_editor->setObjectName("sb_time");
    m_delay_editor->setProperty("font_role", property("font_role"));
    m_delay_editor->setRange(1, macro_steps::longest_delay);
    m_delay_editor->setSuffix("ms");
    m_delay_editor->setAlignment(Qt::AlignCenter);
    m_delay_editor->setButtonSymbols(QSpinBox::NoButtons);
    m_delay_editor->setContextMenuPolicy(Qt::NoContextMenu);
    m_delay_editor->hide();
    connect(m_delay_editor, qOverload<int>(&QSpinBox::valueChanged), this, [this](int ms) {
        const QScopedValueRollback typing(m_is_typing, true);
        if (m_chosen >= 0)
            m_steps.set_delay(m_chosen, ms);
    });
    connect(m_delay_editor, &QSpinBox::editingFinished, this, [this] {
        if (m_delay_editor->hasFocus())
            setFocus();
        m_delay_editor->hide();
    });
}

void step_view::scroll_to(int index)
{
    if (!isVisible())
        return;
    resize(width(), qMax(height(), minimumHeight())); // the scroll area would do so only later
    m_area->ensureVisible(0, place_of(index).center().y(), 0, step_height);
}

void step_view::set_hint(const QString &text)
{
    m_hint = text;
    update();
}

void step_view::on_steps_changed()
{
    if (!m_is_typing) {
        m_chosen = -1;
        m_delay_editor->hide();
    }
    lay_out();
}

// --- places ---

void step_view::lay_out()
{
    m_places.clear();
    if (!isVisible())
        return;
    m_widths.clear();
    QVector<step_shape> shapes;
    for (int index = 0; index < m_steps.count(); ++index)
        shapes.append({width_of(m_steps.at(index)), !m_steps.is_key(index)});
    m_places = m_arrangement == arrangement::list ? lay_out_list(shapes) : lay_out_tiles(shapes, width());
    setMinimumHeight(m_places.isEmpty() ? 0 : m_places.last().bottom() + first_step_place.y());
    m_delay_editor->setGeometry(text_area(place_of(m_chosen), true).adjusted(-2, 2, 2, -2));
    update();
}

int step_view::width_of(const macro_steps::step &step)
{
    const int digits = 1 + int(std::log10(qMax(step.delay, 1)));
    int &width = m_widths[step.is_delay() ? -digits : step.key.key_map];
    if (width > 0)
        return width;
    const QString text = step.is_delay() ? QString(digits, '0') + "ms" : text_of(step);
    width = fontMetrics().horizontalAdvance(text) + icon_width + 2 * tile_margins.left();
    return width = step.is_delay() ? width + 16 : qMax(width + arrow_width + 4, narrowest_key);
}

int step_view::step_at(QPoint position) const
{
    for (int index = 0; index < m_places.size(); ++index)
        if (m_places[index].contains(position))
            return index;
    return -1;
}

// --- painting ---

void step_view::paintEvent(QPaintEvent *event)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    if (m_places.isEmpty()) {
        painter.setPen(colour::hint);
        painter.drawText(rect().adjusted(24, 0, -24, 0), Qt::AlignCenter | Qt::TextWordWrap, m_hint);
    }
    for (int index = 0; index < m_places.size(); ++index)
        if (m_places[index].bottom() >= event->rect().top()
            && m_places[index].top() <= event->rect().bottom()) {
            paint_joint(painter, index);
            paint_step(painter, index);
        }
}

void step_view::paint_joint(QPainter &painter, int index) const
{
    const QRect &place = m_places[index];
    const int line = place.top() + step_height / 2 - 1;
    if (m_arrangement == arrangement::tiles) {
        const int from = index == 0 ? place.center().x() : place.left();
        const int to = index + 1 == m_places.size() ? place.center().x() : place.right();
        painter.fillRect(QRect(QPoint(from, line), QPoint(to, line + 1)), colour::line_hover);
    } else if (!m_steps.is_key(index)) {
        const int from = first_step_place.x() + tile_margins.left();
        painter.fillRect(QRect(QPoint(from, line), QPoint(place.center().x(), line + 1)), colour::line);
    }
}

void step_view::paint_step(QPainter &painter, int index) const
{
    const macro_steps::step &step = m_steps.at(index);
    const QRect tile = m_places[index] - tile_margins;
    painter.setBrush(step.is_delay() ? colour::well : key_colour);
    painter.setPen(index == m_chosen ? colour::accent : step.is_delay() ? colour::line : key_colour);
    painter.drawRoundedRect(QRectF(tile).adjusted(0.5, 0.5, -0.5, -0.5), 4, 4);
    painter.setPen(step.is_delay() ? colour::text : colour::title);
    painter.drawText(text_area(m_places[index], step.is_delay()), Qt::AlignCenter, text_of(step));

    const QRect icon(tile.topLeft(), QSize(icon_width, tile.height()));
    if (step.is_delay())
        return draw_icon(painter, icon, "Stop_watch");
    const bool is_button = step.key.key_map >= macro_key_info_t::left && step.key.key_map <= 244;
    draw_icon(painter, icon, is_button ? "Mouse_icon" : "KB_icon");
    draw_icon(painter, tile.adjusted(tile.width() - arrow_width, 0, 0, 0),
        step.key.key_action == macro_key_info_t::press ? "Arrow_down" : "Arrow_up");
}

// --- input ---

void step_view::mousePressEvent(QMouseEvent *event)
{
    m_chosen = step_at(event->pos());
    update();
    if (m_chosen >= 0 && !m_steps.is_key(m_chosen) && event->button() == Qt::LeftButton
        && text_area(m_places[m_chosen], true).contains(event->pos()))
        edit_delay();
}

void step_view::edit_delay()
{
    const QSignalBlocker quiet(m_delay_editor);
    m_delay_before = m_steps.at(m_chosen).delay;
    m_delay_editor->setValue(m_delay_before);
    lay_out();
    m_delay_editor->show();
    m_delay_editor->setFocus();
    m_delay_editor->selectAll();
}

void step_view::cancel_delay()
{
    m_delay_editor->setValue(m_delay_before);
    setFocus();
}

void step_view::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_Delete && m_chosen >= 0)
        m_steps.remove(m_chosen);
    else if (event->key() == Qt::Key_Escape && m_delay_editor->isVisible())
        cancel_delay();
    else
        event->ignore();
}

void step_view::contextMenuEvent(QContextMenuEvent *event)
{
    m_chosen = step_at(event->pos());
    update();
    emit menu_wanted(m_chosen, event->globalPos());
}
