#pragma once

#include "products/keyboards/keyboard_model.h"
#include "simulated/behaviour.h"
#include "simulated/devices/keyboard_firmware.h"
#include "simulated/devices/keyboard_leds.h"
#include "simulated/simulated_device.h"

#include <map>

// What distinguishes the keyboards that speak in tables.
struct table_keyboard_row {
    struct table {
        quint8 report;
        int size; // the last two bytes are the sum of the others
        quint8 selector; // by which it is asked for
        int macro_keys = 0; // three bytes for each, behind the profile
    };

    const char *name;
    int type;
    std::vector<table> tables;
    struct {
        int effect_at;
        int speed_at;
        int level_at;
        int levels;
        QVector<int> effects = {}; // that its key walks through; none: 0 to 4
        quint8 report = 13;
        int factory_at = 0; // what else it holds when it is new
        const char *factory = "";
    } light;
    struct { // of a light that is set by presets
        QVector<int> effects = {}; // the preset_effect that each number stands for
        int slowest = 1;
        int custom_at = 0; // these are 0 where it has no such value
        int flow_at = 0;
        int colors_at = 0; // red, green and blue of each LED
    } presets = {};
    bool holds_current = false; // there is room for one profile, whichever it is
    quint8 typing_function = 0x19;
    quint8 region = 1; // of its layout
    struct {
        int size = 0;
        bool has_own_interface = false; // otherwise they are feature report 24
    } frames = {};
    bool is_fenk = false; // with a short profile report, and macros in two halves
};

simulated_model make_model(const table_keyboard_row &row);

// A keyboard that keeps its settings in tables, one of a kind for each profile. A table begins with its
// report number, its size in one byte or, from 256 on, in two, and the profile. Report 4 {4, profile,
// selector} selects the table that the next read gives, or with the number of a key the macro in report 14.
// Read back, report 4 tells how the last request ended.
class table_keyboard : public simulated_device, public behaving_twin, keyboard_firmware
{
public:
    table_keyboard(const simulated_model &model, const table_keyboard_row &row);
    ~table_keyboard() override { unplug(); }

    QByteArray table(quint8 report, int profile = 0) const;
    void set_table(QByteArray table); // the sum is put right
    QByteArray macro(int profile, int key) const;
    void set_macro(int profile, int key, QByteArray macro);
    int profile() const;
    behaviour behaviour_in(int profile) const override;
    QByteArray frame() const; // that it shows; empty while it lights itself
    QMap<int, QColor> lit_keys() const; // those that are not dark, by id

    void tell(quint8 function, quint8 value, quint8 state = 0);
    void record_macro(
        int key, const QByteArray &usages); // as the user does: the key, then what it shall type

    void press_key(int id, bool down) override;
    QStringList buttons() const override;
    void press(const QString &button, bool down) override;
    QVector<QColor> lights() const override;

protected:
    bool on_set_feature(int interface, const QByteArray &report) override;
    QByteArray on_get_feature(int interface, quint8 id, int size) override;
    bool on_output(int interface, const QByteArray &report) override;

    void set_result(bool is_done) { m_result = is_done ? 1 : 2; }
    quint8 selected() const { return quint8(m_request[2]); }

private:
    struct place {
        quint8 report;
        int profile;
        int key; // of a macro
        auto operator<=>(const place &) const = default;
    };

    QByteArray key_record(int item) const override;
    own_macro macro_at(int slot) const override;
    void carry_out_own(quint16 code, int slot, bool down) override;

    void reset();
    void put_factory_keys();
    bool take(const QByteArray &record);
    int slot_of(int profile) const { return m_row.holds_current ? 0 : profile; }
    bool take_macro_half(const QByteArray &half);
    bool take_frame(const QByteArray &frame);
    void set_profile(int profile);
    key_layout layout() const;
    int effect_in(const QByteArray &light) const; // as its page numbers it
    keyboard_leds leds(int profile) const;
    quint8 reported_key(int id) const;
    int next_effect() const;
    void turn_light(int step);
    void turn_hue();
    void change_light(quint8 function, int at, int value);

    const table_keyboard_row m_row;
    const keyboard_model &m_model; // for where its keys stand in the tables
    const key_table m_keys;
    std::map<place, QByteArray> m_records;
    QByteArray m_request = QByteArray(3, 0);
    QByteArray m_first_half; // of a macro
    QByteArray m_frame;
    QByteArray m_pieces; // of the next one
    quint8 m_hue = 0;
    quint8 m_result = 1;
    quint8 m_region;
    bool m_has_new_region = false;
};
