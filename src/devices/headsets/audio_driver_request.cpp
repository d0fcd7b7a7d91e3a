#include "devices/headsets/audio_driver_request.h"

#include "contracts/agent_request.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "platform/system_setup.h"

#include <QFileInfo>
#include <QSettings>

namespace
{
const struct driver_row {
    const char *manufacturer, *package, *log_prefix;
    int interface;
} usb_driver = {"C-MEDIA Inc.", "ZYRAK.inf", "", 0},
  wireless_driver = {"Brisvane", "IXU71AIR.inf", "hb300_basc_device_c::", 1};

std::optional<QVersionNumber> read_inf_driver_version(const QString &path)
{
    const QSettings file(path, QSettings::IniFormat);
    if (!file.childGroups().contains("Version")) {
        write_log((QFileInfo::exists(path) ? "Can't find Version section from driver file, "
                                           : "Can't find driver file, ")
            + path);
        return {};
    }
    const auto version = QVersionNumber::fromString(
        file.value("Version/DriverVer", QStringList{"10/30/2019", "1.0.0.1"}).toStringList().value(1));
    QString text = "driver built date, ver1:%1, ver2:%2, ver3:%3, ver4:%4";
    for (int part = 0; part < 4; ++part)
        text = text.arg(version.segmentAt(part));
    write_log(text);
    return version;
}

std::optional<QVersionNumber> find_installed(int product_type, const driver_row &row, system_setup &system)
{
    const QString id = QString::asprintf(R"(USB\VID_%04X&PID_%x&MI_%02d)", maker_vendor_id,
        global_func_c::get_pid(product_type), row.interface);
    const QVector<system_setup::driver> drivers = system.find_drivers(id);
    const auto ours = std::ranges::find_if(drivers, [&row](const system_setup::driver &driver) {
        return driver.manufacturer.compare(row.manufacturer, Qt::CaseInsensitive) == 0;
    });
    if (ours != drivers.end() && !ours->version.isNull())
        return ours->version;
    write_log(row.log_prefix
        + (drivers.isEmpty() ? QString("Can't find driver")
                : ours != drivers.end()
                ? QString("Get installed driver version failed.")
                : QString("Can't find C-MEDIA manufacturer name, output = %1, dev_usb = %2")
                      .arg(drivers.first().manufacturer, id)));
    return {};
}
} // namespace

check_result_e is_driver_up_to_date(int product_type, const QVersionNumber &told_by_sdk, system_setup &system)
{
    const bool is_wireless = is_like(product_type, {product::ixu_air_dongle});
    const driver_row &row = is_wireless ? wireless_driver : usb_driver;
    write_log(QString(is_wireless ? "hb300_basc_device_c::is_driver_up_to_date() " : "")
        + "Checking driver is up to date");
    if (!system.has_driver_packages())
        return CR_UP_TO_DATE;
    const auto installed =
        is_wireless || told_by_sdk.isNull() ? find_installed(product_type, row, system) : told_by_sdk;
    if (!installed)
        return CR_MISSING;
    const auto shipped =
        read_inf_driver_version(global_func_c::get_product_data_path(product_type) + "Driver/" + row.package);
    if (!shipped) {
        write_log("Get plexa driver version failed.");
        return CR_CANNOT_TELL;
    }
    return shipped->normalized() > installed->normalized() ? CR_OUTDATED : CR_UP_TO_DATE;
}

check_result_e check_and_request_install_CMedia_driver(
    int product_type, check_result_e status, system_setup &system)
{
    write_log(QString("check_and_request_install_CMedia_driver = %1").arg(status));
    if ((status != CR_MISSING && status != CR_OUTDATED) || !system.has_driver_packages())
        return status;
    if (ask_agent(PK_INSTALL_HEADSET_AUDIO_DRIVER, {{"requesting_type", product_type}}))
        return CR_INSTALL_REQUESTED;
    write_agent_request(PK_NONE);
    return CR_REQUEST_FAILED;
}
