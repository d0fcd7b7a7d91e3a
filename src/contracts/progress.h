#pragma once

#include "foundation/interface.h"

#include <QStringList>

class QWidget;

// A bar for amounts of work (component::progress_bar). While work is under way, small pictures play at
// its end.
class progress_i : public interface_i
{
public:
    static constexpr guid iid{"{1183F588-D184-44C8-9931-CE3260756905}"};

    virtual void set_total(quint64 total) = 0;
    virtual void set_progress(quint64 current) = 0;
    virtual void set_bar_style(const QString &style_sheet) = 0;
    virtual void set_frames(const QStringList &pictures) = 0;
    virtual quint64 total() = 0;
    virtual quint64 progress() = 0;
    virtual QString percent_text() = 0; // "25%"
    virtual QWidget *widget() = 0;
};

class animation_tool_client_i : public interface_i
{
public:
    static constexpr guid iid{"{422198C5-5B14-43C6-B4AE-820BB9DCA0E4}"};

    virtual void on_animation_cycle(int cycles_before) = 0;
    virtual void on_animation_finished() = 0; // the client may release the animation here
};

// Plays numbered pictures (component::frame_animation).
class animation_tool_i : public interface_i
{
public:
    static constexpr guid iid{"{79E178C3-9CF8-4D9B-BA33-0FCD57CF64E1}"};

    // Adds prefix + "0." + extension and so on. It plays once, or as often as loops says; -1 for ever.
    virtual void set_frames(const QString &prefix, const QString &extension, int count, int loops,
        animation_tool_client_i *client) = 0;
    virtual void start(int interval) = 0; // milliseconds between two pictures
    virtual QWidget *widget() = 0;
};
