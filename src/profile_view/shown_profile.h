#pragma once

#include <QPixmap>
#include <QStringList>

class product_kernel_i;
class profile_i;

// The profile that a slot, a row or a menu shows: one on the device, by its index, or a stored one. It owns
// nothing. An empty one reads as nothing and changes nothing; whoever shows a profile gets an empty one
// before the product goes.
struct shown_profile {
    product_kernel_i *kernel = nullptr;
    int index = 0; // on the device, or among the stored ones
    profile_i *stored = nullptr;

    bool operator==(const shown_profile &) const = default;
    bool is_on_device() const { return kernel && !stored; }

    QString name() const;
    bool switches_itself() const; // when one of its programs comes to the front
    bool is_for_desktop() const;
    QStringList programs() const;
    bool can_add_program() const;
    QPixmap own_picture() const; // null without one
    QPixmap picture(int size) const; // its own, else that of its first program, else the suite's
    QByteArray stream() const; // as a file holds it

    void rename(const QString &name) const;
    void set_switches_itself(bool on) const;
    void set_for_desktop(bool on) const;
    void set_programs(const QStringList &paths) const;
    void add_program(const QString &path) const; // the first one also makes it switch itself
    void set_picture(const QPixmap &picture) const; // null takes its own away
};

QIcon find_program_icon(const QString &path); // never empty
