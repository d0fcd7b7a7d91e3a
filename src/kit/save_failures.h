#pragma once

#include <QString>

#include <functional>

// From now on `tell` gets the system's reason when one of the user's own files cannot be saved: once, in
// whichever program of the suite finds out first, and again only after that file could be saved.
void watch_save_failures(std::function<void(const QString &reason)> tell);
