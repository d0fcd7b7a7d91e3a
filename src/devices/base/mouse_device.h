#pragma once

#include "devices/base/device_face.h"
#include "devices/base/function_report.h"

// The base of every mouse, whatever its protocol: the functions of its buttons, and its DPI stages.
class mouse_device_c : public monitor_device_c, public device_face<mouse_device_i>
{
public:
    explicit mouse_device_c(int product_type);

    using monitor_device_c::query_interface;
    using monitor_device_c::release;
    void on_wheel_change_dpi(bool) override { }

protected:
    virtual int get_current_dpi(int profile) = 0;
    virtual int get_dpi(int profile, int stage) = 0;

    // Announces another stage while the old one still holds. A family stores it then; false when it is the
    // current one already.
    virtual bool set_dpi_stage(int stage);
    virtual void on_device_change_sensitivity(qint8 /* x */, qint8 /* y */) { }
    virtual void on_device_change_polling_rate(quint8 /* code */) { }

    // Takes over what the user has just chosen on the mouse. It stands, even when an apply that is older is
    // still to come from the configuration program, or on its way to the mouse.
    void follow_user(std::function<void()> choice);

    bool read_state(record_reader &in) override;
    void on_hid_report(const QByteArray &report) override; // a function_report
    void forget_kept_settings() override;
    void on_dpi_change(int dpi, int previous_dpi); // makes it heard
    void on_calibration_end(bool is_done);

    QVector<mouse_common_data_ex_t> m_common_data_ex;
    key_actions m_keys{*this};

private:
    struct recent_choice {
        qint64 made_at;
        std::function<void()> make;
    };
    std::vector<recent_choice> m_choices;
};

// The enabled stage above or below the current one; -1 when there is none. Bit n of the mask enables stage n.
int next_dpi_stage(bool up, int current, int enabled_mask);
