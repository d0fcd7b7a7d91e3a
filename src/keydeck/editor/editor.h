#pragma once

#include "foundation/form_base.h"

#include <QWidget>

class QLabel;
class QScrollArea;
class QTreeWidget;
class keydeck_mgr_c;

// The functions in their groups at the left, the settings of the chosen one at the right.
class keydeck_mgr_fm_c final : public QWidget, public form_base_c
{
public:
    explicit keydeck_mgr_fm_c(keydeck_mgr_c &manager);
    void retranslate() override;

private:
    void keyPressEvent(QKeyEvent *event) override;
    QLayout *make_list();
    void search(const QString &text);
    void show_function(int id);
    void show_name();

    keydeck_mgr_c &m_manager;
    QTreeWidget *m_list;
    QLabel *m_name;
    QScrollArea *m_content;
    int m_shown = 0;
};

void run_editor(keydeck_mgr_c &manager); // over the main window, until the user closes it
