#pragma once

class device_factories;

void add_keyboards(device_factories &factories); // every keyboard that the monitor serves
