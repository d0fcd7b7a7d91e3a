#pragma once

#include <QMap>
#include <QString>

// The jobs of "privagent". It is started as the user, and asks for the administrator's rights itself where a
// step needs them. A request holds numbers only: what a product's folder is, the agent looks up.
enum privagent_kind_e : int {
    PK_NONE = -1,
    PK_UNINSTALL_MODULES = 0, // uninstall_device_count, uninstall_device_type0 ...
    PK_ENABLE_HW_STATISTICS = 1,
    PK_DISABLE_HW_STATISTICS = 2,
    PK_REINSTALL_SCPVBUS_DRIVER = 3, // the virtual gamepad
    PK_REINSTALL_VIRTUAL_HID_DRIVER = 4,
    PK_INSTALL_HEADSET_AUDIO_DRIVER = 5, // requesting_type
    PK_RESTART_GUI_ELEVATED = 6,
    PK_START_RECOVER_TOOL = 7, // vid, pid, type
    PK_REMOVE_CMEDIA_FWU_DRIVER = 8,
    PK_INSTALL_PACKAGES = 10, // by the installer, for a folder that the user cannot write
};

using agent_request = QMap<QString, int>;

bool is_agent_installed();
bool write_agent_request(privagent_kind_e kind, const agent_request &values = {});

// The user has said no when the system asked for the rights to set up a virtual device: he is not asked
// again.
void note_refusal(privagent_kind_e driver);
bool is_refused(privagent_kind_e driver);

// Leaves the request and starts the agent, which does not answer. False when it did not start.
bool ask_agent(privagent_kind_e kind, const agent_request &values = {});
