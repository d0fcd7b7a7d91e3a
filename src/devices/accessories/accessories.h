#pragma once

class device_factories;

void add_accessories(
    device_factories &factories); // what is only a light: the pads, a dock and the microphone
