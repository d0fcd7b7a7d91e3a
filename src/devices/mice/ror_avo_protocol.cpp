#include "devices/base/version_query.h"
#include "devices/mice/command_mouse.h"
#include "devices/mice/ror_avo_channel.h"
#include "devices/mice/ror_avo_codes.h"
#include "devices/mice/ror_avo_settings.h"
#include "foundation/bytes.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "hid/hid_requests.h"
#include "products/mice/command_mice.h"

#include <QDebug>

using namespace command_setting;
using namespace version_queries;

namespace
{
constexpr int dpi_command = 0x06, link_command = 0x09, battery_command = 0x0A, flip_command = 0x61;

mouse_status ask_battery(device_link &device)
{
    const answer_t told = ror_avo_channel(device).get(battery_command, "[VPA]Send battery command failed");
    return told ? mouse_status{byte_at(*told, 5), byte_at(*told, 6) == 1} : mouse_status();
}

mouse_status ask_signal(device_link &device)
{
    const answer_t told = ror_avo_channel(device).get(0x70);
    return told ? mouse_status{.signal = 100 - byte_at(*told, 4)} : mouse_status();
}

mouse_status ask_link(device_link &device)
{
    const answer_t told = ror_avo_channel(device).get(link_command, "[VPA]read_dongle_status_data failed");
    return told ? mouse_status{.is_linked = byte_at(*told, 4) == 0xCC} : mouse_status();
}

void set_config_mode(device_link &device, int mode)
{
    ror_avo_channel(device).set(0x0A, to_bytes({mode}), "[VPA]change_config_mode failed");
}

void store_stages(device_link &device, const QByteArray &settings, const char *failure)
{
    ror_avo_channel(device).set(
        dpi_command, to_bytes({settings[stage], 1}) + ror_avo::stage_values(settings), failure);
}

void on_profile_button(command_mouse_c &mouse, int profile)
{
    write_log(QString("[VPA] On Profile change to %1").arg(profile));
    if (profile < mouse.state().m_profile.count)
        mouse.switch_profile(profile, true);
}

// The mouse names only the button, and the suite counts along.
void on_dpi_button(command_mouse_c &mouse, int step, bool wraps)
{
    const int current = quint8(mouse.settings()[stage]);
    int found = current;
    for (int way = dpi_stage_count; way > 0; --way) { // from far to near: the nearest stays
        const int next = wraps ? (current + way) % dpi_stage_count : current + step * way;
        if (next >= 0 && next < dpi_stage_count && mouse.settings()[stages_on] >> next & 1)
            found = next;
    }
    qDebug("[VPA]change to level %d", found);
    write_log(QString("[VPA] On DPI change to %1").arg(found));
    mouse.set_dpi_stage(found);
}

void on_flip_shift(command_mouse_c &mouse, int button, bool is_pressed)
{
    mouse.note_flip_shift(0, is_pressed);
    if (mouse.function_of(button) == function_code::flip_shift_others)
        mouse.keys().act_on_partner({button}, !is_pressed);
    else
        mouse.light().on_flip_shift(is_pressed, 0);
}

void on_function(command_mouse_c &mouse, const QByteArray &report)
{
    const int event = byte_at(report, 4), button = byte_at(report, 7) - 1;
    const int profile = mouse.current_profile(), last = mouse.state().m_profile.count - 1;
    if (event == 0x45 || event == 0x3C)
        on_flip_shift(mouse, button, event == 0x45);
    else if (event == 0x40)
        mouse.run_function(
            quint16(byte_at(report, 5) << 8 | byte_at(report, 6)), button + (mouse.is_flipped() ? 8 : 0));
    else if (event == 0x41 || (event == 0x46 && profile < last))
        on_profile_button(mouse, profile < last ? profile + 1 : 0);
    else if (event == 0x47 && profile > 0)
        on_profile_button(mouse, profile - 1);
    else if (event >= 0x48 && event <= 0x4C)
        on_profile_button(mouse, event - 0x48);
    else if (event == 0x42 || event == 0x52 || event == 0x53)
        on_dpi_button(mouse, event == 0x53 ? -1 : 1, event == 0x42);
}

// The Vask Ror Avo: see ror_avo_channel.h for its reports, and ror_avo_settings.h for its settings.
class ror_avo_commands final : public command_protocol
{
public:
    ror_avo_commands()
        : command_protocol({
            .log = {.firmware = "[VPA]Device : Device = %1, PLEXA supported FW = %2, Current device FW = %3",
                .no_firmware =
                    "[VPA]Device : Device = %1, read device FW version failed\n[VPA] FW version failed",
                .other_firmware = "[VPA] FW version failed",
                .auto_reset = "[VPA]auto_reset()",
                .read = "[VPA]Send device information to Vexlor Parl.\n[VPA]After %1 read device info",
                .apply = "[VPA]On device apply setting",
                .reset = "[VPA] On device reseting",
                .reset_done = "[VPA] On device reset finish"},
            .ask_link = ask_link,
            .cable_polls = {{ask_battery, 5000, true}},
            .receiver_polls = {{ask_battery, 60000, true}, {ask_signal, 3000, true}},
            .rests_with_display = true,
            .resets_after_update = true,
        })
    {
    }

