#pragma once

#include "foundation/interface.h"

#include <QByteArrayList>
#include <QString>
#include <QVector>

#include <functional>

class product_kernel_i;

// One line of a plain control: a caption, and a widget that shows a number.
struct plain_row {
    // Buttons stand side by side, and so do bands, the upright sliders of an equaliser. A click on a button
    // is an edit to 1. A note is a reading of whole sentences: it takes as many lines as it needs.
    enum kind_t { toggle, slider, choice, reading, note, button, band };
    struct option {
        int value;
        int text = 0; // its number, 0 for none
        QString suffix; // follows the text, or stands for its %1; the same in all languages
    };

    kind_t kind;
    QByteArray name; // of the product's value, and of the widget
    int text = 0; // its number; what a button says

    int lowest = 0; // of a slider
    int highest = 100;
    int step = 1;
    QString unit;
    QVector<option> options; // of a choice
    std::function<QString(int value)> describe; // a reading or a note

    // For what does not wait for an apply: called after each edit.
    std::function<void(product_kernel_i &product)> act;
    quint32 live_command = 0; // with which an edit goes to the device at once; see live_values_i
};

struct plain_box {
    int title = 0; // text numbers
    int info = 0;
    const char *icon = nullptr; // below :/graphics/controls/functions/
    QVector<plain_row> rows;
};

// component::plain_control: for settings that need no control of their own.
class plain_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{7C1D5B0E-94A3-4F27-8B6D-2E0A9C4F1D53}"};

    virtual void set_box(const plain_box &box) = 0; // once, before its first panel
    virtual void set_value(const QByteArray &name, int value) = 0;
};

class plain_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{B8E24A71-60DF-4C95-A3F2-51D7E08C6B49}"};

    virtual void on_row_changed(const QByteArray &name, int value) = 0;
};

// Answered by the kernel of a product.
class live_values_i : public interface_i
{
public:
    static constexpr guid iid{"{4D07B9A2-C6E1-4358-9F20-7A3B8E51D6C4}"};

    // Sends the settings that the device has, with these values as the page shows them. Other changes still
    // wait for the apply.
    virtual void send_at_once(quint32 command, const QByteArrayList &names) = 0;

    // The device has got these values in another way: they no longer wait for the apply.
    virtual void note_sent(const QByteArrayList &names) = 0;

    // Until the next apply the user can take back what was sent at once. True when that has to be applied.
    virtual bool take_back() = 0;
    virtual void keep() = 0;
};
