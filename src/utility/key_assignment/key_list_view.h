#pragma once

#include "foundation/form_base.h"

#include <QScrollArea>

class kb_layout_c;
class key_editor;
class key_item;

// All keys of a device as rows, section by section. Only those in sight are built.
class key_list_view final : public QScrollArea, public form_base_c
{
public:
    key_list_view(key_editor &editor, kb_layout_c &picture);

    void refresh();

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    key_editor &m_editor;
    kb_layout_c &m_picture;
    QVector<key_item *> m_rows;
};
