#pragma once

#include "foundation/component_registry.h"
#include "utility/key_assignment/assignment_model.h"

#include <QObject>

// What the user does to keys, with the dialogs that it takes. Everything happens a moment later, when the
// click or the drop that asked for it is over: the device may be unplugged, and the page gone, meanwhile.
class key_editor final : public QObject
{
    Q_OBJECT
public:
    explicit key_editor(assignment_model &model)
        : model(model)
    {
    }
    ~key_editor() override { emit closing(); }

    bool accepts(function_place place, const function_entry &entry);
    void drop(function_place place, const function_entry &entry);
    void remove(function_place place);
    void restore(function_place place);
    void remap(quint16 key);
    void edit_timers();
    void import_macros();

    assignment_model &model;

signals:
    void dropped_on(int key);
    void changed(); // keys, macros or timers
    void closing(); // ends the dialog that asks for a key

private:
    void later(std::function<void()> action);

    // For a key: the dialog closes with the product, and what the user confirms goes to the profile in which
    // he was asked.
    template <class Dialog, class Close, class Run, class Store>
    void ask(Dialog *dialog, Close close, Run run, Store store);

    void assign(function_place place, const function_entry &entry);
    void assign_flip_shift(function_place place, const function_entry &entry);
    void assign_macro(function_place place, const function_entry &entry);
    void assign_macro(function_place place, int group, int index);
    void assign_timer(function_place place, int id);
    void assign_path(function_place place, quint16 code, const QString &path);
    void ask_for_key(quint16 key);
    void ask_for_hotkey(function_place place);
    void ask_for_dpi(function_place place);
    void ask_for_macro(function_place place);
    void ask_for_timer(function_place place);
    void ask_for_website(function_place place);
    void ask_for_file(function_place place, quint16 code);
};
