#include "dormant/keydeck/studio_recording.h"

#include "keydeck/services/studio_link.h"

void start_studio_recording(QtObsWebsocket &studio)
{
    studio.sendRequest("StartRecord");
}

void stop_studio_recording(QtObsWebsocket &studio)
{
    studio.sendRequest("StopRecord");
}
