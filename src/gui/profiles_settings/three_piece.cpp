#include "gui/profiles_settings/three_piece.h"

#include "kit/sharp_pictures.h"

#include <QPainter>

QPixmap make_three_piece(const QString &folder, int width)
{
    const QPixmap left(folder + "/left.png"), middle(folder + "/middle.png"), right(folder + "/right.png");
    if (left.isNull())
        return {};
    const QSize start = get_shown_size(left), end = get_shown_size(right);
    QPixmap whole(QSize(width, start.height()) * left.devicePixelRatio());
    whole.setDevicePixelRatio(left.devicePixelRatio());
    whole.fill(Qt::transparent);
    QPainter painter(&whole);
    painter.drawPixmap(0, 0, left);
    painter.drawPixmap(start.width(), 0, width - start.width() - end.width(), start.height(), middle);
    painter.drawPixmap(width - end.width(), 0, right);
    return whole;
}
