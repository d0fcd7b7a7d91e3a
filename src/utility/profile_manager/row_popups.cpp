#include "utility/profile_manager/row_popups.h"

#include "foundation/form_base.h"
#include "kit/host.h"
#include "kit/windows.h"
#include "platform/desktop.h"
#include "profile_view/small_widgets.h"

#include <QVBoxLayout>

namespace
{
class row_popup final : public QWidget, public form_base_c
{
public:
    row_popup(QWidget *button, const char *name, int margin)
        : QWidget(button)
        , rows(new QVBoxLayout(this))
    {
        setObjectName(name);
        setProperty("look", "popup");
        rows->setContentsMargins(margin, 8, margin, 8);
        rows->setSpacing(margin);
    }

    void open()
    {
        attach_to_host(this);
        open_below(parentWidget(), this);
        focusNextChild();
    }

    QVBoxLayout *const rows;
};
} // namespace

void open_below(QWidget *button, QWidget *popup, Qt::Alignment edge)
{
    popup->setWindowFlags(Qt::Popup);
    popup->setAttribute(Qt::WA_StyledBackground);
    popup->setAttribute(Qt::WA_DeleteOnClose);
    popup->setCursor(Qt::ArrowCursor);
    popup->adjustSize();
    const QRect anchor(button->mapToGlobal({}), button->size());
    const bool fits = anchor.bottom() + popup->height() < get_free_screen_area(anchor.center()).bottom();
    popup->move(edge == Qt::AlignLeft ? anchor.left() : anchor.right() - popup->width(),
        fits ? anchor.bottom() : anchor.top() - popup->height());
    keep_on_screen(popup);
    popup->show();

    // What lies under a popup does not hear that the pointer has left it.
    for (QWidget *widget : {button, button->parentWidget()}) {
        widget->setAttribute(Qt::WA_UnderMouse, false);
        widget->update();
    }
}

void open_row_menu(QWidget *button, const QVector<row_entry> &entries)
{
    auto *menu = new row_popup(button, "profile_dropdown_fm_c", 4);
    for (const row_entry &entry : entries) {
        QPushButton *line = make_button(entry.name, "entry", entry.text);
        line->setEnabled(entry.is_enabled);
        line->setCheckable(entry.is_checked);
        line->setChecked(entry.is_checked);
        menu->rows->addWidget(line);
        QObject::connect(line, &QPushButton::clicked, menu, [menu, act = entry.act] {
            menu->close();
            act();
        });
    }
    menu->open();
}
