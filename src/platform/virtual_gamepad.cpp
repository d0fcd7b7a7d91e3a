#include "platform/virtual_gamepad.h"

#include <QSocketNotifier>

#include <linux/uinput.h>

#include <fcntl.h>
#include <sys/ioctl.h>
#include <unistd.h>

namespace
{
constexpr char node[] = "/dev/uinput";
constexpr int buttons[] = {
    BTN_A, BTN_B, BTN_X, BTN_Y, BTN_START, BTN_SELECT, BTN_THUMBL, BTN_THUMBR, BTN_TL, BTN_TR, BTN_MODE};
constexpr int axes[] = {ABS_X, ABS_Y, ABS_RX, ABS_RY, ABS_Z, ABS_RZ};

void add_axis(int file, int code, int smallest, int largest)
{
    uinput_abs_setup axis = {};
    axis.code = code;
    axis.absinfo.minimum = smallest;
    axis.absinfo.maximum = largest;
    ioctl(file, UI_ABS_SETUP, &axis);
}
} // namespace

bool virtual_gamepad::is_possible()
{
    return access(node, W_OK) == 0;
}

std::unique_ptr<virtual_gamepad> virtual_gamepad::plug_in()
{
    const int file = open(node, O_RDWR | O_CLOEXEC | O_NONBLOCK);
    if (file < 0)
        return nullptr;
    std::unique_ptr<virtual_gamepad> pad(new virtual_gamepad(file));

    for (int type : {EV_KEY, EV_ABS, EV_FF})
        ioctl(file, UI_SET_EVBIT, type);
    for (int code : buttons)
        ioctl(file, UI_SET_KEYBIT, code);
    ioctl(file, UI_SET_FFBIT, FF_RUMBLE);
    for (int at = 0; at < 6; ++at)
        at < left_trigger ? add_axis(file, axes[at], -32768, 32767) : add_axis(file, axes[at], 0, 255);
    for (int code : {ABS_HAT0X, ABS_HAT0Y})
        add_axis(file, code, -1, 1);

    // Games know the keys of this kind of pad by these ids.
    uinput_setup setup = {
        .id = {BUS_USB, 0x045E, 0x028E, 0x0110}, .name = "Virtual Gamepad", .ff_effects_max = 16};
    if (ioctl(file, UI_DEV_SETUP, &setup) < 0 || ioctl(file, UI_DEV_CREATE) < 0)
        return nullptr;
    return pad;
}

virtual_gamepad::virtual_gamepad(int file)
    : m_file(file)
    , m_notifier(new QSocketNotifier(file, QSocketNotifier::Read))
{
    QObject::connect(m_notifier.get(), &QSocketNotifier::activated, m_notifier.get(), [this] { serve(); });
}

virtual_gamepad::~virtual_gamepad()
{
    m_notifier.reset();
    ioctl(m_file, UI_DEV_DESTROY);
    close(m_file);
}

void virtual_gamepad::send(int type, int code, int value)
{
    input_event events[2] = {};
    events[0].type = type;
    events[0].code = code;
    events[0].value = value;
    events[1].type = EV_SYN;
    [[maybe_unused]] const ssize_t written = write(m_file, events, sizeof events);
}

void virtual_gamepad::press(button button, bool down)
{
    send(EV_KEY, buttons[button], down);
}

void virtual_gamepad::move(axis axis, int value)
{
    const bool upright = axis == left_y || axis == right_y; // the system counts downwards
    send(EV_ABS, axes[axis], upright ? -1 - value : value);
}

void virtual_gamepad::set_directions(int directions)
{
    const auto held = [&](direction wanted) { return directions & wanted ? 1 : 0; };
    send(EV_ABS, ABS_HAT0X, held(right) - held(left));
    send(EV_ABS, ABS_HAT0Y, held(down) - held(up));
}

void virtual_gamepad::serve()
{
    input_event event;
    while (read(m_file, &event, sizeof event) == sizeof event) {
        if (event.type == EV_UINPUT && event.code == UI_FF_UPLOAD)
            answer_upload(event.value);
        else if (event.type == EV_UINPUT && event.code == UI_FF_ERASE)
            answer_erase(event.value);
        else if (event.type == EV_FF && m_effects.contains(event.code))
            m_vibration = event.value ? m_effects[event.code] : std::pair<quint16, quint16>();
    }
}

// The game waits until its effect is taken.
void virtual_gamepad::answer_upload(int request)
{
    uinput_ff_upload upload = {};
    upload.request_id = request;
    if (ioctl(m_file, UI_BEGIN_FF_UPLOAD, &upload) < 0)
        return;
    m_effects[upload.effect.id] = {
        upload.effect.u.rumble.strong_magnitude, upload.effect.u.rumble.weak_magnitude};
    upload.retval = 0;
    ioctl(m_file, UI_END_FF_UPLOAD, &upload);
}

void virtual_gamepad::answer_erase(int request)
{
    uinput_ff_erase erase = {};
    erase.request_id = request;
    if (ioctl(m_file, UI_BEGIN_FF_ERASE, &erase) < 0)
        return;
    m_effects.erase(erase.effect_id);
    erase.retval = 0;
    ioctl(m_file, UI_END_FF_ERASE, &erase);
}
