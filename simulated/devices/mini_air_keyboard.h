#pragma once

#include "simulated/behaviour.h"
#include "simulated/own_macro.h"
#include "simulated/wireless_twin.h"

#include <map>

// What a Kaldor2 Mini Air keeps, whichever way it is reached.
struct mini_air_unit : wireless_unit {
    enum layer { game_mode, with_fn, flip_shift };
    enum power { // by the command that sets it
        lights_off_time = 0x5401, // in steps of 5 seconds
        lights_off_switch,
        sleep_time, // minutes
        sleep_switch,
        proximity_level = 0x7401, // its page counts from the other end
        proximity_switch = 0x740A,
    };

    struct key {
        int code = 0; // a usage or a function of the firmware; the upper four bits are modifiers
        own_macro macro = {}; // in its place, when it has steps
    };
    struct light {
        int effect = 9;
        int speed = 5; // 0 is the fastest
        int level = 70;
        QByteArray colors[2] = {}; // of the keys, of the strip
    };

    struct settings {
        int profile = 0;
        int profiles = 5;
        std::map<std::tuple<int, layer, int>, key>
            keys; // by profile, layer and scan index; not the factory's
        light lights[5];
        QMap<int, int> power = {{proximity_level, 3}, {proximity_switch, 1}, {lights_off_time, 3},
            {lights_off_switch, 1}, {sleep_time, 5}, {sleep_switch, 1}};
    } held;

    // Gone when it sleeps.
    struct session {
        bool takes_frames[2] = {};
        QByteArray frames[2];
        bool notifies = false;
        bool is_flip_shift_locked = false;
    } live;

    int region = 1;
    std::atomic<int> version = 0; // as the receiver tells it; 0: the same as its own
    bool is_game_on = false;
    std::atomic<bool> is_paired = true;
};

// A Kaldor2 Mini Air on its cable, or its receiver. A request with a wrong length or value is refused; the
// receiver says nothing for a keyboard that it does not reach.
class mini_air_keyboard : public wireless_twin, public behaving_twin
{
public:
    mini_air_keyboard(const simulated_model &model, way way);
    ~mini_air_keyboard() override { unplug(); }

    mini_air_unit::settings held() const;
    behaviour behaviour_in(int profile) const override;
    QMap<int, QColor> lit_keys() const; // those that are not dark, by id
    bool shows_frames() const;
    QColor strip_led(int number) const;
    void set_region(int region);

    void press_key(int id, bool down) override;
    QStringList buttons() const override { return {"Game mode"}; }
    void press(const QString &button, bool down) override;
    QVector<desk_control> controls() const override;
    void set_control(const QString &name, int value) override;
    QVector<QColor> lights() const override;
    QString note() const override;

private:
    bool on_set_feature(int interface, const QByteArray &report) override;
    QByteArray on_get_feature(int interface, quint8 id, int size) override;
    bool on_output(int interface, const QByteArray &report) override;
    void on_unit_changed(change what) override;

    bool reaches_keyboard() const { return reaches_unit() && (!is_receiver() || m_keyboard.is_paired); }
    void answer(const QByteArray &request, int length, const QByteArray &values);
    void notify(const QVector<int> &what_and_values);
    std::optional<QByteArray> look_up(int command, const QByteArray &values) const;
    bool take(int command, const QByteArray &values);
    bool take_key(int command, const QByteArray &values);
    bool take_piece(int command, const QByteArray &values);

    mini_air_unit::key function_of(int id) const;
    void carry_out(const mini_air_unit::key &function, bool down);
    QColor color_of(int zone, int led, double place) const;

    mini_air_unit &m_keyboard;
    bool m_was_asked_for_version = false;
    struct upload {
        int command = 0; // whose pieces are awaited
        QByteArray head;
        QByteArray data;
    } m_upload;
    QByteArray m_frame_pieces;
    bool m_has_fn = false;
    bool m_is_flipped = false;
    int m_color_number = 0;
    QMap<int, mini_air_unit::key> m_down; // a key is let go on the layer on which it went down
};
