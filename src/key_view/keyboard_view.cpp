#include "key_view/keyboard_view.h"

#include "key_view/board_drawing.h"
#include "kit/colours.h"

#include <QDropEvent>
#include <QPainter>

static constexpr view_rules mode_rules[] = {
    {view_rules::single, false},
    {view_rules::by_the_page, false},
    {view_rules::several, false},
    {view_rules::whole, false},
    {view_rules::single, true},
    {view_rules::by_the_page, true},
    {view_rules::several, true},
};
static constexpr int click_reach = 2; // pixels that a hand slips

kb_layout_c::kb_layout_c(QWidget *parent)
    : QWidget(parent)
{
    setAcceptDrops(true);
    setMouseTracking(true);
    setFocusPolicy(Qt::TabFocus);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
}

// --- what it shows ---

void kb_layout_c::set_layout(const key_layout &layout)
{
    m_layout = layout;
    m_key_settings.clear();
    draw();
}

// At another size the keys stay as the page has set them.
void kb_layout_c::draw()
{
    key_board board = draw_board(m_layout, size(), devicePixelRatioF(), font());
    for (kb_layout_key_c &drawn : board.keys)
        if (const kb_layout_key_c *before = key(drawn.index)) {
            kb_layout_key_c kept = *before;
            kept.rect = drawn.rect;
            kept.outline = drawn.outline;
            kept.is_rectangular = drawn.is_rectangular;
            kept.legend = drawn.legend;
            kept.caption = drawn.caption;
            drawn = kept;
        }
    std::ranges::stable_sort(board.keys, {}, &kb_layout_key_c::z_order);
    m_board = board;
    update();
}

void kb_layout_c::load(const layout_files &files)
{
    const QVector<int> selected = selected_keys();
    m_layout = {};
    m_key_settings = files.key_settings;
    m_board.pictures = read_pictures(files);
    const QSizeF picture = m_board.pictures.size();
    const QSizeF scale(picture.width() / m_design_size.width(), picture.height() / m_design_size.height());
    m_board.keys = read_layout_file(files.layout, files.region, scale, m_style).value_or(m_board.keys);
    std::ranges::stable_sort(m_board.keys, {}, &kb_layout_key_c::z_order);
    apply_mode();
    set_keys_selected(selected, true);
}

void kb_layout_c::set_design_size(int width, int height)
{
    if (width > 0 && height > 0)
        m_design_size = {width, height};
}

void kb_layout_c::set_mode(int mode)
{
    m_mode = mode;
    apply_mode();
}

void kb_layout_c::apply_mode()
{
    if (m_mode >= single && m_mode <= lit_several) {
        m_rules = mode_rules[m_mode];
        setMouseTracking(m_rules.selection != view_rules::by_the_page);
        setFocusPolicy(m_rules.selection == view_rules::by_the_page ? Qt::NoFocus : Qt::TabFocus);
    }
    if (!m_key_settings.isEmpty())
        apply_key_settings(m_key_settings, m_mode, m_board.keys);
    if (m_mode == lit_single)
        set_all_led_colors(colour::accent);
    update();
}

void kb_layout_c::set_offset(const QPoint &offset)
{
    m_offset = offset;
    update();
}

QRect kb_layout_c::image_rect() const
{
    const QSize picture = m_board.pictures.size();
    return {QPoint((width() - picture.width()) / 2, (height() - picture.height()) / 2) + m_offset, picture};
}

void kb_layout_c::resizeEvent(QResizeEvent *)
{
    if (!m_layout.keys.isEmpty() && !size().isEmpty())
        draw();
}

void kb_layout_c::paintEvent(QPaintEvent *)
{
    QImage canvas = m_board.pictures.base;
    if (canvas.isNull())
        return;
    QPainter on_canvas(&canvas);
    for (const kb_layout_key_c &key : qAsConst(m_board.keys))
        paint_key(on_canvas, key, m_board.pictures, m_rules);
    on_canvas.end();

    QPainter painter(this);
    if (hasFocus()) {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(colour::accent_dark);
        painter.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 3, 3);
        painter.setRenderHint(QPainter::Antialiasing, false);
    }
    painter.translate(image_rect().topLeft());
    painter.drawImage(0, 0, canvas);
    if (m_gesture && m_rules.selection == view_rules::several && m_gesture->from != m_gesture->to) {
        painter.setPen(QColor(104, 106, 106));
        painter.setBrush(QColor(38, 43, 39, 100));
        painter.drawRect(QRect(m_gesture->from, m_gesture->to).normalized());
    }
}

// --- keys ---

