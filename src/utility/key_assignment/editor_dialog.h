#pragma once

#include "kit/popup_frame.h"
#include "platform/key_capture.h"

class QVBoxLayout;

// A small dialog of the page of keys: a heading, and rows below it. Texts are given by number.
class editor_dialog : public popup_frame
{
protected:
    editor_dialog(const char *name, int heading);

    void add_row(std::initializer_list<QWidget *> widgets); // in the middle
    void add_note(int text);
    void capture_keys(const std::function<void(quint8 usage)> &on_pressed); // for as long as it is open
    int ask(int title, int info_title, int info, std::function<bool()> may_accept = {});

    void showEvent(QShowEvent *event) override;

    QWidget *const m_content;

private:
    QVBoxLayout *const m_rows;
    std::optional<key_capture> m_capture;
};

// The same as a component.
template <class Interface> class editor_component : public editor_dialog, public Interface
{
public:
    void *query_interface(const guid &id) override
    {
        return find_interface<Interface, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    void close() override { reject(); }

protected:
    using editor_dialog::editor_dialog;
};
