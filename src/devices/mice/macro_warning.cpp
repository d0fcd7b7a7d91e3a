#include "devices/mice/macro_warning.h"

#include "contracts/monitor_kernel.h"
#include "contracts/monitor_services.h"
#include "foundation/language.h"
#include "persistence/product_notes.h"

#include <QCoreApplication>

static QString tr(const char *text)
{
    return QCoreApplication::translate("vask_xp_air_base_device_c", text);
}

void show_warning_reset_macro(monitor_kernel_i *kernel, bool has_macros)
{
    constexpr const char *steps[] = {
        "Our software detected that at least one of your Vask XP Air profiles has macros assigned.\n",
        "Through today's update, these macros will no longer work and action is required.\n",
        "In order to make your macros function properly again,\n",
        "please select your Vask XP Air in the top row of Plexa,\n",
        "click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.\n",
        "Make sure to do this for all 5 profiles.\n",
        "Afterwards,\n navigate to the “Advanced Settings“ tab of your Vask XP Air and \n click on “Reset” "
        "within the “Reset Settings” box.\n",
        "Please unplug your mouse from your PC and plug it in again,\n",
        "please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.\n",
        "You can now re-import your profiles by following the same process you did when exporting them.\n",
        "This time,\n just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.\n",
        "Please repeat this process for every profile.\n",
        "If you need more detailed information on importing and exporting your profiles,\n please have a "
        "look "
        "into our guide:\n"};

    product_notes mouse(product::vask_xp_air);
    if (!mouse.get(notes::macros_outdated))
        return;
    if (!has_macros) // what the user sets from now on is in the new form
        return mouse.set_later(notes::macros_outdated, false);
    auto *warning = query<long_warning_i>(kernel);
    if (!warning || mouse.get(notes::macro_warning_dismissed))
        return;
    QString message;
    for (const char *step : steps)
        message += tr(step);
    const QString link = QString("https://" SUPPORT_HOST "/s/%1?language=")
        + (kernel->language() == language::german ? "DE" : "en_US");
    warning->show({tr("IMPORTANT"), message, link.arg("article/exporting-and-importing-profiles"),
        tr("Otherwise, feel free to contact our Technical Support Team:"), link.arg("contact-us"),
        tr("Don't display this popup again.")});
}