kb_layout_key_c *kb_layout_c::key(int id)
{
    const auto found = std::ranges::find(m_board.keys, id, &kb_layout_key_c::index);
    return found == m_board.keys.end() ? nullptr : &*found;
}

kb_layout_key_c *kb_layout_c::key_at(const QPoint &in_picture)
{
    const auto found = std::find_if(m_board.keys.rbegin(), m_board.keys.rend(),
        [&](const auto &key) { return key.contains(in_picture); });
    return found == m_board.keys.rend() ? nullptr : &*found;
}

QPixmap kb_layout_c::legend_pixmap(int id)
{
    const kb_layout_key_c *wanted = key(id);
    const QImage &sheet = m_board.pictures.legends;
    if (!wanted || !wanted->legend.intersects(sheet.rect()))
        return {};
    const qreal ratio = sheet.devicePixelRatio();
    const QRect part(wanted->legend.topLeft() * ratio, wanted->legend.size() * ratio);
    return QPixmap::fromImage(sheet.copy(part & sheet.rect()));
}

void kb_layout_c::set_marked(const QVector<int> &ids)
{
    for (kb_layout_key_c &key : m_board.keys)
        key.is_marked = key.is_selectable && ids.contains(key.index);
    update();
}

void kb_layout_c::set_led_color(int id, const QColor &color, int layer)
{
    if (kb_layout_key_c *lit = key(id); lit && layer >= 0 && layer < lit->led_colors.size())
        lit->led_colors[layer] = color;
    update();
}

void kb_layout_c::set_all_led_colors(const QColor &color)
{
    for (const kb_layout_key_c &key : m_board.keys)
        set_led_color(key.index, color);
}

void kb_layout_c::set_all_led_enabled(bool enabled)
{
    for (kb_layout_key_c &key : m_board.keys)
        key.is_led_enabled = enabled;
    update();
}

// --- selection ---

QVector<int> kb_layout_c::selected_keys() const
{
    QVector<int> ids;
    for (const kb_layout_key_c &key : m_board.keys)
        if (key.is_selected)
            ids.append(key.index);
    return ids;
}

void kb_layout_c::set_key_selected(int id, bool selected)
{
    kb_layout_key_c *wanted = key(id);
    if (!wanted || !wanted->is_selectable || wanted->is_selected == selected)
        return;
    wanted->is_selected = selected;
    update();
    emit key_selection_changed(id);
}

void kb_layout_c::set_keys_selected(const QVector<int> &ids, bool selected)
{
    for (const int id : ids)
        set_key_selected(id, selected);
}

void kb_layout_c::set_all_selected(bool selected)
{
    for (int index = 0; index < m_board.keys.size(); ++index)
        set_key_selected(m_board.keys[index].index, selected);
}

void kb_layout_c::select_silently(const std::function<bool(const kb_layout_key_c &)> &is_wanted)
{
    for (kb_layout_key_c &key : m_board.keys)
        key.is_selected = key.is_selectable && is_wanted(key);
    update();
}

void kb_layout_c::select_in_band()
{
    const QPoint reach = m_gesture->to - m_gesture->from;
    if (m_rules.selection != view_rules::several
        || (qAbs(reach.x()) <= click_reach && qAbs(reach.y()) <= click_reach))
        return;
    constexpr QMarginsF line(0.25, 0.25, 0.25, 0.25); // a band along a row of keys has no height of its own
    const QPolygonF band = QRectF(m_gesture->from, m_gesture->to).normalized() + line;
    select_silently(
        [&](const auto &key) { return m_gesture->kept.contains(key.index) || key.outline.intersects(band); });
}

// A click turns the key over; a short drag that ends on it selects it.
void kb_layout_c::click(kb_layout_key_c &key, const gesture &done)
{
    const QPoint reach = done.to - done.from;
    const bool is_drag = qAbs(reach.x()) > click_reach || qAbs(reach.y()) > click_reach;
    set_key_selected(key.index, is_drag || !done.kept.contains(key.index));
}

// --- the pointer ---

void kb_layout_c::hover(std::optional<QPoint> point)
{
    QRect all;
    for (const kb_layout_key_c &key : m_board.keys)
        all |= key.rect;
    const kb_layout_key_c *topmost = point ? key_at(*point) : nullptr;
    const bool is_on_all = point && m_rules.selection == view_rules::whole && all.contains(*point);

    QVector<int> left, entered;
    for (kb_layout_key_c &key : m_board.keys)
        if (const bool is_hovered = is_on_all || &key == topmost; is_hovered != key.is_hovered) {
            key.is_hovered = is_hovered;
            (is_hovered ? entered : left).append(key.index);
            update();
        }
    for (const int id : left)
        emit key_hover_left(id);
    for (const int id : entered)
        emit key_hover_entered(id);
}

