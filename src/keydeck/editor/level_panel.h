#pragma once

#include "keydeck/editor/form_table.h"

#include <QWidget>

class QCheckBox;
class QHBoxLayout;
class QLabel;
class color_swatch;
class groove_slider;
class key_color_picker;
class list_button;
class number_box;

// One level of a function in its form.
class level_panel final : public QWidget
{
    Q_OBJECT
public:
    level_panel(const form_row &form, int level);
    ~level_panel() override;

    void show_look(const level_look &look); // no signal
    void retranslate();

signals:
    void edited(const level_look &look);

private:
    QString name(const QString &kind, const QString &what = {}) const;
    void add_caption(QHBoxLayout *line);
    void add_threshold(QHBoxLayout *line);
    void add_color(QHBoxLayout *line);
    void add_effect(QHBoxLayout *line);
    groove_slider *add_slider(QHBoxLayout *line, const QString &what, int maximum, int level_look::*member);
    template <class Value> void edit(Value level_look::*member, const Value &value)
    {
        level_look look = m_look;
        look.*member = value;
        emit edited(look);
    }

    const QString m_name;
    const form_row &m_form;
    const int m_level;
    level_look m_look;
    color_swatch *m_color = nullptr;
    std::unique_ptr<key_color_picker> m_picker;
    // The rest only where the form has them.
    QWidget *m_caption = nullptr; // the switch, or a label
    QLabel *m_unit = nullptr;
    QCheckBox *m_used = nullptr;
    groove_slider *m_threshold = nullptr;
    number_box *m_typed_threshold = nullptr;
    list_button *m_effect = nullptr;
    groove_slider *m_speed = nullptr;
    groove_slider *m_brightness = nullptr;
};
