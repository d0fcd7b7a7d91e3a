// Stands in for the library that writes the wireless Vask Pro and its receiver. Its error code is the stage
// that failed.

#include "simulated/firmware/stand_ins/vendor_link.h"

static int last_stage = 0;

EXPORTED int FWU_Update(const char16_t *path, void (*report)(unsigned stage, int value))
{
    const auto reach = [report](int stage) {
        while (last_stage < stage)
            report(++last_stage, 0);
        return true;
    };
    last_stage = -1;
    const QByteArray image = read_file(QString::fromUtf16(path));
    vendor_link device;
    return reach(2) && read_image_head(image) && reach(5) && device.reach_boot_loader(image) && reach(6)
        && device.replace_firmware(image, [report](int percent) { report(last_stage = 7, percent); })
        && reach(9) && device.tell(vendor_wire::start) && reach(10);
}

EXPORTED int FWU_Get_FW_ErrorCode()
{
    return last_stage;
}
