// Stands in for the libraries that are started once and call back.

#include "simulated/firmware/stand_ins/vendor_link.h"

static void (*write_line)(int, const char *);

EXPORTED void SetLogCallBack(int, void (*callback)(int, const char *))
{
    write_line = callback;
}

EXPORTED void StartFWUpdate(
    int product, const char *image, const char *, void (*report)(int, int kind, int value))
{
    write_line(product, "started");
    const bool is_done =
        vendor_link().update(read_file(image), [=](int percent) { report(product, 0, percent); });
    report(product, 1, is_done ? 1 : 2);
}
