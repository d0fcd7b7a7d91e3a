#pragma once

#include "devices/base/device_link.h"

// The commands of a Qir that have an answer. They run on the device's thread and log their failures; nothing
// is returned when there was no answer.
namespace qir
{
// In the text for the log "#" stands for the step that failed: 1 the request, 2 its answer.
std::optional<QByteArray> exchange(
    device_link &device, const QByteArray &request, int limit, const QString &failure);

bool set_right_wheel_enable(device_link &device, bool is_on); // off: the dial only reports
bool set_tone_volume(device_link &device, char volume);
bool set_voice_prompt(device_link &device, char prompts);
bool set_standby(device_link &device, bool is_on, bool has_dock);

struct battery_reading {
    qint8 level = 0; // 0 to 5
    bool is_charging = false;
};
std::optional<battery_reading> poll_battery(device_link &device, bool has_dock);

std::optional<int> read_headset_version(device_link &device, const QString &receiver);
std::optional<bool> check_headset_connection(device_link &device, const QString &receiver);
std::optional<bool> docking_ping(device_link &device, const QString &receiver); // true: it is docked
std::optional<bool> read_device_settings(device_link &device); // true: it runs a colour wave of its own
} // namespace qir
