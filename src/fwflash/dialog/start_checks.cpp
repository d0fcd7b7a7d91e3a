#include "fwflash/dialog/start_checks.h"

#include "contracts/agent_request.h"
#include "foundation/chip_headsets.h"
#include "foundation/ui_text.h"
#include "fwflash/dialog/module_texts.h"
#include "fwflash/dialog/update_message.h"
#include "fwflash/updaters/routes.h"
#include "persistence/settings.h"
#include "platform/device_watcher.h"
#include "platform/hid_bus.h"

#include <QCoreApplication>

namespace
{
bool may_open(usb_address address)
{
    const QVector<hid_collection> all = hid_collections(address.vendor, address.product);
    return std::all_of(all.begin(), all.end(), [](const hid_collection &one) { return one.accessible; });
}

void clear_auto_burn_request()
{
    settings_file request(get_public_ini_path());
    for (const char *key : {"vid", "pid", "type"})
        request.set_plain_value(key, 0);
    write_log("Clean auto burn value");
}

void ask_for_restart(const update_target &target)
{
    const QString program = QCoreApplication::applicationName();
    const privagent_kind_e kind =
        program.toLower() == "vexlor_recover_tool" ? PK_START_RECOVER_TOOL : PK_RESTART_GUI_ELEVATED;
    const auto [vendor, product] = target.address;
    write_log(QString("Update Tobu Orva, try to reopen app in admin rights, current app : %1, kind : %2")
                  .arg(program)
                  .arg(kind));
    write_log(QString("Auto burn VID : %1, PID : %2, Type : %3, Path : %4")
                  .arg(vendor)
                  .arg(product)
                  .arg(target.type)
                  .arg(get_public_ini_path()));
    if (ask_agent(kind, {{"vid", vendor}, {"pid", product}, {"type", target.type}}))
        return;
    clear_auto_burn_request();
    write_log("User refuse to reopen firmware update with administrator privilege.");
}
} // namespace

start_conditions find_start_conditions(const update_target &target)
{
    start_conditions conditions;
    if (is_chip_headset(target.type)) {
        conditions.audio_chips =
            attached_devices(audio_chip_address.vendor, audio_chip_address.product).size();
        conditions.lacks_rights = !may_open(target.address);
    } else if (const std::optional<device_pair> pair = find_pair(target.type)) {
        const device_pair::member &partner = pair->partner_of(target.type);
        conditions.missing_partner = find_device(partner.type) ? nullptr : partner.prompt;
    }
    return conditions;
}

bool may_start(const update_target &target, const start_conditions &conditions, QWidget *window)
{
    const auto refuse = [window](const QString &words) {
        update_message(update_message::warning, window)
            .show_message(get_ui_text(text::firmware_update), words, false);
        return false;
    };
    if (conditions.missing_partner)
        return refuse(conditions.missing_partner);
    if (conditions.audio_chips > 1)
        return refuse(get_ui_text(text::unplug_one_headset));
    if (conditions.audio_chips == 1
        && !update_message(update_message::warning, window)
                .show_message(get_ui_text(text::warning), get_ui_text(text::confirm_headset), true))
        return false;
    if (conditions.lacks_rights)
        ask_for_restart(target);
    return !conditions.lacks_rights;
}

bool take_auto_burn_request(const update_target &target)
{
    const settings_file request(get_public_ini_path());
    const usb_address wanted = {
        quint16(request.plain_value("vid").toInt()), quint16(request.plain_value("pid").toInt())};
    if (wanted != target.address)
        return false;
    write_log(QString("Auto burn vid : %1, pid : %2").arg(wanted.vendor).arg(wanted.product));
    clear_auto_burn_request();
    return may_open(wanted);
}
