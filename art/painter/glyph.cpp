#include "glyph.h"

#include <QPainterPath>
#include <QRegularExpression>

// Reads the numbers that follow a letter.
class glyph_reader
{
public:
    explicit glyph_reader(const QString &drawing)
    {
        static const QRegularExpression token("[A-Za-z!+]|-?\\d*\\.?\\d+");
        for (auto found = token.globalMatch(drawing); found.hasNext();)
            m_tokens << found.next().captured();
    }

    bool at_end() const { return m_next >= m_tokens.size(); }
    bool at_number() const
    {
        return !at_end() && (m_tokens[m_next].size() > 1 || m_tokens[m_next][0].isDigit());
    }
    char letter() { return m_tokens[m_next++][0].toLatin1(); }
    qreal number() { return at_number() ? m_tokens[m_next++].toDouble() : 0; }

private:
    QStringList m_tokens;
    int m_next = 0;
};

// One command of the drawing with the numbers behind it. Small letters count from the current point.
static void add_command(QPainterPath &path, char letter, glyph_reader &reader)
{
    const QPointF from = QChar(letter).isLower() ? path.currentPosition() : QPointF();
    const auto point = [&] {
        const qreal x = reader.number();
        return from + QPointF(x, reader.number());
    };
    switch (QChar(letter).toUpper().toLatin1()) {
    case 'M':
        path.moveTo(point());
        break;
    case 'L':
        path.lineTo(point());
        break;
    case 'H':
        path.lineTo(from.x() + reader.number(), path.currentPosition().y());
        break;
    case 'V':
        path.lineTo(path.currentPosition().x(), from.y() + reader.number());
        break;
    case 'Q': {
        const QPointF control = point();
        path.quadTo(control, point());
        break;
    }
    case 'C': {
        const QPointF first = point(), second = point();
        path.cubicTo(first, second, point());
        break;
    }
    case 'Z':
        path.closeSubpath();
        break;
    case 'O': { // circle: centre, radius
        const QPointF centre = point();
        const qreal radius = reader.number();
        path.addEllipse(centre, radius, radius);
        break;
    }
    case 'B': { // box: corner, size, radius of its corners
        const QPointF corner = point();
        const qreal width = reader.number(), height = reader.number(), radius = reader.number();
        path.addRoundedRect(QRectF(corner, QSizeF(width, height)), radius, radius);
        break;
    }
    case 'U': { // part of a circle: centre, radius, first angle, sweep; 0 is right, counter-clockwise
        const QPointF centre = point();
        const qreal radius = reader.number(), start = reader.number(), sweep = reader.number();
        const QRectF circle(centre.x() - radius, centre.y() - radius, 2 * radius, 2 * radius);
        path.arcMoveTo(circle, start);
        path.arcTo(circle, start, sweep);
        break;
    }
    default:
        qFatal("unknown letter %c in a glyph", letter);
    }
}

void paint_glyph(QPainter &p, const QString &drawing, const QRectF &area, const glyph_style &style)
{
    QTransform place = QTransform::fromTranslate(area.x(), area.y());
    place.scale(area.width() / 24, area.height() / 24);

    glyph_reader reader(drawing);
    QPainterPath path;
    bool highlighted = false, filled = false;
    const auto finish = [&] {
        const QPainterPath shape = place.map(path);
        const QColor colour = highlighted ? style.highlight : style.line;
        if (filled)
            p.fillPath(shape, colour);
        else
            p.strokePath(shape, QPen(colour, style.width, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        path = QPainterPath();
    };

    char letter = 'M';
    while (!reader.at_end()) {
        if (!reader.at_number()) {
            letter = reader.letter();
            if (letter == '!' || letter == '+') {
                finish();
                bool &now = letter == '!' ? highlighted : filled;
                now = !now;
                continue;
            }
        }
        add_command(path, letter, reader);
        if (letter == 'M' || letter == 'm')
            letter += 'L' - 'M';
    }
    finish();
}
