#include "devices/base/version_query.h"
#include "devices/mice/command_mouse.h"
#include "devices/mice/melo_200_channel.h"
#include "devices/mice/melo_200_requests.h"
#include "devices/mice/melo_200_settings.h"
#include "foundation/log.h"
#include "products/mice/command_mice.h"

using namespace melo_200;
using namespace melo_200_setting;
using namespace version_queries;

namespace
{
answer_t ask(device_link &device, const QByteArray &question, const char *failure)
{
    return melo_200_channel(device).ask(question, failure);
}

bool tell(device_link &device, const QByteArray &request, const char *failure)
{
    return melo_200_channel(device).write(request, failure);
}

mouse_status ask_battery(device_link &device)
{
    const answer_t told = ask(device, make_request(read_battery), "Send battery command failed");
    return told ? mouse_status{.level = byte_at(*told, 4)} : mouse_status();
}

mouse_status ask_charging(device_link &device)
{
    const answer_t told = ask(device, make_request(read_charging), "Read charging status failed");
    return told ? mouse_status{.is_charging = byte_at(*told, 4) == 0} : mouse_status();
}

mouse_status ask_link(device_link &device)
{
    const answer_t told = ask(device, make_request(read_link), "Read signal strength failed");
    return told ? mouse_status{.signal = byte_at(*told, 7), .is_linked = byte_at(*told, 6) != 0}
                : mouse_status();
}

// For both directions, until the mouse is told to return to its stage.
QByteArray sensor_command(const QByteArray &settings, int number)
{
    return make_request(set_sensor_dpi) + settings.mid(dpi + 2 * number, 2).repeated(2);
}

// The buttons only say that something has changed; the mouse is asked what.
void on_dpi_button(command_mouse_c &mouse)
{
    log_product(mouse.product_type(), "Device : On DPI change\ndevice = %1");
    const int profile = mouse.current_profile();
    mouse.worker().run(
        [profile](device_link &device) {
            return ask(device, make_request(read_current_stage, profile), "Read Current DPI failed");
        },
        [&mouse, profile](const answer_t &told) {
            if (told && profile == mouse.current_profile() && told->at(5) != mouse.settings()[stage])
                mouse.set_dpi_stage(told->at(5));
        });
}

void on_profile_button(command_mouse_c &mouse)
{
    log_product(mouse.product_type(), "Device : On Profile change\ndevice = %1");
    mouse.worker().run(
        [](device_link &device) {
            return ask(device, make_request(read_profile), "Read Current profile failed");
        },
        [&mouse](const answer_t &told) {
            if (told)
                mouse.keys().select_profile(byte_at(*told, 4));
        });
}

void on_button(command_mouse_c &mouse, int button, bool is_pressed, int function)
{
    constexpr int top_button = 5, flip_shift = 2, dpi_cycle = 6;
    if (function == flip_shift && mouse.note_flip_shift(button, is_pressed)) {
        mouse.light().on_flip_shift(is_pressed, button == top_button);
        const quint16 code = mouse.function_of(button);
        if (code >= function_code::partner_flip_shift && code <= function_code::flip_shift_all)
            mouse.keys().act_on_partner({button}, !is_pressed);
    }
    if (!is_pressed)
        return;
    switch (function == 0 && button == top_button ? dpi_cycle : function) {
    case 3:
    case 4:
    case 5:
    case 11:
        return on_profile_button(mouse);
    case dpi_cycle:
    case 7:
    case 8:
        return on_dpi_button(mouse);
    case 9:
    case 10:
        return mouse.keys().scroll_sideways(function == 9);
    case 16:
    case 17:
        return mouse.keys().run_media_function(
            function == 16 ? key_actions::volume_up : key_actions::volume_down);
    }
}

// The Melo 200: see melo_200_channel.h for its reports, and melo_200_settings.h for its settings.
class melo_200_commands final : public command_protocol
{
public:
    melo_200_commands()
        : command_protocol({
            .log = {.firmware = "Device : Device = %1, PLEXA supported FW = %2, Current device FW = %3",
                .reset = "Device : On device reseting\ndevice = %1",
                .reset_done = "Device : On device reset finish\ndevice = %1"},
            .ask_link = ask_link,
            .link_period = 1000,
            .cable_polls = {{ask_battery, 60000, true}, {ask_battery, 1000, false, 20}, {ask_charging, 2000}},
            .receiver_polls = {{ask_battery, 60000, true}, {ask_battery, 1000, false, 20}},
            .keeps_level_while_charging = true,
            .new_level_text = "Melo 200 wireless read battery level = %1",
        })
    {
    }

