#include "gui/shell/product_strip.h"

#include "foundation/product_registry.h"
#include "kit/colours.h"
#include "kit/sharp_pictures.h"
#include "kit/text_fit.h"

#include <QMouseEvent>
#include <QPainter>

static constexpr int picture_width = 106;
static constexpr int step = picture_width + 24;
static constexpr int picture_top = 3;
static constexpr int name_top = 65;
static constexpr int name_width = step - 8;
static constexpr int name_flags = Qt::AlignCenter | Qt::TextWordWrap;
static constexpr int hold_time = 200;
static const QString pictures = ":/graphics/header/product_select/";

static const QPixmap &get_picture(const QString &path)
{
    static QHash<QString, QPixmap> loaded;
    QPixmap &picture = loaded[path];
    if (picture.isNull())
        picture.load(path);
    return picture;
}

product_strip::product_strip(QWidget *parent)
    : QWidget(parent)
{
    setMouseTracking(true);
    setFocusPolicy(Qt::TabFocus);
    m_offset.setDuration(320);
    m_offset.setEasingCurve(QEasingCurve::OutBack); // a small recoil at the end
    m_light.setEasingCurve(QEasingCurve::OutCubic);
}

void product_strip::show_products(const QVector<product_place> &products, int selected)
{
    const int pressed = m_pressed < 0 ? 0 : m_places[m_pressed].type;
    const int pointed = m_pointed < 0 ? 0 : m_places[m_pointed].type;
    const int before = get_selected();
    m_places = products;
    const bool is_new = std::exchange(m_selected, selected) != selected;
    if (m_pointed >= m_places.size())
        m_pointed = -1;
    if (m_pressed >= 0 && (m_pressed = index_of(pressed)) < 0)
        end_drag();
    scroll_places(0);
    if (is_new || get_selected() != before) // otherwise the user looks where he likes
        show_place(get_selected());
    // The mark of the keyboard stays at its product, unless another is selected.
    if (const int marked = index_of(is_new ? selected : pointed); hasFocus() && marked >= 0)
        point_at(marked);
    update();
}

// Geometry

int product_strip::visible_count() const
{
    return qMax(1, width() / step);
}

QRect product_strip::get_place_at(int index) const
{
    return {qRound(index * step - m_offset.value()), 0, step, height()};
}

QRect product_strip::get_arrow(int index) const
{
    return {get_place_at(index).right() - 20, 6, 15, 15};
}

int product_strip::find_place(const QPoint &point) const
{
    for (int i = 0; i < m_places.size(); ++i)
        if (get_place_at(i).contains(point))
            return i;
    return -1;
}

int product_strip::index_of(int type) const
{
    for (int i = 0; i < m_places.size(); ++i)
        if (m_places[i].type == type)
            return i;
    return -1;
}

QRect product_strip::get_place(int type) const
{
    const int index = index_of(type);
    return index < 0 ? QRect() : get_place_at(index);
}

int product_strip::get_selected() const
{
    return qMax(0, index_of(m_selected));
}

// Scrolling

bool product_strip::can_scroll(int direction) const
{
    return direction < 0 ? m_first > 0 : m_first + visible_count() < m_places.size();
}

void product_strip::scroll_places(int count)
{
    const int last = qMax(0, m_places.size() - visible_count());
    m_first = qBound(0, m_first + count, last);
    if (m_offset.endValue().toDouble() != m_first * step)
        m_offset.glide_to(m_first * step);
    emit scrolled();
}

void product_strip::show_place(int index)
{
    if (index < m_first)
        scroll_places(index - m_first);
    else if (index >= m_first + visible_count())
        scroll_places(index - m_first - visible_count() + 1);
}

void product_strip::resizeEvent(QResizeEvent *)
{
    scroll_places(0);
    show_place(get_selected());
    m_offset.jump_to(m_first * step);
}

void product_strip::wheelEvent(QWheelEvent *event)
{
    const QPoint turn = event->angleDelta();
    if (const int way = turn.x() ? turn.x() : turn.y())
        scroll_places(way > 0 ? -1 : 1);
}

// Pointer

void product_strip::point_at(int index)
{
    if (index == m_pointed)
        return;
    if (m_pointed < 0)
        m_light.jump_to(index);
    else if (index >= 0)
        m_light.glide_to(index);
    m_pointed = index;
    update();
}

void product_strip::mousePressEvent(QMouseEvent *event)
{
    const int index = find_place(event->pos());
    if (index < 0 || event->button() != Qt::LeftButton) {
        event->ignore(); // free space moves the window
        return;
    }
    if (m_places[index].has_menu && get_arrow(index).adjusted(-4, -4, 4, 4).contains(event->pos())) {
        emit menu_wanted(m_places[index].type);
        return;
    }
    m_pressed = index;
    m_pointer = event->pos();
    m_hold.start(hold_time, this);
    emit picked(m_places[index].type);
}

void product_strip::timerEvent(QTimerEvent *)
{
    m_hold.stop();
    if (m_pressed < 0)
        return;
    m_drags = true;
    setCursor(QCursor(QPixmap(":/graphics/common/cursor/closed_hand.png")));
    update();
}

