#include "utility/key_assignment/key_list_view.h"

#include "key_view/keyboard_view.h"
#include "kit/host.h"
#include "kit/place.h"
#include "kit/style.h"
#include "utility/function_controls/control_panel.h"
#include "utility/key_assignment/key_editor.h"
#include "utility/key_assignment/key_item.h"

namespace
{
constexpr struct {
    const char *name;
    int text;
    int mouse_text;
} headings[] = {{"lb_f_key", 637}, {"lb_m_key", 636}, {"lb_t_key", 638, 3355}, {"lb_num_key", 57},
    {"lb_main_key", 55, 3354}};
constexpr int row_height = 70;
} // namespace

key_list_view::key_list_view(key_editor &editor, kb_layout_c &picture)
    : m_editor(editor)
    , m_picture(picture)
{
    setObjectName("scrollArea");
    setWidgetResizable(true);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    auto *list = make_widget<QWidget>("CList_View");
    auto *grid = new QGridLayout(list);
    grid->setContentsMargins(12, 4, 8, 12);
    grid->setHorizontalSpacing(22);
    grid->setVerticalSpacing(8);
    grid->setColumnStretch(0, 1);
    grid->setColumnStretch(1, 1);

    const key_sections_t sections = editor.model.sections();
    const bool is_mouse = !picture.drawn_layout().body.isEmpty();
    QVector<quint8> order = {0, 1, 2, 3, 4};
    if (is_mouse)
        std::ranges::reverse(order);
    for (const quint8 section : order) {
        QVector<quint16> keys = sections.value(section);
        keys.erase(
            std::remove_if(keys.begin(), keys.end(), [&](int key) { return !picture.key(key); }), keys.end());
        if (keys.isEmpty())
            continue;
        const auto &[name, text, mouse_text] = headings[section];
        auto *heading = make_widget<QLabel>(name, is_mouse ? mouse_text : text);
        heading->setProperty("font_role", "EurostileHea 14");
        heading->setFixedHeight(30);
        set_look(heading, "caption");
        const int top = grid->rowCount();
        grid->addWidget(heading, top, 0, 1, 2);
        for (int index = 0; index < keys.size(); ++index) {
            auto *place = new QWidget;
            place->setProperty("key", keys[index]);
            place->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
            place->setFixedHeight(row_height);
            place->installEventFilter(this);
            grid->addWidget(place, top + 1 + index / 2, index % 2);
        }
    }
    grid->setRowStretch(grid->rowCount(), 1);
    setWidget(list);
    attach_to_host(this);
}

void key_list_view::refresh()
{
    for (key_item *row : qAsConst(m_rows))
        row->refresh();
}

// The place of a row is painted when it comes into sight.
bool key_list_view::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::Paint || !watched->property("key").isValid())
        return QScrollArea::eventFilter(watched, event);
    watched->removeEventFilter(this);
    QTimer::singleShot(0, watched, [this, place = static_cast<QWidget *>(watched)] {
        const int key = place->property("key").toInt();
        m_rows.append(new key_item(key_item::row, m_editor, place));
        m_rows.last()->set_key(quint16(key), m_picture.legend_pixmap(key));
        fill_place(place, m_rows.last());
    });
    return false;
}