    bool read(device_link &device, mouse_contents &read) const override
    {
        return melo_200::read_settings(device, read);
    }
    bool write(device_link &device, mouse_contents &wanted) const override
    {
        return melo_200::write_settings(device, wanted);
    }
    bool reset(device_link &device) const override { return melo_200_channel(device).reset(); }
    QMap<QByteArray, QByteArray> as_held(const mouse_contents &held) const override
    {
        return melo_200::as_held(held);
    }

    receiver_check check_receiver(device_link &device, const std::optional<fw_info_t> &told) const override
    {
        const answer_t version = told && ask_link(device).is_linked == true
            ? ask(device, make_request(read_mouse_version), "")
            : std::nullopt;
        return version ? receiver_check{hex_word<4>(*version), true} : receiver_check();
    }

    void say_farewell(device_link &device, const mouse_contents &held, bool has_adapted_dpi) const override
    {
        if (has_adapted_dpi)
            tell(device, melo_200::stage_command(held, held.m_profile.current, held.settings()[stage]),
                "SAVE DPI failed");
    }

    void switch_profile(device_link &device, const mouse_contents &held, bool from_device) const override
    {
        if (from_device
            || tell(
                device, make_request(write_profile, held.m_profile.current), "Write Current profile failed"))
            return;
        device.assume(melo_200::profile_command, {});
        device.note_miss();
    }

    void send_colors(device_link &device, const QByteArray &colors) const override
    {
        device.send_feature(melo_200_channel::frame(make_request(show_colors) + colors));
    }

    void send_adapted_dpi(device_link &device, const mouse_contents &held) const override
    {
        const QByteArray request = sensor_command(held.settings(), held.settings()[stage]);
        tell(device, request, "Write calibrate DPI failed");
        write_log(QString("Change DPI : %1").arg(100 * word_at(request, 2)));
    }

    void flip(device_link &device, bool is_pressed, bool) const override
    {
        tell(device, make_request(write_flip_shift, is_pressed), "Flip shift trigger failed");
    }

    void toggle_flip_lock(device_link &device) const override
    {
        if (const answer_t told = ask(device, make_request(read_flip_shift_lock), ""))
            tell(device, make_request(write_flip_shift, toggled_lock(byte_at(*told, 4))),
                "Flip shift lock failed");
    }

    void lock_aim(device_link &device, const mouse_contents &held, std::optional<int> number) const override
    {
        if (number)
            tell(device, sensor_command(held.settings(), *number), "Vexlor parl lock-aim failed");
        else
            tell(device, make_request(leave_sensor_dpi), "Sensor DPI SFR Return failed");
    }

    void hear(const QByteArray &report, command_mouse_c &mouse) const override
    {
        using enum melo_200_channel::news;
        const melo_200_channel::news news = melo_200_channel::news_in(report);
        const int first = byte_at(report, 4);
        if (news == function)
            mouse.run_function(quint16(word_at(report, 5)), first < 0x80 ? first : first - 0x78);
        else if (news == charging)
            write_log(QString("Charging status report %1").arg(first));
        for (int button = 0; news == buttons && button < 8; ++button)
            on_button(mouse, button, report[4 + 2 * button] == 1, report[5 + 2 * button]);
    }
};
} // namespace

const command_protocol &melo_200_protocol()
{
    // A device's thread may outlast the program's end.
    static const auto *const protocol = new melo_200_commands;
    return *protocol;
}
