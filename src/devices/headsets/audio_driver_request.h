#pragma once

class QVersionNumber;
class system_setup;

// The driver of the audio chip in the headsets of the SDK. Where a system has driver packages, the agent
// installs the one that comes with the product; on Linux the kernel's own serves, and nothing is asked.
enum check_result_e {
    CR_INSTALL_REQUESTED = 1,
    CR_REQUEST_FAILED = 2,
    CR_MISSING = 3, // or another maker's
    CR_OUTDATED = 4,
    CR_UP_TO_DATE = 5,
    CR_NO_SDK = 6,
    CR_CANNOT_TELL = 7,
};

// The SDK may know the installed version; otherwise the system is asked.
check_result_e is_driver_up_to_date(
    int product_type, const QVersionNumber &told_by_sdk, system_setup &system);

// Does nothing for a driver that is in order, or of which nothing is known.
check_result_e check_and_request_install_CMedia_driver(
    int product_type, check_result_e status, system_setup &system);
