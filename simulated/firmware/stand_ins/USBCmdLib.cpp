// Stands in for the ISP library of most products' chips. It works on the device that it was last asked about.
// With a command key it is the newer one, whose texts are UTF-16.

#include "simulated/firmware/stand_ins/vendor_link.h"

#include <QMap>

using namespace vendor_wire;

static vendor_link device;
static transfer_meter meter;
static QByteArray key;
static bool has_key = false;

static int code(bool is_done)
{
    return is_done ? 0 : 1;
}

EXPORTED int ISP_IsConnectedToDevice(quint16 vendor, quint16 product, int usage_page)
{
    return usage_page == 0xFF00 && device.open({vendor, product});
}

EXPORTED int ISP_ResetToIAP(int back)
{
    return code(device.tell(back ? start : enter));
}

EXPORTED int ISP_CloseSerialPortConnect()
{
    device.close();
    return 0;
}

EXPORTED int CRYPT_SetCommandKey(const char *bytes, quint16 size)
{
    key = QByteArray(bytes, size);
    return code(size);
}

EXPORTED int CRYPT_EnableCommandKey(int on)
{
    has_key = on && !key.isEmpty();
    return code(has_key);
}

EXPORTED int ISP_SendAuthentication()
{
    return code(has_key && device.tell(authenticate, 0, 0, key));
}

EXPORTED int ISP_GetInformation(int id, char *buffer, int *length)
{
    const QMap<int, int> numbers = {{1, flash_size}, {2, page_size}, {6, start_address}, {8, record_address}};
    if (!device.tell(vendor_wire::read, start_address, 1) || (id != 4 && !numbers.contains(id)))
        return 1;
    const QString text = id == 4 ? "IAP V1.00" : QString::number(numbers[id]);
    const QByteArray bytes =
        has_key ? QByteArray(reinterpret_cast<const char *>(text.utf16()), 2 * text.size()) : text.toLatin1();
    memcpy(buffer, bytes.constData(), *length = bytes.size());
    return 0;
}

EXPORTED int ISP_ReadData(int first, int last, char *buffer)
{
    const int size = last - first + 1;
    const QByteArray bytes = device.ask(vendor_wire::read, first, size).value_or(QByteArray()).left(size);
    memcpy(buffer, bytes.constData(), bytes.size());
    return code(bytes.size() == size);
}

EXPORTED int ISP_ErasePage(int first, int last)
{
    return code(device.tell(vendor_wire::erase, first, last));
}

EXPORTED int ISP_WriteProgramB(int first, int last, int mode, const char *data)
{
    const QByteArray bytes(data, last - first + 1);
    return code(last % 4 == 3 && meter.measure([&](const auto &show) {
        return mode ? device.write(first, bytes, show) : device.compare(first, bytes, show);
    }));
}

EXPORTED int ISP_GetTransProgress()
{
    return meter.read();
}

EXPORTED int ISP_CRCCheck(int, int, int *result, char *)
{
    return *result = code(device.tell(vendor_wire::read, start_address, 1));
}

EXPORTED int ISP_EraseMass()
{
    return ISP_ErasePage(start_address, flash_size - 1);
}

EXPORTED int ISP_Reset()
{
    return code(device.tell(start));
}

EXPORTED int ISP_Execute()
{
    device.tell(commit);
    return ISP_Reset();
}
