#pragma once

// Whether every file of the firmware that is delivered for a product is there.
bool is_firmware_package_present(int type);
