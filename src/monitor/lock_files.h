#pragma once

class QString;

// A program that was killed leaves its lock files behind, and others would wait for it. Removes the lock
// files below the subfolders of a folder that no running program holds.
void remove_stale_lock_files(const QString &folder);
