#include "keydeck/editor/key_color_picker.h"

#include "kit/color_swatch.h"
#include "kit/host.h"

#include <QButtonGroup>
#include <QGridLayout>
#include <QLabel>
#include <QRadioButton>

namespace
{
constexpr struct {
    QRgb color;
    int row, column;
} entries[] = {{0xF40000, 0, 0}, {0xF9B950, 1, 0}, {0xAEFF3C, 2, 0}, {0x32A620, 3, 0}, {0x7DE1E4, 4, 0},
    {0xF56800, 0, 1}, {0xF6FF39, 1, 1}, {0x51FF00, 2, 1}, {0x43CF9D, 3, 1}, {0x43A3EC, 4, 1},
    {0x5A13FF, 5, 1}, {0x2319FF, 5, 0}, {0xC50BDC, 6, 1}, {0x9D14FF, 6, 0}, {0x000000, 7, 1},
    {0xFFFFFF, 7, 0}};
} // namespace

key_color_picker::key_color_picker(QWidget *button)
    : anchored_popup("color_picker_fm_c")
    , m_button(button)
    , m_colors(new QButtonGroup(this))
{
    auto *caption = new QLabel;
    caption->setObjectName("lb_caption");
    caption->setProperty("text_id", 3850);
    caption->setProperty("font_role", "EurostileHea 14");
    auto *grid = new QGridLayout(body());
    grid->setContentsMargins(22, 12, 22, 16);
    grid->addWidget(caption, 0, 0, 1, 5);
    grid->setColumnStretch(2, 1);
    for (int id = 0; const auto &[color, row, column] : entries) {
        auto *choice = new QRadioButton;
        choice->setObjectName(QString("rb_color_%1").arg(id + 1));
        m_colors->addButton(choice, id++);
        auto *swatch = new color_swatch(QString("lb_color_%1").arg(id));
        swatch->set_color(color);
        swatch->setFixedSize(64, 20);
        connect(swatch, &QAbstractButton::clicked, choice, &QAbstractButton::click);
        grid->addWidget(choice, row + 1, 3 * column);
        grid->addWidget(swatch, row + 1, 3 * column + 1);
    }
    connect(m_colors, &QButtonGroup::idClicked, this, [this](int id) { emit picked(entries[id].color); });
    set_body_size(269, 293);
    attach_to_host(this);
}

void key_color_picker::open(const QColor &current)
{
    uncheck_all(m_colors);
    for (int id = 0; id < int(std::size(entries)); ++id)
        if (QColor(entries[id].color) == current)
            m_colors->button(id)->setChecked(true);
    const int left = width() - m_button->width(); // both end at the right
    open_at(m_button->mapToGlobal({-left, 0}), left, m_button->width());
}
