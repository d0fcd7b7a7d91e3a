#pragma once

#include "persistence/stream.h"

// The user's macros: named groups of key sequences. On disk and between programs a macro is a record of
// fixed size with room for 2048 keys; in memory it keeps only the keys that it has.

enum macro_type_e : qint16 { MT_EXECUTE_ON_PRESS, MT_EXECUTE_WHILE_PRESSING, MT_EXECUTE_INFINITE };

#pragma pack(push, 1)
struct macro_key_info_t {
    enum action : quint8 { press = 1, release = 2 };
    enum button : quint8 { left = 240, right = 241, middle = 242 };

    quint8 key_map = 0; // a USB keyboard usage, or a mouse button
    quint8 key_action = 0; // press or release
    quint16 time_base = 0; // carried, never used
    quint32 delay = 0; // milliseconds until the next key

    bool operator==(const macro_key_info_t &) const = default;
};
#pragma pack(pop)
Q_DECLARE_TYPEINFO(macro_key_info_t, Q_MOVABLE_TYPE);

struct macro_record_t {
    static constexpr int most_keys = 2048;
    static constexpr int longest_name = 79; // in bytes

    quint8 macro_ver = 1;
    qint16 type = MT_EXECUTE_ON_PRESS;
    qint16 loop_count = 1;
    QVector<macro_key_info_t> keys;

    QString name() const;
    void set_name(const QString &name); // a longer one is cut

    bool plays_like(const macro_record_t &other) const; // the same but for the name
    bool operator==(const macro_record_t &) const = default;

private:
    friend void put(QDataStream &out, const macro_record_t &macro);
    friend void get(record_reader &in, macro_record_t &macro);

    QByteArray m_name; // as the record holds it, what follows the end mark included
};

Q_DECLARE_TYPEINFO(macro_record_t, Q_MOVABLE_TYPE);

struct macro_group_t {
    QString name;
    QVector<macro_record_t> macros;

    bool operator==(const macro_group_t &) const = default;
};

void put(QDataStream &out, const macro_record_t &macro);
void get(record_reader &in, macro_record_t &macro);
void put(QDataStream &out, const macro_group_t &group);
void get(record_reader &in, macro_group_t &group);

// One edit of a macro, for those who keep copies of it.
struct macro_change_t {
    bool removed = false;
    QString old_group;
    macro_record_t old_macro;
    QString new_group;
    macro_record_t new_macro;
};
