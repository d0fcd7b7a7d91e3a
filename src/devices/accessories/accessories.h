#pragma once

class device_factories;

// What is only a light: the pads, a dock and the microphone.
void add_accessories(device_factories &factories);
