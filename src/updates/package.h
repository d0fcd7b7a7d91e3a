#pragma once

#include "updates/update_failure.h"

#include <stop_token>

// What a downloaded package has to be. How packages are made up stands in manifest.h.
struct wanted_package {
    QString path;
    QString product; // its alias
    int version = 0;
    QString installation; // the folder of the programs: its key and its versions count
};

// Both read the whole archive, which takes a while, and accept it only when every file in it is the one that
// a signed manifest names. After a failure the folder holds nothing of the package that could be run.
update_failure check_package(const wanted_package &package, std::stop_token stop = {});
update_failure unpack_package(const wanted_package &package, const QString &folder);
