#pragma once

#include "contracts/profile_records.h"
#include "products/mice/radio_records.h"

// The records of a radio mouse on the computer. Mouse and receiver have a file each, and both are written.
// The Vask XP Air keeps everything there, in a file beside the one that every product has.
class radio_store
{
public:
    radio_store(const radio_model &model, radio_records &records, profile_setting_t &profiles);

    static void fetch(const QString &settings_path); // on another thread, so that loading is quick
    bool load(const QString &settings_path); // false when nothing was ever stored
    void save(const QString &settings_path);

    quint16 marker = 0; // see radio_session

private:
    void load_old_file(const settings_file &file);

    const radio_model &m_model;
    radio_records &m_records;
    field_list m_fields;
};
