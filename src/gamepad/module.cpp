// VexlorXInput: one virtual gamepad, for the monitor to drive. Callers keep to one thread.

#include "contracts/gamepad.h"
#include "platform/virtual_gamepad.h"

#include <cstdio>

namespace
{
vexlor_xinput_i *the_shim;

class vexlor_xinput_c final : public vexlor_xinput_i
{
public:
    ~vexlor_xinput_c() override { the_shim = nullptr; }
    void *query_interface(const guid &id) override { return find_interface<vexlor_xinput_i>(this, id); }
    void release() override { delete this; }

    bool init(const wchar_t *) override
    {
        m_has_bus = pad::is_possible();
        if (!m_has_bus)
            printf("Virtual Xbox bus does NOT exist - Aborting \n");
        return m_has_bus;
    }

    bool plug_in() override
    {
        if (!m_has_bus || m_pad)
            return false;
        m_pad = pad::plug_in();
        return is_plugged();
    }

    void unplug() override { m_pad.reset(); }
    bool is_plugged() override { return m_pad != nullptr; }

    void set_btn_a(bool down) override { press(pad::a, down); }
    void set_btn_b(bool down) override { press(pad::b, down); }
    void set_btn_x(bool down) override { press(pad::x, down); }
    void set_btn_y(bool down) override { press(pad::y, down); }
    void set_btn_start(bool down) override { press(pad::start, down); }
    void set_btn_back(bool down) override { press(pad::back, down); }
    void set_btn_lt(bool down) override { press(pad::left_stick, down); }
    void set_btn_rt(bool down) override { press(pad::right_stick, down); }
    void set_btn_lb(bool down) override { press(pad::left_shoulder, down); }
    void set_btn_rb(bool down) override { press(pad::right_shoulder, down); }
    void set_btn_guide(bool down) override { press(pad::guide, down); }
    void set_trigger_l(int value) override { move(pad::left_trigger, value); }
    void set_trigger_r(int value) override { move(pad::right_trigger, value); }
    void set_axis_x(int value) override { move(pad::left_x, value); }
    void set_axis_y(int value) override { move(pad::left_y, value); }
    void set_axis_rx(int value) override { move(pad::right_x, value); }
    void set_axis_ry(int value) override { move(pad::right_y, value); }

    void set_dpad(short directions) override
    {
        if (m_pad)
            m_pad->set_directions(directions);
    }

    bool get_vibration(short *left, short *right) override
    {
        if (m_pad)
            std::tie(*left, *right) = m_pad->vibration();
        return is_plugged();
    }

private:
    using pad = virtual_gamepad;

    void press(pad::button button, bool down)
    {
        if (m_pad)
            m_pad->press(button, down);
    }

    void move(pad::axis axis, int value)
    {
        if (m_pad)
            m_pad->move(axis, value);
    }

    bool m_has_bus = false;
    std::unique_ptr<pad> m_pad;
};
} // namespace

extern "C" Q_DECL_EXPORT vexlor_xinput_i *create_vexlor_xinput()
{
    if (!the_shim)
        the_shim = new vexlor_xinput_c;
    return the_shim;
}

extern "C" Q_DECL_EXPORT void release_vexlor_xinput()
{
    if (the_shim)
        the_shim->release();
}