    bool read(device_link &device, mouse_contents &read) const override
    {
        return ror_avo::read_settings(device, read);
    }
    bool read_after_absence(device_link &device, mouse_contents &read) const override
    {
        return ror_avo::read_main_settings(device, read);
    }
    bool write(device_link &device, mouse_contents &wanted) const override
    {
        return ror_avo::write_settings(device, wanted);
    }
    bool reset(device_link &device) const override { return ror_avo_channel(device).reset(); }
    QMap<QByteArray, QByteArray> as_held(const mouse_contents &held) const override
    {
        return ror_avo::as_held(held);
    }

    // A receiver that answers with the version 0 is broken.
    receiver_check check_receiver(device_link &device, const std::optional<fw_info_t> &told) const override
    {
        if (fw_info_t again; !told)
            return {
                .is_faulty = get_firmware_version(device, product::vask_pro_dongle, again) && !again.mcu_ver};
        const bool is_linked = ask_link(device).is_linked == true;
        return is_linked && told->dfu_ver ? receiver_check{told->dfu_ver} : receiver_check();
    }

    // While the mouse is on its cable nobody holds the receiver open.
    void pair(device_link &device, int type, bool is_this) const override
    {
        const QByteArray request =
            ror_avo_channel::frame(ror_avo_channel::setting, link_command, to_bytes({1}));
        const std::unique_ptr<hid_device, void (*)(hid_device *)> opened(
            is_this ? nullptr : open_control_handle(maker_vendor_id, global_func_c::get_pid(type), 0, {}),
            hid_close);
        hid_device *receiver = is_this ? device.control() : opened.get();
        if (!receiver)
            qDebug("[VPA]dongle handle is NULL");
        else if (hid_write(receiver, unsigned_data(request), request.size()) < 0)
            write_log("[VPA] dongle pair failed");
    }

    void greet(device_link &device) const override { set_config_mode(device, 0); }

    void say_farewell(device_link &device, const mouse_contents &held, bool has_adapted_dpi) const override
    {
        set_config_mode(device, 1);
        if (has_adapted_dpi)
            store_stages(device, held.settings(), "[VPA]SAVE DPI failed");
    }

    void switch_profile(device_link &device, const mouse_contents &held, bool from_device) const override
    {
        ror_avo::switch_profile(device, held, from_device);
    }

    void send_colors(device_link &device, const QByteArray &colors) const override
    {
        if (device.pause(5)
            && device.write(ror_avo_channel::frame(
                ror_avo_channel::setting, 0x10, to_bytes({9, 100, 100, 100, 6}) + colors)))
            device.pause(5);
    }

    void send_adapted_dpi(device_link &device, const mouse_contents &held) const override
    {
        store_stages(device, held.settings(), "[VPA]Write calibrate DPI failed");
        qDebug("[VPA]Change DPI : %d", word_at(held.settings(), dpi + 2 * held.settings()[stage]));
    }

    bool takes_stage() const override { return true; }
    void send_stage(device_link &device, const mouse_contents &held) const override
    {
        store_stages(device, held.settings(), "[VPA]on_wheel_change_dpi failed");
    }

    void flip(device_link &device, bool is_pressed, bool is_own_key_held) const override
    {
        if (!is_pressed || !is_own_key_held)
            ror_avo_channel(device).set(
                flip_command, to_bytes({is_pressed, 0}), "[VPA]Flip shift trigger failed");
    }

    void toggle_flip_lock(device_link &device) const override
    {
        ror_avo_channel mouse(device);
        if (const answer_t told = mouse.get(flip_command))
            mouse.set(flip_command, to_bytes({toggled_lock(byte_at(*told, 4)), 0}),
                "[VPA]Flip shift trigger failed");
    }

    void lock_aim(device_link &device, const mouse_contents &held, std::optional<int> number) const override
    {
        ror_avo_channel(device).set(dpi_command,
            to_bytes({number.value_or(held.settings()[stage])}).leftJustified(12, 0),
            number ? "[VPA]Vexlor parl lock-aim failed" : "[VPA]Sensor DPI SFR Return failed");
    }

    void hear(const QByteArray &report, command_mouse_c &mouse) const override
    {
        constexpr int function_news = 7;
        if (report.size() < 8 || byte_at(report, 0) != ror_avo_channel::question)
            return;
        if (report[1] == function_news)
            on_function(mouse, report);
        else if (report[1] == battery_command && byte_at(report, 5) <= 100)
            mouse.take_status({byte_at(report, 5), report[6] != 0});
    }
};
} // namespace

const command_protocol &ror_avo_protocol()
{
    // A device's thread may outlast the program's end.
    static const auto *const protocol = new ror_avo_commands;
    return *protocol;
}
