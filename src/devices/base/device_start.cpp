#include "devices/base/monitor_device.h"

#include "contracts/monitor_kernel.h"
#include "devices/base/product_table.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/system_helpers.h"
#include "persistence/settings.h"

#include <QFileInfo>

using namespace product;

// A device starts in the background: interfaces, firmware version, first read.

namespace
{
constexpr int function_report = 3; // the id of the input reports that are for the monitor

// Two products that are updated together. While one of them has the wrong firmware, both versions stand
// here; the updater changes them.
class pair_note
{
public:
    pair_note(int first, int second)
        : m_note("Vexlor", global_func_c::get_alias_name(first))
        , m_first(global_func_c::get_alias_name(first))
        , m_second(global_func_c::get_alias_name(second))
    {
    }

    bool exists() const { return m_note.contains(m_first); }

    void add(int version)
    {
        if (exists())
            return;
        m_note.setValue(m_first, version);
        m_note.setValue(m_second, version);
    }

    void clear_when_done(int supported)
    {
        const bool is_done = exists() && m_note.value(m_first).toInt() == supported
            && m_note.value(m_second).toInt() == supported;
        if (is_done || exists() != m_note.contains(m_second)) {
            m_note.remove(m_first);
            m_note.remove(m_second);
        }
    }

private:
    QSettings m_note;
    QString m_first;
    QString m_second;
};
} // namespace

void monitor_device_c::init(monitor_kernel_i *kernel)
{
    write_log(QString("%1 init").arg(global_func_c::get_disp_name(m_product_type)));
    m_kernel = kernel;
    attach_listener_to(m_kernel, static_cast<monitor_device_i *>(this));

    m_worker.run([vendor = vendor_id(), product = product_id()](
                     device_link &device) { device.open(vendor, product); });
    if (m_path.isEmpty())
        find_path();

    // Settings can be long. What was read here once, the main thread finds in memory.
    m_worker.run(
        [path = settings_path()](device_link &) { settings_file(path).plain_value("ProfileDatas"); });
    m_worker.run(
        [notes = updater_notes(), report = make_reset_report(m_product_type),
            resets_itself = get_product_traits(m_product_type).resets_itself](device_link &device) {
            bool is_wanted = false;
            if (!resets_itself)
                read_setting(notes, "auto_reset", is_wanted);
            if (is_wanted) {
                write_log("monitor_device_c::check_auto_reset()");
                device.set_feature(report);
            }
            return is_wanted;
        },
        [this](bool is_wanted) { m_is_auto_resetting = is_wanted; });
    if (m_kernel)
        m_kernel->remove_fw_ok_product(m_product_type);
    check_firmware();
}

void monitor_device_c::find_path()
{
    m_worker.run(
        [vendor = vendor_id(), product = product_id()](device_link &) {
            hid_enum_info *found = hid_enumerate(vendor, product);
            const QString path = found ? QString::fromUtf8(found->path) : QString();
            hid_free_enumeration(found);
            return path;
        },
        [this](const QString &path) { set_device_path(path); });
}

void monitor_device_c::check_firmware()
{
    m_worker.run(
        [type = m_product_type](device_link &device) -> std::optional<fw_info_t> {
            fw_info_t firmware;
            const bool is_read = device.input() && wait_for_firmware_version(device, type, firmware);
            return is_read ? std::optional(firmware) : std::nullopt;
        },
        [this](const std::optional<fw_info_t> &firmware) {
            on_firmware_read(firmware.has_value(), firmware.value_or(fw_info_t()));
        });
}

// Only with the firmware that the suite supports the device is read and its keys work. Another one stays
// listed and is offered an update.
void monitor_device_c::on_firmware_read(bool is_read, const fw_info_t &firmware)
{
    m_is_firmware_read = is_read;
    m_firmware = firmware;
    if (is_read) {
        log_firmware();
        find_keyboard_layout();
        if (m_kernel)
            m_kernel->set_value(m_product_type, m_firmware.mcu_ver);
    } else {
        write_log(QString("Device : Device = %1, read device FW version failed")
                      .arg(global_func_c::get_disp_name(m_product_type)));
    }

    if (is_read && is_firmware_supported()) {
        accept_firmware();
        start_reading();
    } else {
        m_stage = stage::refused;
        load_settings();
        if (is_read)
            refuse_firmware();
        run_waiting_commands();
    }
    if (auto *observer = query<device_start_observer_i>(m_kernel))
        observer->on_device_checked(this);
}

