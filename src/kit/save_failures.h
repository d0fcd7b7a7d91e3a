#pragma once

#include <QString>

#include <functional>

// From now on the user is told when one of his own files cannot be saved: once, by whichever program of the
// suite finds out first, and again only after that file could be saved. The texts are asked for when they
// are needed; in the message, %1 stands for the folder and %2 for the system's reason.
void tell_of_save_failures(std::function<QString()> title, std::function<QString()> message);
