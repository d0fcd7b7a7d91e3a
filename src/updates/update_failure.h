#pragma once

#include <QString>

// Why an update did not come about. The numbers travel between programs: in the monitor's message about a
// failed download, and as the exit code of the agent.
enum class update_failure : qint32 {
    none = 0,
    incomplete = 1, // not the size that the service announced
    damaged = 2, // no readable archive, or its files are not those of its manifest
    forged = 3, // not signed by the maker, or it reaches out of its folder
    no_key = 4, // this installation knows no key, and so trusts no package
    outdated = 5, // older than what is installed
    disk_full = 6,
    not_writable = 7,
    missing = 8, // nothing was downloaded
    not_started = 9, // the installer, or the agent with its rights
};

update_failure failure_of_writing(); // after a failed call, by errno

int get_failure_text(update_failure failure); // its number among the texts for the user
