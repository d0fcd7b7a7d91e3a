#pragma once

#include <QVariantAnimation>
#include <QWidget>

// A value of a widget that glides to a new one within 200 ms, from where it is.
template <class Value> class fader : public QVariantAnimation
{
public:
    fader(QWidget *widget, const Value &value)
        : QVariantAnimation(widget)
    {
        setDuration(200);
        jump_to(value);
        connect(this, &QVariantAnimation::valueChanged, widget, [widget] { widget->update(); });
    }

    Value value() const { return currentValue().template value<Value>(); }

    void glide_to(const Value &value)
    {
        stop();
        setStartValue(currentValue());
        setEndValue(QVariant::fromValue(value));
        start();
    }

    void jump_to(const Value &value)
    {
        stop();
        setStartValue(QVariant::fromValue(value));
        setEndValue(QVariant::fromValue(value));
    }
};
