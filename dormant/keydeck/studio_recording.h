#pragma once

class QtObsWebsocket;

// The studio tells by the signal onRecordStatusChanged that it has begun or ended.
void start_studio_recording(QtObsWebsocket &studio);
void stop_studio_recording(QtObsWebsocket &studio);
