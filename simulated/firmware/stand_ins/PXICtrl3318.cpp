// Stands in for the library of the Nuvo SEL's sensor. A handle is a link to the mouse.

#include "simulated/firmware/stand_ins/vendor_link.h"

using namespace vendor_wire;

static constexpr int block_size = 4096;

static vendor_link &mouse(void *handle)
{
    return *static_cast<vendor_link *>(handle);
}

EXPORTED void *PXI_Create()
{
    return new vendor_link;
}

EXPORTED void PXI_Cleanup(void *handle)
{
    delete &mouse(handle);
}

EXPORTED quint8 PXI_HidOpen(void *handle, quint16 vendor, quint16 product)
{
    return mouse(handle).open({vendor, product});
}

EXPORTED void PXI_HidClose(void *handle)
{
    mouse(handle).close();
}

EXPORTED quint8 PXI_HidOpenIntf(void *handle, quint16 vendor, quint16 product, int interface)
{
    return interface == 2 && PXI_HidOpen(handle, vendor, product);
}

EXPORTED void PXI_HidCloseIntf(void *) { }

EXPORTED quint8 PXI_SaveVendorPrfData3318(void *handle)
{
    return mouse(handle).tell(save_profiles);
}

EXPORTED quint8 PXI_HidWriteBlockLong(void *handle, int size, const char *block)
{
    return mouse(handle).tell(save_profiles, 0, 0, QByteArray(block, size));
}

EXPORTED void PXI_DevReadReg(void *handle, int is_word, quint32 address, quint32 *value)
{
    *value = quint32(wire::low_first(
        mouse(handle).ask(read_register, int(address)).value_or(QByteArray()), 0, is_word ? 4 : 1));
}

// It is not told how long the file is; the made-up one fills two pages and more.
EXPORTED void PXI_ReadBsetPara3318(void *, const char *file, char *block)
{
    memcpy(block, file, 2 * longest_data);
}

EXPORTED void PXI_ReadPara3318(void *, char *block, int)
{
    memcpy(block, made_up_bytes("defaults", block_size).constData(), block_size);
}

EXPORTED void PXI_EraseRtData3318(void *handle)
{
    mouse(handle).tell(erase_parameters);
}

EXPORTED quint8 PXI_WritePara3318(void *handle, const char *block, int selector)
{
    for (int at = 0; at < block_size; at += longest_data)
        if (!mouse(handle).tell(write_parameters, selector, at, QByteArray(block + at, longest_data)))
            return false;
    return true;
}

EXPORTED quint8 PXI_EraseShadowPara3318(void *handle)
{
    return mouse(handle).tell(read_register);
}

EXPORTED quint8 PXI_WriteFwBin3318(void *handle, const char *bytes, int size)
{
    const QByteArray image(bytes, size);
    return mouse(handle).reach_boot_loader(image) && mouse(handle).replace_firmware(image, [](int) {});
}

EXPORTED void PXI_Reset3318(void *handle)
{
    mouse(handle).tell(start);
}

EXPORTED quint8 PXI_GetFwChksum3318(void *handle)
{
    return quint8(
        wire::sum(mouse(handle).ask(vendor_wire::read, start_address, longest_data).value_or(QByteArray())));
}

EXPORTED quint8 PXI_GetParamChksum3318(void *handle)
{
    return quint8(wire::sum(mouse(handle).ask(read_register).value_or(QByteArray())));
}
