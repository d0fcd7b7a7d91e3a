#pragma once

#include "persistence/macros.h"

#include <QObject>

// A macro as the user edits it: keys and the delays between them are steps of their own.
class macro_steps final : public QObject
{
    Q_OBJECT
public:
    static constexpr int most_keys = 480;
    static constexpr int longest_delay = 65535; // ms

    struct step {
        macro_key_info_t key; // its own delay is not used
        int delay = 0; // of a delay step: 1 ms at least

        bool is_delay() const { return delay > 0; }
    };

    void load(const QVector<macro_key_info_t> &keys);
    QVector<macro_key_info_t> keys() const; // each with the delay that follows it

    int count() const { return m_steps.size(); }
    const step &at(int index) const { return m_steps[index]; }
    bool is_key(int index) const { return index >= 0 && index < count() && !at(index).is_delay(); }
    bool has_room_for(int keys) const;

    void insert_key(int index, quint8 code, macro_key_info_t::action action);
    void insert_delay(int index, qint64 ms);
    void set_delay(int index, int ms);
    void set_all_delays(int ms); // also between keys that had none
    void remove(int index); // a key takes the delay after it along

signals:
    void changed();
    void inserted(int index); // after changed()

private:
    QVector<step> m_steps;
};
