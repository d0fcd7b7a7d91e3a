#include "profile_view/shown_profile.h"

#include "contracts/product_kernel.h"
#include "platform/installed_programs.h"
#include "products/base/stored_profile.h"

#include <QBuffer>
#include <QFileInfo>
#include <QIcon>
#include <QPainter>
#include <QPixmapCache>

// Many programs have no icon. Their first letter tells them apart better than the picture of a file.
static QPixmap make_initial(const QString &path)
{
    constexpr int size = 64;
    const QString name = QFileInfo(path).fileName();
    QPixmap tile(size, size);
    tile.fill(Qt::transparent);
    QPainter painter(&tile);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor::fromHsv(int(qHash(name, 0) % 360), 120, 130));
    painter.drawRoundedRect(tile.rect(), 10, 10);
    QFont font("EurostileBla");
    font.setPixelSize(size * 2 / 3);
    painter.setFont(font);
    painter.setPen(Qt::white);
    painter.drawText(tile.rect(), Qt::AlignCenter, name.left(1).toUpper());
    return tile;
}

// Looking one up reads the desktop's whole menu.
QIcon find_program_icon(const QString &path)
{
    QPixmap picture;
    if (!QPixmapCache::find("program " + path, &picture)) {
        picture = get_menu_icon(path).pixmap(64);
        if (picture.isNull())
            picture = make_initial(path);
        QPixmapCache::insert("program " + path, picture);
    }
    return picture;
}

QString shown_profile::name() const
{
    return stored ? stored->get_profile_name() : kernel ? kernel->profile_name(index) : QString();
}

bool shown_profile::switches_itself() const
{
    return stored ? stored->get_auto_switch() : kernel && kernel->auto_switch(index);
}

bool shown_profile::is_for_desktop() const
{
    return is_on_device() && kernel->desktop_profile() == index;
}

QStringList shown_profile::programs() const
{
    QStringList paths;
    for (int place = 0; kernel && place < programs_per_profile; ++place)
        paths += stored ? stored->get_program_path(quint8(place)) : kernel->program_path(index, place);
    paths.removeAll({});
    return paths;
}

bool shown_profile::can_add_program() const
{
    return programs().size() < programs_per_profile;
}

QPixmap shown_profile::own_picture() const
{
    if (stored)
        return stored->has_custom_image() ? stored->get_image() : QPixmap();
    const QPixmap *picture =
        kernel && kernel->has_custom_image(index) ? kernel->profile_image(index) : nullptr;
    return picture ? *picture : QPixmap();
}

QPixmap shown_profile::picture(int size) const
{
    if (const QPixmap own = own_picture(); !own.isNull())
        return own;
    if (const QString program = programs().value(0); !program.isEmpty())
        return find_program_icon(program).pixmap(size);
    return QPixmap(size > 26 ? ":/graphics/profile/slot/icon/Standard_Profile_Icon.png"
                             : ":/graphics/profile/Profile-Slot/Standard_Profile-Icon_26x26.png");
}

QByteArray shown_profile::stream() const
{
    QBuffer bytes;
    bytes.open(QIODevice::WriteOnly);
    if (stored)
        stored->export_profile_file(bytes);
    else if (kernel)
        kernel->export_profile(&bytes, quint8(index));
    return bytes.data();
}

void shown_profile::rename(const QString &name) const
{
    if (stored)
        stored->set_profile_name(name);
    else if (kernel)
        kernel->rename_profile(index, name);
}

void shown_profile::set_switches_itself(bool on) const
{
    if (stored)
        stored->set_auto_switch(on);
    else if (kernel)
        kernel->set_auto_switch(index, on);
}

void shown_profile::set_for_desktop(bool on) const
{
    constexpr quint8 none = 255;
    if (is_on_device())
        kernel->set_desktop_profile(on ? quint8(index) : none);
}

void shown_profile::set_programs(const QStringList &paths) const
{
    for (int place = 0; place < programs_per_profile; ++place)
        if (stored)
            stored->set_program_path(quint8(place), paths.value(place));
        else if (kernel)
            kernel->set_program_path(index, place, paths.value(place));
}

void shown_profile::add_program(const QString &path) const
{
    const QStringList paths = programs();
    if (paths.contains(path) || !can_add_program() || path.size() > longest_program_path)
        return;
    set_programs(paths + QStringList(path));
    if (paths.isEmpty())
        set_switches_itself(true);
}

void shown_profile::set_picture(const QPixmap &picture) const
{
    if (stored)
        picture.isNull() ? stored->reset_image() : stored->set_image(picture);
    else if (kernel)
        picture.isNull() ? kernel->reset_profile_image(index) : kernel->set_profile_image(index, &picture);
}
