#include "gui/lighting/feature_switches.h"

#include "contracts/ctrl_center_kernel.h"
#include "contracts/ipc.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "kit/host.h"
#include "persistence/settings.h"

#include <QFileInfo>

namespace
{
void store(int feature, bool is_on)
{
    const char *name = feature == product::parl ? "VexlorParl.ini"
        : feature == product::alien_fx          ? "AlienFx.ini"
                                                : "Orva.ini";
    settings_file(global_func_c::get_setting_path() + name).set_plain_value("Setting/USED", int(is_on));
}

void search_updates()
{
    if (ctrl_center_kernel_i *center = get_ctrl_center())
        center->send_to_monitor(IPC_GUI, CSC_START_SEARCH_UPDATE, {});
}

void forget_update(int feature)
{
    const QString alias = global_func_c::get_alias_name(feature);
    if (alias.isEmpty()) // no group would mean all of them
        return;
    settings_file records(global_func_c::get_update_path() + "update.ini");
    const QString package = records.plain_value(alias + "/file").toString();
    if (!package.isEmpty() && QFileInfo(package).fileName() == package)
        QFile::remove(global_func_c::get_update_path() + package);
    records.set_plain_value(alias, {});
}
} // namespace

feature_switches::feature_switches()
{
    note(product::parl, global_func_c::is_parl_used());
    note(product::alien_fx, global_func_c::is_alien_fx_used());
    note(product::gui_lighting, global_func_c::is_feature_used("Orva.ini") && m_on.isEmpty());
    m_applied = m_on;
}

feature_switches::~feature_switches()
{
    for (const int feature : {product::parl, product::alien_fx})
        if (m_applied.contains(feature) != is_on(feature))
            store(feature, m_applied.contains(feature));
}

void feature_switches::set(int feature, bool on)
{
    if (on == is_on(feature))
        return;
    if (feature == product::gui_lighting)
        return switch_lighting(on);

    switch_partner(feature, on);
    search_updates();
    if (!on)
        return;
    feature == product::parl ? global_func_c::install_parl() : global_func_c::install_alien_fx();
    note(product::gui_lighting, false);
}

void feature_switches::follow_devices(bool in_orva)
{
    if (!is_on(product::parl) && !is_on(product::alien_fx))
        note(product::gui_lighting, in_orva);
}

void feature_switches::switch_lighting(bool on)
{
    note(product::gui_lighting, on);
    if (!on)
        return;
    switch_partner(product::parl, false);
    switch_partner(product::alien_fx, false);
    search_updates();
}

void feature_switches::switch_partner(int feature, bool on)
{
    store(feature, on);
    if (!on)
        forget_update(feature);
    note(feature, on);
}

void feature_switches::note(int feature, bool on)
{
    if (on == is_on(feature))
        return;
    if (on)
        m_on += feature;
    else
        m_on -= feature;
    emit changed(feature);
}

// The sync and the bridge are stored at once, since their installers look there.
void feature_switches::apply()
{
    if (m_applied.contains(product::gui_lighting) != is_on(product::gui_lighting))
        store(product::gui_lighting, is_on(product::gui_lighting));
    m_applied = m_on;
}
