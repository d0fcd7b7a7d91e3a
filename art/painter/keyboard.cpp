#include "device.h"

using namespace colour;

// The rows of a keyboard in key widths; 0 leaves a gap of a half key.
static const QVector<QVector<qreal>> main_block = {{1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2},
    {1.5, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1.5}, {1.75, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2.25},
    {2.25, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2.75}, {1.25, 1.25, 1.25, 6.25, 1.25, 1.25, 1.25, 1.25}};

class key_painter
{
public:
    key_painter(QPainter &painter, const device &product, const QRectF &board)
        : m_painter(painter)
        , m_product(product)
        , m_board(board)
    {
    }

    void key(const QRectF &place) const
    {
        const QRectF cap = place.adjusted(1, 1, -1, -1);
        const qreal along = (cap.center().x() - m_board.x()) / m_board.width();
        const QColor light = mix(m_product.light, m_product.second_light, along);
        const QColor face =
            m_product.shell.lightness() > 120 ? mix(m_product.shell, Qt::white, 0.2) : grey(30);
        if (m_product.lit)
            m_painter.fillPath(rounded(place.adjusted(-0.2, -0.2, 0.2, 0.2), 3), with_alpha(light, 0.75));
        m_painter.fillPath(rounded(cap, 2.4), down_gradient(cap, mix(face, Qt::white, 0.22), face));
        const QRectF top = cap.adjusted(1.6, 1, -1.6, -3);
        m_painter.fillPath(
            rounded(top, 2), down_gradient(top, mix(face, Qt::white, 0.10), mix(face, Qt::white, 0.20)));
        const QRectF legend(top.x() + 2, top.y() + 2, qMin(5.0, top.width() * 0.4), 2.2);
        m_painter.fillPath(rounded(legend, 1), m_product.lit ? mix(light, Qt::white, 0.35) : grey(110));
    }

    void row(const QVector<qreal> &widths, QPointF at, qreal unit) const
    {
        for (const qreal width : widths) {
            if (width > 0)
                key({at, QSizeF(width * unit, unit)});
            at.rx() += (width > 0 ? width : 0.5) * unit;
        }
    }

private:
    QPainter &m_painter;
    const device &m_product;
    const QRectF m_board;
};

static void paint_dial(QPainter &p, const QPointF &centre, qreal radius, const device &product)
{
    QPainterPath ring;
    ring.addEllipse(centre, radius + 2.2, radius + 2.2);
    paint_light_line(p, ring, product, 1.6);
    const QRectF dial(centre - QPointF(radius, radius), QSizeF(2 * radius, 2 * radius));
    QConicalGradient metal(centre, 40);
    for (int i = 0; i <= 8; ++i)
        metal.setColorAt(i / 8.0, grey(i % 2 ? 58 : 120));
    p.fillPath(rounded(dial, radius), metal);
    paint_edge(p, dial, radius, light(0.6), shade(0.4), 1);
}

void paint_keyboard(QPainter &p, device &product)
{
    const bool mini = product.has("mini"), full = !mini && !product.has("tkl");
    const QSizeF size = size_of(product);
    const qreal unit = 18.4, deck = 150;
    const QRectF board(2, 2, size.width() - 4, deck - 4);
    if (product.has("rest")) {
        QPainterPath rest = rounded(QRectF(10, deck - 14, size.width() - 20, 58), 10);
        paint_body(p, rest, product, 0.75);
    }
    const QPainterPath frame = rounded(board, product.has("round") ? 14 : 7);
    paint_body(p, frame, product);
    if (product.has("strips"))
        paint_light_line(p, rounded(board.adjusted(1.5, 1.5, -1.5, -1.5), 7), product, 1.8);

    const key_painter keys(p, product, board);
    const qreal left = mini ? 12 : 13, top = mini ? 46 : 46;
    const qreal first = mini ? 26 : 48;
    const QRectF well(left - 3, top - (mini ? 22 : 30), 15 * unit + 6, 5 * unit + (mini ? 25 : 33));
    p.fillPath(rounded(well, 4), shade(0.55));
    for (int row = 0; row < main_block.size(); ++row)
        keys.row(main_block[row], {left, first + row * unit}, unit);
    if (!mini) {
        keys.row({1, 0, 0, 1, 1, 1, 1, 0, 1, 1, 1, 1, 0, 1, 1, 1, 1}, {left, first - unit - 6}, unit * 0.985);
        const qreal middle = left + 15 * unit + 7;
        p.fillPath(rounded(QRectF(middle - 3, top - 30, 3 * unit + 6, 5 * unit + 33), 4), shade(0.4));
        for (const qreal y : {-unit - 6, 0.0, unit})
            keys.row({1, 1, 1}, {middle, first + y}, unit);
        keys.row({1}, {middle + unit, first + 3 * unit}, unit);
        keys.row({1, 1, 1}, {middle, first + 4 * unit}, unit);
        if (full) {
            const qreal pad = middle + 3 * unit + 7;
            p.fillPath(rounded(QRectF(pad - 3, first - 2, 4 * unit + 6, 5 * unit + 5), 4), shade(0.4));
            keys.row({1, 1, 1, 1}, {pad, first}, unit);
            for (int row = 1; row < 5; ++row)
                keys.row(row == 4 ? QVector<qreal>{2, 1} : QVector<qreal>{1, 1, 1}, {pad, first + row * unit},
                    unit);
            for (const int row : {1, 3})
                keys.key({pad + 3 * unit, first + row * unit, unit, 2 * unit});
            if (product.has("dials")) {
                paint_dial(p, {pad + unit * 0.9, first - 16}, 9, product);
                paint_dial(p, {pad + unit * 3, first - 16}, 9, product);
            } else {
                paint_emblem(p, {pad + 2 * unit, first - 16}, 13, product);
            }
        }
    }
    if (product.has("dial"))
        paint_dial(p, {size.width() - 20, 20}, 9, product);
    if (mini)
        paint_emblem(p, {size.width() / 2, 13}, 9, product);
}
