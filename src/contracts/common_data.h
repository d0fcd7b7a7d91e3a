#pragma once

#include "foundation/interface.h"

#include <QList>
#include <QString>
#include <QVector>

struct macro_change_t;
struct macro_group_t;

#pragma pack(push, 1)
// The mouse settings that all products share, as the function controls report them.
// These values hold until the desktop has told its own; what a reset gives: gui/shell/common_data.cpp.
struct mouse_common_data_t {
    quint8 pointer_acceleration = 0;
    quint8 pointer_trails = 0;
    quint8 scroll_by_page = 0;
    quint8 vertical_scroll = 3;
    quint8 horizontal_tilt = 3;
    quint8 double_click = 6;
    quint8 pointer_speed = 6;

    bool operator==(const mouse_common_data_t &) const = default;
};

struct kernel_kb_common_data_t {
    quint8 repeat_delay = 2; // 0 to 3, 3 is the shortest
    quint8 repeat_rate = 31; // 0 to 31
    quint8 caret_blink = 7; // a place in caret_blink_times

    bool operator==(const kernel_kb_common_data_t &) const = default;
};

// Settings of the desktop that all products share.
struct common_data_t {
    mouse_common_data_t mouse;
    kernel_kb_common_data_t keyboard;

    bool operator==(const common_data_t &) const = default;
};

// A named timer that key assignments refer to.
struct timer_data_t {
    char name[24]; // UTF-8, without an end when it fills all 24 bytes
    qint32 value;
    qint32 id;

    bool operator==(const timer_data_t &) const = default;
};
#pragma pack(pop)
static_assert(
    sizeof(mouse_common_data_t) == 7 && sizeof(kernel_kb_common_data_t) == 3 && sizeof(timer_data_t) == 32);

inline const QVector<int> caret_blink_times = { // ms; -1: it does not blink
    -1, 1200, 1100, 1000, 900, 800, 700, 600, 500, 400, 300, 200};

// Settings that belong to no single device: macros, timers, shared mouse and keyboard settings.
// Also answers listener_mgr_i. The pointers stay valid until their list changes.
class common_data_mgr_i : public interface_i
{
public:
    static constexpr guid iid{"{B0954173-1BA0-4F94-8335-DFB0FD5DCA95}"};

    virtual void show_macro_manager() = 0; // returns when the dialog is closed
    virtual QVector<macro_group_t> *macro_groups() = 0;
    virtual mouse_common_data_t *mouse_common_data() = 0;
    virtual kernel_kb_common_data_t *kb_common_data() = 0;

    virtual int timer_count() = 0;
    virtual timer_data_t *timer_at(int index) = 0; // null when there is none
    virtual timer_data_t *find_timer(int id) = 0;
    virtual void rename_timer(int id, const QString &name) = 0;
    virtual void add_timer(int id, const QString &name, int value) = 0;
    virtual void remove_timer(int id) = 0;

    virtual void reset_to_default(int control_type) = 0;

    virtual ~common_data_mgr_i() = default;
};

class timer_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{E2177EE8-27F4-4C31-8EFD-C1E3CA9D55B4}"};

    virtual void on_timer_renamed(int id, const QString &name) = 0;
    virtual void on_timer_added(int id) = 0;
    virtual void on_timer_removed(int id) = 0;
};

class macro_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{72804796-F880-44BC-A0B2-1F1925CA2C82}"};

    virtual bool on_macros_changed(
        QList<macro_change_t> changes) = 0; // true when the listener's data were affected
};

// Who opens the macro manager or the quick recorder gets the saved macros back here.
class macro_mgr_fm_client_i : public interface_i
{
public:
    static constexpr guid iid{"{44BEF65E-7205-4028-9421-7B45B4C14EAA}"};

    virtual void apply_macro_list(const QVector<macro_group_t> *groups) = 0;
};
