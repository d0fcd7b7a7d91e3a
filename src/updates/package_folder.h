#pragma once

#include "updates/manifest.h"

#include <functional>

// Gives the next bytes of a file: how many it put into the buffer, 0 at the end, less than 0 on failure.
using byte_source = std::function<qint64(char *buffer, qint64 size)>;

// Reads a file to its end to learn its size and its hash.
update_failure measure_file(const byte_source &source, package_file &found);

// A folder that takes the files of packages. Nothing is ever written through a link.
class package_folder
{
public:
    explicit package_folder(const QString &path) // with "/" at the end
        : m_path(path)
    {
    }

    // Stores a file so that nobody can run it yet, and measures it on its way.
    update_failure store(const QString &path, const byte_source &source, package_file &found) const;

    // For files that have proved to be those of a manifest: gives them their modes, and makes the links.
    update_failure approve(const package_files &files) const;

    bool flush(const QString &path) const; // returns when the file is on the disk
    bool make_room_for(const QString &path) const; // its folders are there, and they are no links

private:
    QString m_path;
};
