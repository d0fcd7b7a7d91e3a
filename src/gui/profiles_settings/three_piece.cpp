#include "gui/profiles_settings/three_piece.h"

#include <QPainter>

QPixmap make_three_piece(const QString &folder, int width)
{
    const QPixmap left(folder + "/left.png"), middle(folder + "/middle.png"), right(folder + "/right.png");
    if (left.isNull())
        return {};
    QPixmap whole(width, left.height());
    whole.fill(Qt::transparent);
    QPainter painter(&whole);
    painter.drawPixmap(0, 0, left);
    painter.drawPixmap(left.width(), 0, width - left.width() - right.width(), left.height(), middle);
    painter.drawPixmap(width - right.width(), 0, right);
    return whole;
}
