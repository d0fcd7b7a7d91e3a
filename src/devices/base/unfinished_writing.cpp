#include "devices/base/unfinished_writing.h"

#include "devices/base/monitor_device.h"

#include <QFile>

unfinished_writing::unfinished_writing(monitor_device_c &device)
    : m_device(device)
{
    using event = void (monitor_device_c::*)();
    for (const event start : {&monitor_device_c::apply_started, &monitor_device_c::profile_leaving})
        QObject::connect(&device, start, [this] { begin(); });
    for (const event stop : {&monitor_device_c::apply_finished, &monitor_device_c::profile_switched,
             &monitor_device_c::reset_finished, event(&monitor_device_c::became_ready)})
        QObject::connect(&device, stop, [this] { end(); });
}

QString unfinished_writing::path() const
{
    return m_device.settings_path() + ".unfinished";
}

// After a reset the device has nothing of what was on its way.
bool unfinished_writing::is_there() const
{
    return !m_device.is_busy() && QFile::exists(path());
}

// The settings of an earlier apply may still be on their way to the disk. Reading waits for them.
void unfinished_writing::begin()
{
    m_device.worker().run(
        [path = path(), settings = m_device.settings_path(), misses = m_misses](device_link &device) {
            *misses = device.misses();
            settings_file(settings).plain_value("ProfileSettings");
            (void)QFile(path).open(QFile::WriteOnly);
        });
}

void unfinished_writing::end()
{
    m_device.worker().run([path = path(), misses = m_misses](device_link &device) {
        if (device.misses() == *misses)
            QFile::remove(path);
    });
}
