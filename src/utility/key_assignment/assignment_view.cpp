#include "utility/key_assignment/assignment_view.h"

#include "foundation/ui_text.h"
#include "kit/colours.h"
#include "kit/text_fit.h"
#include "utility/key_assignment/key_rules.h"

#include <QPainter>

static const QString second_function = "  [+] ";

assignment_view::assignment_view(assignment_model &model, const device_picture &picture)
    : m_model(model)
    , m_picture(picture)
{
    setObjectName("kb_layout_c");
    setProperty("font_role", "EurostileHea 12");
    setMinimumHeight(200);
}

void assignment_view::reload()
{
    set_design_size(m_picture.design_size.width(), m_picture.design_size.height());
    if (m_picture.drawn.keys.isEmpty())
        load_files();
    else
        set_layout(m_picture.drawn);
    set_mode(m_picture.view_mode);
}

// The first that the view is large enough for, else the last.
std::optional<int> assignment_view::fitting_variant() const
{
    const auto &variants = m_picture.variants;
    for (auto one = variants.begin(); one != variants.end(); ++one)
        if (one->smallest.width() < width() && one->smallest.height() < height())
            return one.key();
    return variants.isEmpty() ? std::nullopt : std::optional(variants.lastKey());
}

void assignment_view::load_files()
{
    layout_files files = m_picture.files;
    if ((m_variant = fitting_variant())) {
        const device_picture::variant variant = m_picture.variants[*m_variant];
        files.base = variant.base;
        files.lit = variant.lit;
        files.key_images = variant.key_images;
        files.color_layers = variant.color_layers;
    }
    load(files);
}

void assignment_view::resizeEvent(QResizeEvent *event)
{
    kb_layout_c::resizeEvent(event);
    if (m_picture.drawn.keys.isEmpty() && fitting_variant() != m_variant)
        load_files();
}

void assignment_view::refresh()
{
    m_notes.clear();
    for (const QVector<quint16> &keys : m_model.sections())
        for (const quint16 key : keys)
            m_notes[key] = note_of(key);
    update();
}

assignment_view::key_note assignment_view::note_of(quint16 key) const
{
    const layout_key *drawn = m_picture.drawn.find(key);
    const bool has_caption = drawn && !drawn->caption.isNull();
    key_note note;
    for (const key_line &line :
        look_of_key(m_model.product.get_product_type(), key, m_model.facts(key)).lines) {
        if (!line.is_shown || !line.layer)
            continue;
        if (line.layer == key_layer::remap) {
            note.is_changed |= m_model.remap(key) != m_model.default_remap(key);
            continue;
        }
        const key_function function = m_model.function({*line.layer, key});
        note.is_changed |= function.word != m_model.default_function({*line.layer, key});
        if (has_caption && line.layer == key_layer::primary)
            note.text = function.text();
        else if (has_caption && function.word.code != function_code::none)
            note.text += second_function + function.text();
    }
    return note;
}

void assignment_view::paintEvent(QPaintEvent *event)
{
    kb_layout_c::paintEvent(event);
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.translate(image_rect().topLeft());
    for (const kb_layout_key_c &key : keys()) {
        const key_note note = m_notes.value(key.index);
        if (!key.caption.isNull())
            paint_caption(painter, key, note.text);
        if (!note.is_changed)
            continue;
        const QRect place = key.caption.isNull() ? key.rect : key.caption;
        painter.setPen(Qt::NoPen);
        painter.setBrush(colour::accent);
        painter.drawEllipse(QPointF(place.topRight() + QPoint(-6, 7)), 2.5, 2.5);
    }
}

void assignment_view::paint_caption(QPainter &painter, const kb_layout_key_c &key, const QString &text) const
{
    constexpr int smallest = 9; // pixels
    QRect room = key.caption.adjusted(7, 2, -5, -2);
    const int height = image_rect().height() / 12; // the same for all, however their boxes were rounded
    const auto paint = [&](const QString &line, double size, const QColor &color, Qt::Alignment alignment) {
        QFont sized = font();
        sized.setPixelSize(std::max(smallest, qRound(std::min(height, 32) * size)));
        painter.setFont(shrink_to_fit(sized, line, room.size()));
        painter.setPen(color);
        // Where a line of Latin letters would stand: those of East Asian fonts are too high for two of them.
        const int size_used = painter.font().pixelSize();
        const double baseline = alignment == Qt::AlignTop ? room.top() + 0.94 * size_used
            : alignment == Qt::AlignBottom                ? room.bottom() + 1 - 0.3 * size_used
                                                          : room.center().y() + 0.37 * size_used;
        painter.drawText(room.left(), qRound(baseline),
            painter.fontMetrics().elidedText(line, Qt::ElideRight, room.width()));
    };
    const bool has_two_lines = height >= 25;
    if (const int second = text.indexOf(second_function); second >= 0 && !has_two_lines) {
        room.adjust(0, -2, 0, 2);
        paint(text.left(second), 0.5, colour::title, Qt::AlignTop);
        return paint(text.mid(second).trimmed(), 0.4, colour::hint, Qt::AlignBottom);
    }
    if (has_two_lines)
        paint(get_ui_text(m_picture.drawn.find(key.index)->name), 0.33, colour::hint, Qt::AlignTop);
    paint(
        text, has_two_lines ? 0.43 : 0.6, colour::title, has_two_lines ? Qt::AlignBottom : Qt::AlignVCenter);
}
