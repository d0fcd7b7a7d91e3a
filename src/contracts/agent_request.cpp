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

bool ask_agent(privagent_kind_e kind, const agent_request &values)
{
    return write_agent_request(kind, values) && start_detached(get_agent());
}
