#pragma once

#include "persistence/macros.h"

#include <QSet>

// The user's macros while the manager is open. Names come and go, so every group and macro is known by an id,
// and what has changed is worked out at the end.
class macro_draft
{
public:
    struct macro {
        int id;
        macro_record_t record;

        bool operator==(const macro &) const = default;
    };
    struct group {
        int id;
        QString name;
        QVector<macro> macros;
        bool is_own = false; // made, brought or renamed here: the page of keys offers it

        QStringList macro_names(int except = 0) const;
        bool operator==(const group &) const = default;
    };
    using selection = QSet<int>; // ids

    void load(const QVector<macro_group_t> &list);
    const QVector<group> &groups() const { return m_groups; }
    bool is_changed() const { return m_groups != m_first_groups; }
    macro_record_t *find_macro(int id);

    int add_group(); // gives the id
    int add_macro(int group_id);
    QString rename(int id, const QString &typed); // gives the name that it really got
    void remove(const selection &chosen); // a group takes all its macros along
    void duplicate(const selection &chosen);
    void merge(const QVector<macro_group_t> &imported);

    QVector<macro_group_t> collect(const selection &chosen) const;
    QVector<macro_group_t> to_list() const;
    QList<macro_change_t> changes() const; // of the macros that were there at first
    QStringList update_own_groups(const QStringList &names) const; // of the groups that the user has made

private:
    QStringList group_names(int except = 0) const;

    QVector<group> m_groups;
    QVector<group> m_first_groups;
    int m_last_id = 0;
};
