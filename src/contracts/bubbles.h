#pragma once

#include "foundation/interface.h"

#include <QString>

class QWidget;

// The "i" beside a title or setting; hovering it opens a bubble (component::info_panel).
class info_fm_i : public interface_i
{
public:
    static constexpr guid iid{"{DFFD37BD-72AF-46A6-BEF6-953528DE912D}"};

    virtual void attach_to(QWidget *container) = 0; // fills the container
    virtual void set_title(const QString &title) = 0;
    virtual void set_text(const QString &text) = 0;
    virtual void set_icon(const QString &normal_image, const QString &hover_image) = 0;
    virtual void set_mode(int mode) = 0; // 1: the bubble stands at the right instead of below
    virtual void set_max_width(int width) = 0;
};

// The bubble itself, for a point of the screen (component::info_bubble, component::info_bubble_left).
class ctrl_info_fm_i : public interface_i
{
public:
    static constexpr guid iid{"{571DBC48-2AE5-4783-BD50-002BC07C8EC6}"};

    virtual void show_info(const QString &title, const QString &comment, int x, int y) = 0;
    virtual void close_info() = 0;
    virtual bool is_info_shown() = 0;
    virtual int info_width(const QString &title, const QString &comment) = 0;
    virtual void set_max_width(int width) = 0; // of the window; with the arrow at the left, of the texts
};

// A short text above an anchor that the pointer rests on (component::quick_info).
class quick_info_fm_i : public interface_i
{
public:
    static constexpr guid iid{"{6FFB402D-D1A9-4AA0-A0C1-24B0E2B9803F}"};

    virtual void set_anchor(QWidget *anchor) = 0;
    virtual void set_text(const QString &text) = 0;
};

class tool_tip_fm_client_i : public interface_i
{
public:
    static constexpr guid iid{"{907237AA-1CF4-4A9D-8491-327BA50C51D5}"};

    virtual void on_tool_tip_shown() = 0;
    virtual void on_tool_tip_closed() = 0;
};

// One line beside an anchor that the pointer rests on (component::tool_tip).
class tool_tip_fm_i : public interface_i
{
public:
    static constexpr guid iid{"{E73BC301-56E5-42C4-B5AF-6AC93C33C8A0}"};

    enum placement { above = 1, left = 2, right = 4, below = 8 };

    virtual void set_anchor(QWidget *anchor, int placement, int gap) = 0;
    virtual void set_text(const QString &text) = 0;
    virtual void set_client(tool_tip_fm_client_i *client) = 0;
};

class reset_to_default_fm_client_i : public interface_i
{
public:
    static constexpr guid iid{"{CCCEE951-58C1-433F-8B52-FB21A4E228DB}"};

    virtual void on_reset_answer(int answer) = 0; // 1 for OK
};

// Asks at a reset button whether it is meant (component::reset_to_default). Returns at once.
class reset_to_default_fm_i : public interface_i
{
public:
    static constexpr guid iid{"{09C86065-94B3-48E9-811E-907F70FC340A}"};

    virtual void show_reset_panel(QWidget *anchor, reset_to_default_fm_client_i *client) = 0;
    virtual void close_reset_panel() = 0;
};