void kb_layout_c::mousePressEvent(QMouseEvent *event)
{
    if (event->button() != Qt::LeftButton || m_rules.selection == view_rules::by_the_page)
        return;
    const QPoint point = in_picture(event->pos());
    if (m_rules.selection == view_rules::several && !(event->modifiers() & Qt::ControlModifier)) {
        select_silently([](const auto &) { return false; });
        emit selection_finished();
    }
    const kb_layout_key_c *pressed = key_at(point);
    m_gesture = {point, point, pressed ? std::optional(pressed->index) : std::nullopt, selected_keys()};
}

void kb_layout_c::mouseMoveEvent(QMouseEvent *event)
{
    hover(in_picture(event->pos()));
    if (!m_gesture)
        return;
    m_gesture->to = in_picture(event->pos());
    select_in_band();
    update();
}

void kb_layout_c::mouseReleaseEvent(QMouseEvent *event)
{
    if (event->button() != Qt::LeftButton || !m_gesture)
        return;
    m_gesture->to = in_picture(event->pos());
    const gesture done = *std::exchange(m_gesture, {});
    kb_layout_key_c *hit = key_at(done.to);
    const bool is_click = hit && hit->index == done.pressed_key;
    update();

    if (m_rules.selection == view_rules::whole) {
        select_silently([wanted = !hit || !hit->is_selected](const auto &) { return wanted; });
        emit selection_finished();
    } else if (m_rules.selection == view_rules::several) {
        if (is_click)
            click(*hit, done);
        if (!done.kept.isEmpty() || !selected_keys().isEmpty())
            emit selection_finished();
    } else if (is_click && hit->is_selectable) {
        select_silently([&](const auto &key) { return &key == hit && key.is_selected; });
        click(*hit, done);
    } else {
        set_all_selected(false);
    }
}

void kb_layout_c::mouseDoubleClickEvent(QMouseEvent *event)
{
    if (const kb_layout_key_c *hit = key_at(in_picture(event->pos()));
        hit && event->button() == Qt::LeftButton)
        emit key_double_clicked(hit->index);
}

void kb_layout_c::leaveEvent(QEvent *)
{
    hover({});
}

// --- the keyboard ---

// An arrow key selects the nearest key in its direction, rather along the row than across it. The space bar
// leaves none selected.
void kb_layout_c::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_Space)
        return set_all_selected(false);
    static const QMap<int, QPoint> directions = {
        {Qt::Key_Left, {-1, 0}}, {Qt::Key_Right, {1, 0}}, {Qt::Key_Up, {0, -1}}, {Qt::Key_Down, {0, 1}}};
    const QPoint way = directions.value(event->key());
    if (way.isNull())
        return QWidget::keyPressEvent(event);
    const kb_layout_key_c *from = key(selected_keys().value(0, -1));
    std::optional<int> nearest;
    int least = std::numeric_limits<int>::max();
    for (const kb_layout_key_c &one : qAsConst(m_board.keys)) {
        const QPoint step = one.rect.center() - (from ? from->rect.center() : QPoint());
        const int along = from ? QPoint::dotProduct(step, way) : step.x();
        const int aside = from ? qAbs(QPoint::dotProduct(step, {way.y(), way.x()})) : step.y();
        if (!one.is_selectable || along <= 0 || along + 2 * aside >= least)
            continue;
        least = along + 2 * aside;
        nearest = one.index;
    }
    if (!nearest)
        return;
    select_silently([](const auto &) { return false; });
    set_key_selected(*nearest, true);
}

// --- drops ---

void kb_layout_c::dragEnterEvent(QDragEnterEvent *event)
{
    event->accept();
}

void kb_layout_c::dragMoveEvent(QDragMoveEvent *event)
{
    const QPoint point = in_picture(event->pos());
    const kb_layout_key_c *target = key_at(point);
    event->setAccepted(target && target->accepts_drops);
    if (event->isAccepted())
        emit dragged_over_key(target->index, event);
    hover(event->isAccepted() ? std::optional(point) : std::nullopt); // only what takes it lights up
}

void kb_layout_c::dragLeaveEvent(QDragLeaveEvent *)
{
    hover({});
}

void kb_layout_c::dropEvent(QDropEvent *event)
{
    if (const kb_layout_key_c *target = key_at(in_picture(event->pos())))
        emit dropped_on_key(target->index, event);
}
