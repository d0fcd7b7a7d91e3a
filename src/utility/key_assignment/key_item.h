#pragma once

#include "foundation/form_base.h"
#include "utility/key_assignment/key_rules.h"

#include <QFrame>

class QGridLayout;
class QLabel;
class QPushButton;
class function_slot;
class key_editor;

// One key with what its layers do. Functions are dropped onto its lines.
class key_item final : public QFrame, public form_base_c
{
public:
    enum kind {
        panel, // of the selected key
        row, // in the list of keys
        popup, // beside the key that the pointer rests on; it has no buttons
    };

    key_item(kind shown_as, key_editor &editor, QWidget *parent);

    void set_key(quint16 key, const QPixmap &legend = {});
    void refresh();

    void retranslate() override { refresh(); }

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    struct line_widgets {
        QLabel *caption;
        function_slot *slot;
        QPushButton *remap = nullptr;
        QPushButton *trash = nullptr;
        QPushButton *restore = nullptr;
    };

    line_widgets add_line(int number, const QString &name);
    QPushButton *make_button(const QString &name, const char *look, int text);
    void show_line(const line_widgets &widgets, const key_line &line);
    void show_tile(const key_look &look);

    const kind m_kind;
    key_editor &m_editor;
    QGridLayout *const m_grid;
    quint16 m_key = no_key;
    QPixmap m_legend;
    QLabel *m_tile = nullptr;
    std::array<line_widgets, 2> m_lines;
};
