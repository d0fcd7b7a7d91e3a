#pragma once

#include "foundation/interface.h"

#include <QString>

class QWidget;

// Modal frames around a form of the caller, and small dialogs that stand in them. Their calls return when
// the dialog is closed: 1 for OK, 0 for anything else, -1 without content. Take the content back
// (setParent(nullptr)) before you release the frame.

class generic_popup_fm_client_i : public interface_i
{
public:
    static constexpr guid iid{"{83F0AA99-02D1-4294-B7FD-840D11334441}"};

    virtual bool on_popup_ok() = 0; // false keeps the popup open
};

class generic_popup_fm_i : public interface_i // component::popup
{
public:
    static constexpr guid iid{"{E925189D-265A-422A-B5CA-29234A8125B4}"};

    // The info texts stand behind an "i"; when both are empty there is none.
    virtual int show_popup(QWidget *content, generic_popup_fm_client_i *client, const QString &title,
        const QString &info_title, const QString &info_text, bool hide_cancel, bool hide_ok) = 0;
    virtual void close_popup() = 0;
};

class generic_resizable_popup_fm_i : public interface_i // component::resizable_popup
{
public:
    static constexpr guid iid{"{2751B8C9-F51E-4D30-960A-5A4258B5C9D2}"};

    virtual void set_popup_size(int width, int height) = 0;
    virtual int show_popup(QWidget *content, generic_popup_fm_client_i *client, const QString &title,
        const QString &info_title, const QString &info_text, bool hide_cancel, bool hide_ok) = 0;
    virtual void close_popup() = 0;
};

class generic_warning_fm_i : public interface_i // component::warning_popup
{
public:
    static constexpr guid iid{"{BB922DDA-B26B-42A6-B700-283A6D6AD3DA}"};

    virtual int show_warning(QWidget *content, const QString &title) = 0;
    virtual void close_warning() = 0;
};

class request_fm_i : public interface_i // component::request: a question
{
public:
    static constexpr guid iid{"{5A879558-E80A-40EA-8FA0-A9414FF725B7}"};

    virtual int request(const QString &popup_title, const QString &info_title, const QString &info_text,
        const QString &title, const QString &comment, bool hide_cancel) = 0;
    virtual void close_request() = 0;
};

class open_website_fm_i : public interface_i // component::website: the address that a key opens
{
public:
    static constexpr guid iid{"{D89DD2AF-167B-4F3A-99D2-7BCF0675D566}"};

    virtual int run() = 0;
    virtual void close_request() = 0;
    virtual QString url() = 0; // as typed; open it as a web address only
};

class select_player_fm_i : public interface_i // component::media_player_choice
{
public:
    static constexpr guid iid{"{424673E3-FDF0-4920-A7BA-BA99A236212F}"};

    virtual int select_player(int current) = 0;
    virtual int selected_player() = 0; // 0 Windows Media player, 1 iTunes, 2 VLC, 3 Winamp
    virtual void close_select() = 0;
};

class custom_dpi_fm_i : public interface_i // component::custom_dpi: one DPI value
{
public:
    static constexpr guid iid{"{31CA121C-0AA3-42C8-A6E8-7DA856A42FCF}"};

    // Values above the threshold warn; -1 for none. Typed values are rounded; -1 to the step.
    virtual void setup(int maximum, int minimum, int step, int value, int threshold, int rounding) = 0;
    virtual void add_scale_mark(int value, const QString &label, double percent) = 0; // after setup
    virtual int exec() = 0;
    virtual void close() = 0;
    virtual int value() = 0; // what was last shown, after a cancel, too
};

class wireless_pair_client_i : public interface_i // nobody asks for it by a number
{
public:
    virtual void on_dongle_connected() = 0;
};

class wireless_pair_fm_i : public interface_i // component::wireless_pairing: tells when a receiver is there
{
public:
    static constexpr guid iid{"{916C26EF-4508-49B7-988F-4F812F149259}"};

    virtual int exec(const QString &caption, const QString &step_1, const QString &step_2, quint16 vendor_id,
        quint16 product_id, wireless_pair_client_i *client) = 0;
    virtual void close() = 0;
};
