#pragma once

class QString;

// A program that was killed leaves its lock files behind, and whoever wants the locked file waits for nobody.
// Removes those below the subfolders of a folder that no program holds any more.
void remove_stale_lock_files(const QString &folder);