void product_strip::mouseMoveEvent(QMouseEvent *event)
{
    m_pointer = event->pos();
    point_at(find_place(m_pointer));
    if (m_drags)
        update();
    event->setAccepted(m_pressed >= 0 || m_pointed >= 0);
}

void product_strip::mouseReleaseEvent(QMouseEvent *event)
{
    const int from = m_drags ? m_pressed : -1;
    const int to = find_place(event->pos());
    end_drag();
    if (from >= 0 && to >= 0 && from != to)
        emit dropped(m_places[from].type, m_places[to].type);
}

void product_strip::end_drag()
{
    m_hold.stop();
    m_pressed = -1;
    m_drags = false;
    unsetCursor();
    update();
}

void product_strip::leaveEvent(QEvent *)
{
    if (!m_drags && !hasFocus())
        point_at(-1);
}

// Keyboard

void product_strip::focusInEvent(QFocusEvent *)
{
    point_at_selected();
}

void product_strip::point_at_selected()
{
    if (!m_places.isEmpty())
        point_at(get_selected());
}

void product_strip::focusOutEvent(QFocusEvent *)
{
    point_at(-1);
}

void product_strip::move_by_key(int direction)
{
    point_at(qBound(0, m_pointed + direction, m_places.size() - 1));
    show_place(m_pointed);
}

void product_strip::keyPressEvent(QKeyEvent *event)
{
    if (m_drags && event->key() == Qt::Key_Escape) {
        end_drag();
        return;
    }
    if (m_pointed < 0)
        point_at_selected(); // it had the focus before it had products
    if (m_pointed < 0) {
        QWidget::keyPressEvent(event);
        return;
    }
    const product_place pointed = m_places[m_pointed];
    switch (event->key()) {
    case Qt::Key_Left:
    case Qt::Key_Right:
        move_by_key(event->key() == Qt::Key_Left ? -1 : 1);
        if (event->modifiers() & Qt::ControlModifier && m_places[m_pointed].type != pointed.type) {
            emit dropped(pointed.type, m_places[m_pointed].type);
            point_at(index_of(pointed.type));
        }
        break;
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space:
        emit picked(pointed.type);
        break;
    case Qt::Key_Menu:
    case Qt::Key_Down:
        if (pointed.has_menu)
            emit menu_wanted(pointed.type);
        break;
    default:
        QWidget::keyPressEvent(event);
    }
}

// Painting

void product_strip::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    painter.setClipRect(0, 0, visible_count() * step, height());
    if (m_pointed >= 0) {
        const QPixmap &light = get_picture(pictures + "over.png");
        const QRectF place(m_light.value() * step - m_offset.value() + 4, 0, name_width, height());
        painter.drawPixmap(place, light, light.rect());
    }
    for (int i = 0; i < m_places.size(); ++i)
        if (get_place_at(i).intersects(rect()))
            paint_place(painter, i);
    paint_edges(painter);
    if (m_drags)
        paint_dragged(painter);
}

static QString get_icon(const product_place &place, const char *look)
{
    return pictures + "products_icon/" + global_func_c::get_alias_name(place.type) + '/' + look + ".png";
}

void product_strip::paint_place(QPainter &painter, int index) const
{
    const product_place &place = m_places[index];
    const QRect area = get_place_at(index);
    const bool is_selected = place.type == m_selected && place.is_connected;
    const QPoint corner(area.left() + (step - picture_width) / 2, picture_top);

    painter.setOpacity(m_drags && index == m_pressed ? 0.25 : 1);
    painter.drawPixmap(corner,
        get_picture(get_icon(place,
            !place.is_connected ? "inactive"
                : is_selected   ? "active"
                                : "normal")));
    if (!place.is_connected)
        painter.drawPixmap(corner, get_picture(pictures + "disconnected.png"));
    else if (place.needs_update)
        painter.drawPixmap(corner, get_picture(":/graphics/common/warning/warning_2.png"));
    if (place.has_menu)
        painter.drawPixmap(get_arrow(index).topLeft(),
            get_picture(pictures + (index == m_pointed ? "arrow/over.png" : "arrow/normal.png")));

    painter.setPen(is_selected   ? colour::title
            : index == m_pointed ? colour::accent
            : place.is_connected ? colour::hint
                                 : colour::disabled);
    const QRect text(area.left() + 4, name_top, name_width, height() - name_top - 2);
    // Names differ at their ends, as those of a mouse and its receiver do: none is cut short.
    painter.setFont(shrink_to_fit(font(), place.name, text.size(), name_flags));
    painter.drawText(text, name_flags, place.name);
    if (is_selected)
        painter.fillRect(area.left() + 4, height() - 2, name_width, 2, colour::accent);
    painter.setOpacity(1);
}

// While it scrolls, products fade in and out at both ends.
void product_strip::paint_edges(QPainter &painter) const
{
    if (m_offset.state() != QAbstractAnimation::Running)
        return;
    const QPixmap &right = get_picture(pictures + "right_fade.png");
    painter.drawPixmap(0, 0, get_picture(pictures + "left_fade.png"));
    painter.drawPixmap(visible_count() * step - get_shown_size(right).width(), 0, right);
}

void product_strip::paint_dragged(QPainter &painter) const
{
    draw_around(painter, m_pointer, get_picture(get_icon(m_places[m_pressed], "normal")));
}
