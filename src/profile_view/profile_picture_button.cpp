#include "profile_view/profile_picture_button.h"

#include "contracts/color_pickers.h"
#include "contracts/product_kernel.h"
#include "contracts/profile_manager.h"
#include "kit/host.h"

#include <QPainter>
#include <QPainterPath>
#include <QPointer>

profile_picture_button::profile_picture_button(const QString &object_name, int size)
{
    setObjectName(object_name);
    setFixedSize(size, size);
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::TabFocus);
    setCursor(Qt::PointingHandCursor);
    connect(
        this, &QAbstractButton::clicked, this,
        [this] {
            if (query<product_profile_color_i>(m_profile.kernel))
                choose_color();
            else if (m_profile.kernel)
                choose_picture();
        },
        Qt::QueuedConnection);
}

void profile_picture_button::show_profile(const shown_profile &profile)
{
    if (std::exchange(m_profile, profile) != profile)
        emit profile_left();
    const QPixmap picture = profile.picture(width());
    if (picture.cacheKey() != std::exchange(m_picture, picture).cacheKey())
        update();
}

void profile_picture_button::choose_picture()
{
    const auto editor = create_component<image_editor_window_i>(component::image_editor);
    if (!editor)
        return;
    const QPointer<QObject> life = this;
    const QObject scope;
    connect(this, &profile_picture_button::profile_left, &scope, [&editor] { editor->cancel_editor(); });
    const QPixmap before = m_profile.own_picture();
    if (editor->exec_editor(&before) != 1 || !life)
        return;
    m_profile.set_picture(editor->is_cleared() ? QPixmap() : *editor->result_image());
    show_profile(m_profile);
    emit edited();
}

void profile_picture_button::choose_color()
{
    const auto colors =
        create_component<profile_color_indicator_window_i>(component::profile_color_indicator);
    if (!colors)
        return;
    const QPointer<QObject> life = this;
    const QObject scope;
    connect(this, &profile_picture_button::profile_left, &scope, [&colors] { colors->reject(); });
    if (colors->exec(this) != 1 || !life || !colors->get_color().isValid())
        return;
    const bool is_chosen = !colors->is_none_selected();
    m_profile.set_picture(is_chosen ? colors->image() : QPixmap());
    if (m_profile.is_on_device())
        query<product_profile_color_i>(m_profile.kernel)
            ->set_profile_color(colors->get_color(), m_profile.index, is_chosen);
    show_profile(m_profile);
    emit edited();
}

void profile_picture_button::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    QPainterPath shape;
    shape.addRoundedRect(rect(), 4, 4);
    painter.setClipPath(shape);
    painter.drawPixmap(rect(),
        m_picture.scaled(size() * devicePixelRatioF(), Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
    if (underMouse() || hasFocus())
        painter.drawPixmap(rect(),
            QPixmap(QString(":/graphics/profile/slot/icon/Profile-Icon_Edit_Overlay%1.png")
                        .arg(isDown() ? "_down" : "")));
}
