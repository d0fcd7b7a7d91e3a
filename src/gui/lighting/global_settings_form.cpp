#include "gui/lighting/global_settings_form.h"

#include "contracts/ctrl_center_kernel.h"
#include "foundation/device_kind.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/info_panel.h"

#include <QBoxLayout>
#include <QPainter>

int get_lighting_level(const QList<int> &product_types)
{
    const QMap<int, int> shares = {{device_kind::mouse, 15}, {device_kind::keyboard, 35},
        {device_kind::headset, 25}, {device_kind::other, 25}};
    QSet<int> kinds;
    for (const int type : product_types)
        if (global_func_c::is_orva_product(type))
            kinds += global_func_c::get_device_type(global_func_c::get_pid(type));
    return std::accumulate(
        kinds.begin(), kinds.end(), 0, [&shares](int sum, int kind) { return sum + shares[kind]; });
}

namespace
{
class level_bar final : public QWidget
{
public:
    level_bar()
    {
        setObjectName("wg_progress");
        setProperty("font_role", "EurostileHea 14");
        setFixedSize(310, 41);
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        constexpr QRect bar(11, 1, 278, 14);
        const int level = get_ctrl_center() ? get_lighting_level(get_ctrl_center()->get_product_types()) : 0;
        const int filled = level * bar.width() / 100;
        const QString text = QString("%1%").arg(level);

        QPainter painter(this);
        painter.fillRect(bar, QColor(0x22, 0x22, 0x22));
        if (m_gradient.isNull())
            return;
        painter.setClipRect(bar.left(), bar.top(), filled, bar.height());
        painter.drawImage(bar, m_gradient);
        painter.setClipping(false);
        painter.setPen(m_gradient.pixelColor(level * (m_gradient.width() - 1) / 100, 0));
        painter.drawText(QRect(bar.left() + filled - 30, 23, 60, 18), Qt::AlignHCenter | Qt::AlignTop, text);
    }

private:
    const QImage m_gradient{":/graphics/FX/Orva/Orva_Level-Bar_color-gradient.png"};
};

// The logo at the left, then the switch with what stands below it.
QHBoxLayout *add_banner(QVBoxLayout *rows, const char *name, const char *logo, const char *graphic,
    const QList<QWidget *> &middle)
{
    auto *banner = new picture_ground(name,
        {{QString("FX/Orva/") + graphic, Qt::AlignRight | Qt::AlignVCenter},
            {QString("FX/Orva/") + logo, Qt::AlignLeft | Qt::AlignVCenter, 24}});
    banner->setFixedHeight(124);
    rows->addWidget(banner);
    auto *column = new QVBoxLayout;
    column->addStretch();
    for (QWidget *widget : middle)
        column->addWidget(widget);
    column->addStretch();
    auto *row = new QHBoxLayout(banner);
    row->setContentsMargins(340, 0, 12, 0);
    row->addLayout(column);
    row->addStretch();
    return row;
}
} // namespace

global_settings_form::global_settings_form(feature_switches &switches)
    : card_form("global_settings_fm_c", 351)
    , m_link(make_text("lb_orva_info", 0, 14))
    , m_info(new info_fm_c)
{
    add_banner(m_rows, "wg_orva", "ORVA-Logo+Subclaim.png", "ORVA_graphic.png",
        {make_feature_switch("cb_orva", 353, switches, product::gui_lighting), m_link})
        ->addWidget(make_level(), 0, Qt::AlignVCenter);
    add_banner(m_rows, "wg_parl_fx", "Parl-FX_Logo.png", "Parl-FX_graphic.png",
        {make_feature_switch("cb_parl_fx", 354, switches, product::parl)});
    add_banner(m_rows, "wg_alien_fx", "Alien-FX_Logo.png", "Alien-FX_graphic.png",
        {make_feature_switch("cb_alien_fx", 355, switches, product::alien_fx)});
    attach_to_host(this);
}

QWidget *global_settings_form::make_level()
{
    auto *info = new QWidget;
    info->setObjectName("wg_info");
    info->setFixedSize(16, 16);
    m_info->attach_to(info);
    auto *heading = new QHBoxLayout;
    heading->setContentsMargins(11, 0, 21, 0);
    heading->addWidget(make_text("lb_level", 356, 12, "caption"), 1);
    heading->addWidget(info);

    auto *level = new QWidget;
    level->setAttribute(Qt::WA_StyledBackground);
    level->setObjectName("wg_level");
    level->setStyleSheet("#wg_level { border-radius: 6px; background: rgba(0, 0, 0, 190); }");
    auto *layout = new QVBoxLayout(level);
    layout->setContentsMargins(6, 12, 0, 2);
    layout->addLayout(heading);
    layout->addWidget(new level_bar);
    return level;
}

void global_settings_form::retranslate()
{
    m_link->setText(more_information(shop_address("/collections/orva-lighting/")));
    m_info->set_title(get_ui_text(356));
    m_info->set_text(get_ui_text(357));
}
