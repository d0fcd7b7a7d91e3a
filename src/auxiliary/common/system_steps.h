#pragma once

#include "platform/system_setup.h"

// Steps that agent, installer and closer share. None of them finds anything to do on Linux.

inline const QString statistics_task = "Vexlor_Plexa_HWMonitor";
inline const QString device_service_task = "VEXLOR DEVICE SERVICE";

QString get_statistics_service(const QString &installation); // the program that the statistics task runs
void remove_statistics_task(system_setup &system);

bool remove_drivers(
    system_setup &system, const QString &hardware_id); // true when there were some, and all went

// The driver that the headsets' audio chip got for a firmware update. True when it was there, and is gone.
bool remove_cmedia_fwu_driver(system_setup &system);
