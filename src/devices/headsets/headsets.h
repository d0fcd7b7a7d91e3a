#pragma once

class device_factories;

void add_headsets(device_factories &factories);
