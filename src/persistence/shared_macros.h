#pragma once

#include "persistence/macros.h"

#include <QObject>

#include <functional>
#include <optional>

// One program's copy of the user's macro list, and the file that other programs change, too. Whatever the
// program has changed is saved beside the main thread, one saving after the other: so it is always known what
// the copy and the file have in common. What could not be saved goes with the next saving, at the latest with
// the last one, which this object does at its end.
class shared_macros final : public QObject
{
public:
    using list = QVector<macro_group_t>;

    // The program hears what the file holds after each saving that succeeded.
    shared_macros(list &own, const std::function<void(const list &file)> &on_saved);
    ~shared_macros() override;

    void save(); // without changes it only reads
    bool take_over(const list &file); // true when the copy is another now

    list known; // to both: another program that has told of its macros saves them itself

private:
    void finish(const list &before, const list &sent, const std::optional<list> &file);

    list &m_own;
    const std::function<void(const list &file)> m_on_saved;
    bool m_is_saving = false;
    bool m_is_due = false; // once more
};
