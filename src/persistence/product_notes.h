#pragma once

#include "foundation/product_pairs.h"
#include "persistence/settings.h"

// How the last update of a product ended.
enum firmware_update_result : quint8 {
    FIRMWARE_NOT_UPDATED = 0,
    FIRMWARE_UPDATED = 1,
    FIRMWARE_UPDATE_FAILED = 2
};

// Numbers stand in the file as text, everything else as the bytes of a data stream.
template <class Value> struct product_note {
    const char *key;
    Value if_missing = {};
};

namespace notes
{
// Set by the firmware updater.
constexpr product_note<bool> firmware_updating{"firmware_updating"}; // the monitor leaves the product alone
constexpr product_note<bool> auto_reset{"auto_reset"}; // the monitor resets the device when it is back
constexpr product_note<::firmware_update_result> firmware_update_result{"firmware_update_result"};
constexpr product_note<bool> firmware_in_doubt{"firmware_in_doubt"}; // written, and no version told since
constexpr product_note<bool> macros_outdated{"NeedShowResetMacroWarning"}; // those of a Vask XP Air

// Set by the monitor.
constexpr product_note<bool> auto_reset_finish{"auto_reset_finish"}; // a pad has had its one reset
constexpr product_note<bool> monitor_write_device_info{"monitor_write_device_info"}; // the updater waits
constexpr product_note<bool> hardware_issue{"hardware_issue"}; // until the user was told
constexpr product_note<int> profile_before_read{
    "profile_before_read", -1}; // until the mouse is in it again; it may have left in another
constexpr product_note<bool> macro_warning_dismissed{"ShowResetMacroWarning_1"};

// Of a receiver: the firmware of the unit behind it. A check is 1 when that is the supported one, else 0.
constexpr product_note<int> mouse_check{"mouse_check", -1}; // also for a Qir headset
constexpr product_note<int> mouse_version{"mouse_version"};
constexpr product_note<int> headset_check{"headset_check", -1};
constexpr product_note<int> headset_version{"headset_version"};
constexpr product_note<int> dongle_version{"dongle_version"};
} // namespace notes

// The notes that monitor, configuration program and firmware updater leave each other about a product. They
// stand in the product's own settings file, also when its settings stand in its partner's.
//
//     if (!product_notes(type).get(notes::firmware_updating)) ...
class product_notes
{
public:
    explicit product_notes(int product_type);

    template <class Value> Value get(const product_note<Value> &note) const
    {
        if constexpr (std::is_same_v<Value, int>) {
            return m_file.plain_value(note.key, note.if_missing).toInt();
        } else {
            quint8 byte = note.if_missing;
            m_file.read(note.key, byte);
            return Value(byte);
        }
    }

    // Other programs find the note when this returns; false when the file cannot be written.
    template <class Value> bool set(const product_note<Value> &note, std::type_identity_t<Value> value)
    {
        put(note, value);
        return m_file.save();
    }

    // For a main thread, which must not wait for the disk.
    template <class Value> void set_later(const product_note<Value> &note, std::type_identity_t<Value> value)
    {
        put(note, value);
        m_file.save_later();
    }

private:
    template <class Value> void put(const product_note<Value> &note, Value value)
    {
        if constexpr (std::is_same_v<Value, int>)
            m_file.set_plain_value(note.key, value);
        else
            m_file.write(note.key, quint8(value));
    }

    settings_file m_file;
};

// Its updater has marked it, or some program writes it.
bool is_product_under_updating(int product_type);
void forget_updating(int product_type); // the updater was cut off before it could say that it is done
void forget_crashed_updates(); // the same for all that nobody writes

// A mouse and its stand are updated together. While one of them has the wrong firmware, the monitor keeps the
// versions of both here, and the updater changes them.
class stand_versions
{
public:
    explicit stand_versions(const product_pair &pair);

    bool exist() const { return has(m_pair.device); }
    int get(int product_type) const;
    void set(int product_type, int version);
    void start(int version); // both have this one, unless their versions are known already
    void remove_when_both_are(int supported); // or when one of them is missing

private:
    bool has(int product_type) const;

    const product_pair m_pair;
    const QString m_file;
};
