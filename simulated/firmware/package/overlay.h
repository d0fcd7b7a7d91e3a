#pragma once

// The made-up firmware's file for this path, else the path itself. Valid until the thread's next call.
const char *overlaid(const char *path);
