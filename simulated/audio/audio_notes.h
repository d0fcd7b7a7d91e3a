#pragma once

#include "persistence/settings.h"

// What the stand-ins of the audio software were told, for the twins on the desk and for tests. A headset is
// named by its product id for the SDK, by its name for the driver program.
inline settings_file audio_notes(const QString &headset)
{
    return settings_file(qEnvironmentVariable("UMOCKDEV_DIR") + "/audio/" + headset + ".ini");
}
