#include "contracts/agent_request.h"

#include "foundation/system_helpers.h"
#include "persistence/settings.h"

#include <QFile>

static QString get_agent()
{
    return get_app_dir() + "privagent";
}

bool is_agent_installed()
{
    return QFile::exists(get_agent());
}

bool write_agent_request(privagent_kind_e kind, const agent_request &values)
{
    settings_file request(get_public_ini_path());
    request.set_plain_value("privagent_kind", int(kind));
    for (auto value = values.begin(); value != values.end(); ++value)
        request.set_plain_value(value.key(), *value);
    return request.save();
}

static const char *get_refusal_key(privagent_kind_e driver)
{
    return driver == PK_REINSTALL_SCPVBUS_DRIVER ? "refuse_install_ScpVBus" : "refuse_install_vinput";
}

void note_refusal(privagent_kind_e driver)
{
    settings_file request(get_public_ini_path());
    request.set_plain_value(get_refusal_key(driver), true);
    request.save();
}

bool is_refused(privagent_kind_e driver)
{
    return settings_file(get_public_ini_path()).plain_value(get_refusal_key(driver), false).toBool();
}

bool ask_agent(privagent_kind_e kind, const agent_request &values)
{
    return write_agent_request(kind, values) && start_detached(get_agent());
}
