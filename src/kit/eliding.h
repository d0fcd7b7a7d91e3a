#pragma once

#include <QCheckBox>
#include <QLabel>
#include <QPushButton>
#include <QRadioButton>
#include <QStyle>

// Widgets that shorten a text which does not fit, once their property elide_mode is set. Designer forms
// use them as custom widgets. Until then they are what they derive from.

// Remembers a shortened text, so that an unchanged widget paints without measuring again.
class text_elider
{
public:
    Qt::TextElideMode mode() const { return m_mode; }
    bool set_mode(Qt::TextElideMode mode); // false when it was the same
    const QString &elide(const QWidget *widget, const QString &text, const QRect &area, int flags = 0);
    QSize minimum_size(const QWidget *widget) const;

private:
    Qt::TextElideMode m_mode = Qt::ElideNone;
    QRect m_area;
    QFont m_font;
    QString m_text;
    QString m_elided;
};

class elide_label_c : public QLabel
{
    Q_OBJECT
    Q_PROPERTY(Qt::TextElideMode elide_mode READ elide_mode WRITE write_elide_mode)
public:
    using QLabel::QLabel;
    Qt::TextElideMode elide_mode() const { return m_elider.mode(); }
    void write_elide_mode(Qt::TextElideMode mode);
    QSize minimumSizeHint() const override;

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    text_elider m_elider;
};

// What the three buttons have in common: the style paints them, with a shorter text.
template <class Button, QStyle::SubElement text_area, QStyle::ControlElement element>
class eliding_button : public Button
{
public:
    using Button::Button;
    Qt::TextElideMode elide_mode() const { return m_elider.mode(); }
    void write_elide_mode(Qt::TextElideMode mode)
    {
        if (m_elider.set_mode(mode))
            this->update();
    }
    QSize minimumSizeHint() const override
    {
        return elide_mode() == Qt::ElideNone ? Button::minimumSizeHint() : m_elider.minimum_size(this);
    }

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    text_elider m_elider;
};

class elide_check_box_c : public eliding_button<QCheckBox, QStyle::SE_CheckBoxContents, QStyle::CE_CheckBox>
{
    Q_OBJECT
    Q_PROPERTY(Qt::TextElideMode elide_mode READ elide_mode WRITE write_elide_mode)
public:
    using eliding_button::eliding_button;
};

class elide_push_button_c
    : public eliding_button<QPushButton, QStyle::SE_PushButtonContents, QStyle::CE_PushButton>
{
    Q_OBJECT
    Q_PROPERTY(Qt::TextElideMode elide_mode READ elide_mode WRITE write_elide_mode)
public:
    using eliding_button::eliding_button;
};

class elide_radio_button_c
    : public eliding_button<QRadioButton, QStyle::SE_RadioButtonContents, QStyle::CE_RadioButton>
{
    Q_OBJECT
    Q_PROPERTY(Qt::TextElideMode elide_mode READ elide_mode WRITE write_elide_mode)
public:
    using eliding_button::eliding_button;
};
