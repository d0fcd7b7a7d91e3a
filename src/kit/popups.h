#pragma once

#include "contracts/popups.h"
#include "kit/popup_frame.h"

// The modal frame as a component. Size: that of its content, or one that the caller chooses.
template <class Interface> class popup_component : public popup_frame, public Interface
{
public:
    void *query_interface(const guid &id) override
    {
        return find_interface<Interface, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    void close_popup() override { reject(); }
    int show_popup(QWidget *content, generic_popup_fm_client_i *client, const QString &title,
        const QString &info_title, const QString &info_text, bool hide_cancel, bool hide_ok) override
    {
        set_info(info_title, info_text);
        set_buttons(!hide_ok, !hide_cancel);
        return run(content, title, [client] { return !client || client->on_popup_ok(); });
    }
};

using generic_popup_fm_c = popup_component<generic_popup_fm_i>;

class generic_resizable_popup_fm_c final : public popup_component<generic_resizable_popup_fm_i>
{
public:
    void set_popup_size(int width, int height) override { popup_frame::set_popup_size(width, height); }
};

class generic_warning_fm_c final : public popup_frame, public generic_warning_fm_i
{
public:
    void *query_interface(const guid &id) override
    {
        return find_interface<generic_warning_fm_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    int show_warning(QWidget *content, const QString &title) override
    {
        set_buttons(true, false);
        return run(content, title);
    }
    void close_warning() override { reject(); }
};
