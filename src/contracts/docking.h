#pragma once

#include "foundation/interface.h"

#include <QColor>
#include <QVector>

// How the Vask XP Air and its dock reach each other in the monitor, so that the dock can show the light of
// the mouse. Neither owns the other: the one that leaves says so. All calls come on the main thread.

constexpr quint32 CSC_DOCKING_SEND_SYNC_STATUS = 32; // to the mouse: a byte, for the profile in use

class vask_xp_air_docking_i : public interface_i
{
public:
    static constexpr guid iid{"{E3CBC50B-EE07-49C6-B08C-D1AF79021038}"};

    virtual bool set_sync_colors(const QVector<QColor> &colors) = 0; // false unless they are four
    virtual void send_sync_check(bool follows_mouse, int product_type) = 0;
    virtual void on_vask_xp_air_disconnect() = 0;
};

class vask_xp_air_mouse_i : public interface_i
{
public:
    static constexpr guid iid{"{81A31217-F2E4-4751-B4EA-F46AA9224247}"};

    virtual void set_docking_kernel(vask_xp_air_docking_i *dock) = 0; // null: it has gone
};
