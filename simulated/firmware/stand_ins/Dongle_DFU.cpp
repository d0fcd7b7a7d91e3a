// Stands in for the library that writes the Melo 200's receiver on a thread of its own.

#include "simulated/firmware/stand_ins/vendor_link.h"

#include <pthread.h>

static std::atomic<int> percent;
static QByteArray image;

static void *write_dongle(void *)
{
    return vendor_link().update(image, [](int now) { percent = now; }) ? nullptr : &percent;
}

EXPORTED pthread_t DFU_Start(const char16_t *path)
{
    percent = 255;
    image = read_file(QString::fromUtf16(path));
    pthread_t thread = 0;
    return !image.isEmpty() && pthread_create(&thread, nullptr, write_dongle, nullptr) == 0 ? thread : 0;
}

EXPORTED int DFU_GetProcessCount()
{
    return percent;
}
