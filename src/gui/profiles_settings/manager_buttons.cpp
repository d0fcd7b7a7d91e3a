#include "gui/profiles_settings/manager_buttons.h"

#include "contracts/common_data.h"
#include "contracts/ctrl_center_kernel.h"
#include "contracts/product_kernel.h"
#include "contracts/smart_keys.h"
#include "gui/profiles_settings/authorize_bubble.h"
#include "gui/profiles_settings/three_piece.h"
#include "kit/colours.h"
#include "kit/host.h"
#include "kit/sharp_pictures.h"

#include <QAbstractButton>
#include <QBitmap>
#include <QLabel>
#include <QPainter>

namespace
{
constexpr int row_height = 37, cap_width = 33; // neighbours overlap by a cap
const QString pictures = ":/graphics/profile/button/manager/";

struct area {
    const char *name;
    int text;
    const char *look;
    const char *outline; // a picture in which its own pixels have this colour
    QRgb color;
    void (*open)(ctrl_center_kernel_i &host);
};

void open_profiles(ctrl_center_kernel_i &host)
{
    if (product_kernel_i *product = host.get_current_product_kernel())
        product->open_profile_manager();
}

void open_macros(ctrl_center_kernel_i &host)
{
    host.get_common_data_mgr()->show_macro_manager();
}

void open_smart_keys(ctrl_center_kernel_i &host)
{
    if (auto *owner = query<keydeck_mgr_owner_i>(&host); owner && owner->keydeck_mgr())
        owner->keydeck_mgr()->show_editor();
}

constexpr area profiles = {"bt_profile_manager", 729, "profile", "profile", 0xFFFF0000, open_profiles};
constexpr area macros = {"bt_macro_manager", 687, "macro", "macro", 0xFF0000FF, open_macros};
constexpr area smart_keys = {"bt_smart_key_manager", 962, "macro", "keydeck", 0xFF00FF00, open_smart_keys};

class slanted_button final : public QAbstractButton
{
public:
    slanted_button(const area &area, QWidget *parent)
        : QAbstractButton(parent)
        , m_area(area)
    {
        setObjectName(area.name);
        setProperty("text_id", area.text);
        setProperty("font_role", "EurostileBla 13");
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::TabFocus);
        hide();
        connect(
            this, &QAbstractButton::clicked, this,
            [&area] {
                if (ctrl_center_kernel_i *host = get_ctrl_center())
                    area.open(*host);
            },
            Qt::QueuedConnection);
    }

    QSize sizeHint() const override
    {
        return {fontMetrics().horizontalAdvance(text()) + 2 * cap_width + 24, row_height};
    }

protected:
    void resizeEvent(QResizeEvent *) override
    {
        const QPixmap outline = make_three_piece(pictures + m_area.outline + "/sence_area", width());
        if (outline.isNull())
            return;
        const QRegion own =
            outline.scaled(get_shown_size(outline)).createMaskFromColor(m_area.color, Qt::MaskOutColor);
        setMask(own.translated(-2, 0) | own | own.translated(2, 0)); // with the soft edge
    }

    void paintEvent(QPaintEvent *) override
    {
        const bool is_lit = underMouse() || hasFocus();
        const char *state = isDown() ? "/down" : is_lit ? "/over" : "/normal";
        QPainter painter(this);
        painter.drawPixmap(0, 1, make_three_piece(pictures + m_area.look + state, width()));
        painter.setPen(isDown() ? colour::hint : is_lit ? colour::title : colour::text);
        painter.drawText(rect(), Qt::AlignCenter,
            fontMetrics().elidedText(text(), Qt::ElideRight, width() - 2 * cap_width));
    }

private:
    const area &m_area;
};
} // namespace

manager_buttons::manager_buttons()
    : m_profiles(new slanted_button(profiles, this))
    , m_macros(new slanted_button(macros, this))
    , m_smart_keys(new slanted_button(smart_keys, this))
    , m_warning(new QLabel(m_smart_keys))
{
    setObjectName("CProfile_Manager_Button");
    setFixedHeight(row_height);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    m_warning->setObjectName("lb_warning");
    m_warning->setPixmap(QPixmap(":/graphics/keydeck/Warning_Icon_small.png"));
    m_warning->setAlignment(Qt::AlignCenter);
    m_warning->setFixedSize(24, 22);
    m_warning->installEventFilter(this);
    attach_to_host(this);
}

manager_buttons::~manager_buttons() = default;

bool manager_buttons::show_product(product_kernel_i *product)
{
    const bool has_smart_keys = query<product_keydeck_i>(product);
    m_profiles->setVisible(product && product->has_profile_manager());
    m_macros->setVisible(product && product->has_macros());
    m_smart_keys->setVisible(has_smart_keys);
    m_warning->setVisible(has_smart_keys && keydeck_authorize_fm_c::has_apps_to_authorize());
    arrange();
    return !m_profiles->isHidden() || !m_macros->isHidden() || has_smart_keys;
}

QSize manager_buttons::sizeHint() const
{
    int width = cap_width;
    for (const QAbstractButton *button : {m_profiles, m_macros, m_smart_keys})
        if (!button->isHidden())
            width += button->sizeHint().width() - cap_width;
    return {width, row_height};
}

// In a narrow window all become shorter.
void manager_buttons::arrange()
{
    updateGeometry();
    const double share = qMin(1.0, double(width() - cap_width) / (sizeHint().width() - cap_width));
    int x = 0;
    for (QAbstractButton *button : {m_profiles, m_macros, m_smart_keys})
        if (!button->isHidden()) {
            const int step = int((button->sizeHint().width() - cap_width) * share);
            button->setGeometry(x, 0, step + cap_width, row_height);
            x += step;
        }
    m_warning->move(m_smart_keys->width() - m_warning->width() - 22, (row_height - m_warning->height()) / 2);
}

bool manager_buttons::eventFilter(QObject *, QEvent *event)
{
    if (event->type() != QEvent::Enter)
        return false;
    if (!m_authorization)
        m_authorization = std::make_unique<keydeck_authorize_fm_c>();
    if (const QPoint corner = m_warning->mapToGlobal({}); !m_authorization->is_popup_shown())
        m_authorization->show_popup(corner.x() + 17, corner.y() - 8);
    return false;
}
