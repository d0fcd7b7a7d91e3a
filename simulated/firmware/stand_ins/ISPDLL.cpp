// Stands in for the library that writes the Pelto's chip.

#include "simulated/firmware/stand_ins/vendor_link.h"

using vendor_wire::page_size, vendor_wire::start_address;

static vendor_link keyboard;
static transfer_meter meter;
static QByteArray image;

EXPORTED int ConnectToBootloader()
{
    return keyboard.open({0x04D9, 0x3021}) ? 0 : 1;
}

EXPORTED int LoadProgdata(
    const char *bytes, int size, quint32 *, quint16 *length, quint32 *, quint16 *, quint32 *, quint16 *)
{
    image = QByteArray(bytes, size);
    *length = quint16(size);
    return size > 0 && size <= 0xFFFF ? 0 : 1;
}

EXPORTED int GetChksum(int)
{
    return image.isEmpty() ? -1 : int(wire::sum(image) % 0x10000);
}

EXPORTED bool GetMCUInfo(void *info)
{
    const quint32 words[] = {36, vendor_wire::flash_size / page_size, 60, 60, start_address};
    if (*static_cast<quint32 *>(info) != words[0] || !keyboard.tell(vendor_wire::read, start_address, 1))
        return false;
    memcpy(info, words, sizeof words);
    qstrcpy(static_cast<char *>(info) + sizeof words, "SIMULATED");
    return true;
}

EXPORTED int ExecuteProgramFrom(int)
{
    return keyboard.tell(vendor_wire::read, start_address, 1) ? 0 : 1;
}

EXPORTED int EraseByPage(int, quint16 pages, int)
{
    return keyboard.tell(vendor_wire::erase, start_address, start_address + pages * page_size - 1) ? 0 : 1;
}

EXPORTED int PartialProgram(int, quint16 length)
{
    return meter.measure(
               [=](const auto &show) { return keyboard.write(start_address, image.left(length), show); })
        ? 0
        : -1;
}

EXPORTED int GetTransProgress()
{
    return meter.read();
}

EXPORTED int VerifyByPage(int, quint16, int)
{
    return keyboard.compare(start_address, image, [](int) {}) ? 0 : -1;
}

EXPORTED bool LockAll()
{
    return keyboard.tell(vendor_wire::commit);
}

EXPORTED void SwitchToUserProgram()
{
    keyboard.tell(vendor_wire::start);
}

EXPORTED int DisConnectBootloader()
{
    keyboard.close();
    return 0;
}