void monitor_device_c::log_firmware() const
{
    write_log("fw_info.language_region = " + QString::number(m_firmware.language_region));
    QString text =
        QString("Device : Device = %1, PLEXA supported FW = %2, Current device FW = %3, dfu_ver = %4")
            .arg(global_func_c::get_disp_name(m_product_type))
            .arg(global_func_c::get_firmware_ini_version(m_product_type))
            .arg(m_firmware.mcu_ver)
            .arg(m_firmware.dfu_ver);
    if (is_keyboard())
        text += ", region = " + global_func_c::get_region_code(m_firmware.language_region);
    write_log(text);
}

bool monitor_device_c::is_firmware_supported() const
{
    const int supported = global_func_c::get_firmware_ini_version(m_product_type);
    return supported
        && (m_firmware.mcu_ver == supported
            || (get_product_traits(m_product_type).newer_firmware_ok && m_firmware.mcu_ver > supported));
}

void monitor_device_c::accept_firmware()
{
    if (const int first = get_product_traits(m_product_type).firmware_pair) {
        pair_note note(first, ostra_stand);
        note.clear_when_done(global_func_c::get_firmware_ini_version(m_product_type));
        if (note.exists())
            return;
    }
    if (m_kernel)
        m_kernel->add_fw_ok_product(m_product_type);
}

void monitor_device_c::refuse_firmware()
{
    write_log("PLEXA supported FW != Current device FW");
    const int supported = global_func_c::get_firmware_ini_version(m_product_type);
    bool is_updating = false;
    read_setting(updater_notes(), "firmware_updating", is_updating);
    if (m_kernel && m_firmware.mcu_ver < supported && !is_updating)
        m_kernel->show_update_notify();
    if (const int first = get_product_traits(m_product_type).firmware_pair) {
        pair_note note(first, ostra_stand);
        note.clear_when_done(supported);
        note.add(m_firmware.mcu_ver);
    }
}

// A keyboard names its layout. When there are no pictures of it, the American or the European one serves.
void monitor_device_c::find_keyboard_layout()
{
    constexpr int not_known = 255;
    constexpr quint8 american = 0;
    constexpr quint8 european = 1;
    constexpr quint8 american_shapes[] = {0, 4, 6, 7, 19, 20, 21};

    quint8 &region = m_firmware.language_region;
    if (region == not_known)
        region = european;
    if (!is_keyboard())
        return;
    const QString code = global_func_c::get_region_code(region);
    const QString path = global_func_c::get_keyboard_layout_path(m_product_type) + code + '/';
    if (!code.isEmpty() && QFileInfo::exists(path))
        return;
    const quint8 named = region;
    region = std::count(std::begin(american_shapes), std::end(american_shapes), named) ? american : european;
    write_log("not find region path = " + path);
    write_log(QString("Change language from %1 to %2").arg(named).arg(region));
}

// While the device resets itself the first read waits; the end of the reset leads to it, or of the patience.
void monitor_device_c::start_reading()
{
    const auto handler = [this](const QByteArray &report) {
        if (m_stage == stage::reading)
            m_waiting.push_back([this, report] { on_hid_report(report); });
        else
            on_hid_report(report);
    };
    m_worker.run([handler](device_link &device) { device.listen(device.input(), handler, function_report); });
    if (m_is_auto_resetting)
        m_reset_limit.start();
    else
        start_first_read();
}

void monitor_device_c::start_first_read()
{
    m_stage = stage::reading;
    read_device_info();
    m_worker.run([](device_link &) {}, [this] { finish_first_read(); });
}

void monitor_device_c::read_device_info()
{
    m_worker.run(
        [report = profile_report()](device_link &device) mutable {
            device.get_feature(report);
            device.assume("profile", report); // unread, too: an apply must not write what nobody knows
            return report;
        },
        [this](const QByteArray &report) {
            const bool is_short = report.size() == 3; // count and profile share a byte
            const int current = is_short ? report[2] & 0x0F : quint8(report[2]);
            const int count = is_short ? quint8(report[2]) >> 4 : quint8(report[3]);
            m_profile.current = quint8(current < profile_count ? current : 0);
            m_profile.count = quint8(std::min(count, profile_count));
        });
}

void monitor_device_c::finish_first_read()
{
    m_stage = stage::ready;
    after_read_device_info();
    if (m_kernel)
        m_kernel->on_device_info_read(this);
    run_waiting_commands();
}

void monitor_device_c::after_read_device_info()
{
    write_log(QString("After %1 read device infor").arg(global_func_c::get_disp_name(m_product_type)));
}

void monitor_device_c::run_waiting_commands()
{
    m_is_change_waiting = false;
    for (const auto &command : std::exchange(m_waiting, {}))
        command();
}
