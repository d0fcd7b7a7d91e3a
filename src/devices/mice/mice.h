#pragma once

class device_factories;

void add_mice(device_factories &factories); // every mouse that the monitor serves
