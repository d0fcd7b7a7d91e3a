#include "gui/settings/settings_form.h"

#include "foundation/ui_text.h"
#include "kit/info_panel.h"

#include <QVariant>

info_icon::info_icon(QWidget *parent)
    : QWidget(parent)
    , m_panel(new info_fm_c)
{
    setFixedSize(16, 16);
    m_panel->attach_to(this);
    attach_to_host(this);
}

void info_icon::retranslate()
{
    m_panel->set_title(get_ui_text(property("title_id").toInt()));
    m_panel->set_text(get_ui_text(property("comment_id").toInt()));
}

QString format_version(int version)
{
    return 'V' + QString::number(version).rightJustified(3, '0').insert(1, '.');
}
