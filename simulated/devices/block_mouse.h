#pragma once

#include "simulated/behaviour.h"
#include "simulated/devices/mouse_firmware.h"
#include "simulated/simulated_device.h"

// What distinguishes the mice that speak in blocks. A size or place of 0: the mouse has no such thing.
struct block_mouse_row {
    const char *name;
    int type;
    struct {
        int size;
        int sum_at;
        int stages_on_at = 0; // a bit for each DPI stage; 0: all are
        int stage_at; // the one in use
        int dpi_at;
        int dpi_y_at = 0; // where the mouse keeps both directions
        int dpi_width = 1; // bytes of a value
        int dpi_unit = 50; // DPI = (value + offset) * unit
        int dpi_offset = 0;
        int polling_rate_at;
        int sensitivity_at = 0;
        int sensitivity_y_at = 0;
        int even_sensitivity = 6; // the value for the sensor's own
        int angle_snapping_at = 0;
        int automatic_at = 0; // a bit for each DPI stage that adapts to the user
    } settings;
    struct {
        int size = 0;
        int sum_at = 0;
    } buttons = {};
    int version_size = 8;
    struct {
        quint8 report = 0;
        int size = 0;
    } extra = {};
    int debounce_at = 0; // in the extra record, in ms
    int side_buttons_size = 0;
    int leds = 0; // that the suite can feed
    int profiles = 5;
    bool has_gamepad = false;
    struct {
        quint8 report = 13;
        int size = 46;
        int step = 4; // from one colour to the next
        bool from_behind = false;
    } frame = {};
    bool newer = false; // a macro is one record, and events have an interface of their own
    bool holds_current = false; // there is room for one profile, whichever it is
};

// A wired mouse that keeps its settings in blocks, one of a kind for each profile. Report 4 {4, profile,
// block} selects what the next read gives; a write names its profile itself. Read back, report 4 tells how
// the last request ended.
class block_mouse : public simulated_device, public behaving_twin, private mouse_firmware
{
public:
    block_mouse(const simulated_model &model, const block_mouse_row &row);
    ~block_mouse() override { unplug(); }

    QByteArray settings(int profile = 0) const; // report 6
    QByteArray buttons_block(int profile = 0) const; // report 7
    QByteArray macro(int profile, int button) const; // as one record, of 2002 or 1043 bytes
    int profile() const;
    behaviour behaviour_in(int profile) const override;
    void count_macros_from(int first) { m_first_button = first; } // their buttons; before plugging

    void press_key(int id, bool down) override;
    QStringList buttons() const override; // whatever its real buttons are set to
    void press(const QString &button, bool down) override;
    QVector<QColor> lights() const override;

protected:
    bool on_set_feature(int interface, const QByteArray &report) override;
    QByteArray on_get_feature(int interface, quint8 id, int size) override;
    void tell(quint8 function, quint8 value);

private:
    struct selection {
        quint8 kind; // of block, or the part of a macro
        int profile;
        int button;
        auto operator<=>(const selection &) const = default;
    };

    void reset();
    void add_block(quint8 report, int size, int profile);
    void put_factory_settings(QByteArray &block) const;
    int dpi_at(const QByteArray &settings, int place) const;
    void put_sum(QByteArray &block) const;
    bool take_block(QByteArray block);
    void take_calibration(int interface, QByteArray report);
    bool take_macro_part(const QByteArray &part);
    bool take_macro(const QByteArray &macro);
    selection selected_by(const QByteArray &request) const;
    int slot_of(int profile) const { return m_row.holds_current ? 0 : profile; }
    void tell_buttons(int count);
    void move_gamepad(int control, bool down);

    function_word function_at(int entry) const override;
    own_macro macro_at(int entry) const override;
    void step_dpi(int direction) override;
    void step_profile(int direction) override;
    void set_profile(int profile) override;
    void ask_suite(quint16 code, int entry, bool down) override;

    const block_mouse_row m_row;
    std::map<selection, QByteArray> m_blocks;
    selection m_selected = {};
    selection m_written_macro = {}; // the second part of a macro does not name its button
    QByteArray m_frame; // the colours last received
    quint8 m_result = 1;
    int m_first_button = 1; // in the macros of the newer mice
    quint16 m_pressed = 0; // a bit for each button
    int m_gamepad = 0; // a bit for each control
};
