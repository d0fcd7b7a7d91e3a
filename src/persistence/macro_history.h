#pragma once

#include "persistence/macro_layouts.h"

#include <optional>

// How the user has edited and deleted his macros, for devices that were away meanwhile and still have the old
// ones. Of these only hashes are kept: what was deleted may have been a password.
class macro_history
{
public:
    static void add(const QList<macro_change_t> &changes); // of one edit, to the file
    static macro_history read();

    bool is_empty() const { return m_edits.isEmpty(); }

    // What has become of a device's copy. None when the list has the same macro, and for one that it has
    // never had, whatever its name.
    std::optional<macro_change_t> find_change(
        const macro_layout &layout, const void *record, int type, const QVector<macro_group_t> &list) const;

    using place = QPair<QString, QString>; // group and name
    struct step {
        place before;
        QByteArrayList hashes; // of what the devices made of it
        bool is_removed = false;
        place now;
    };

private:
    QVector<QVector<step>> m_edits; // the latest is the last
};
