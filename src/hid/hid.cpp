#include "hid/hid.h"

#include "platform/hid_bus.h"
#include "platform/usb_descriptors.h"

#include <atomic>
#include <cerrno>
#include <cstring>
#include <string>

struct hid_device {
    std::unique_ptr<hid_handle> handle;
    QByteArray path;
    bool blocking = true;
    std::atomic<int> error = 0;
    std::wstring error_text;

    // Passes a result on and keeps the reason of a failure.
    template <class Result> Result noted(Result result, bool failed)
    {
        if (failed)
            error = errno;
        return result;
    }
    int counted(int result) { return noted(result, result < 0); }
    int told(bool done) { return noted(int(done), !done); }
};

// The system's HID access is part of it: there is nothing to load.
int hid_init()
{
    return 0;
}

int hid_exit()
{
    return 0;
}

hid_device *hid_open_path(const char *path)
{
    std::unique_ptr<hid_handle> handle = hid_handle::open(path);
    return handle ? new hid_device{std::move(handle), path} : nullptr;
}

hid_device *hid_open(unsigned short vendor_id, unsigned short product_id, const wchar_t *serial_number,
    unsigned short usage_page, unsigned short usage, int interface_number)
{
    for (const hid_collection &entry : hid_collections(vendor_id, product_id))
        if (entry.accessible && entry.vendor_id == vendor_id && entry.product_id == product_id
            && entry.usage_page == usage_page && entry.usage == usage
            && (interface_number == -1 || entry.interface_number == interface_number)
            && (!serial_number || entry.serial_number == QString::fromWCharArray(serial_number)))
            return hid_open_path(entry.path);
    return nullptr;
}

void hid_close(hid_device *device)
{
    delete device;
}

int hid_write(hid_device *device, const unsigned char *data, int length)
{
    return device->counted(device->handle->write(data, length));
}

int hid_read_timeout(hid_device *device, unsigned char *data, int length, int milliseconds)
{
    return device->counted(device->handle->read(data, length, milliseconds));
}

int hid_read(hid_device *device, unsigned char *data, int length)
{
    return hid_read_timeout(device, data, length, device->blocking ? -1 : 0);
}

int hid_set_nonblocking(hid_device *device, int nonblock)
{
    if (!device)
        return 1;
    device->blocking = !nonblock;
    return 0;
}

int hid_send_feature_report(hid_device *device, const unsigned char *data, int length)
{
    return device->counted(device->handle->send_feature(data, length));
}

int hid_set_output_report(hid_device *device, const unsigned char *data, int length)
{
    return device->counted(device->handle->send_output(data, length));
}

int hid_get_feature_report(hid_device *device, unsigned char *data, int length)
{
    return device->told(device->handle->get_feature(data, length));
}

int hid_get_input_report(hid_device *device, unsigned char *data, int length)
{
    return device->told(device->handle->get_input(data, length));
}

int hid_descriptor(const hid_device *device)
{
    return device->handle->descriptor();
}

// --- texts ---

static int give_text(hid_device *device, const std::optional<QString> &text, wchar_t *string, int maxlen)
{
    if (!text || text->isEmpty() || maxlen <= 0)
        return device->noted(-1, true);
    const std::wstring wide = text->toStdWString().substr(0, maxlen - 1);
    wmemcpy(string, wide.c_str(), wide.size() + 1);
    return 0;
}

static int give_text(
    hid_device *device, std::optional<QString> hid_collection::*text, wchar_t *string, int maxlen)
{
    errno = ENODEV;
    for (const hid_collection &entry : hid_collections())
        if (entry.path == device->path) {
            errno = ENODATA;
            return give_text(device, entry.*text, string, maxlen);
        }
    return device->noted(-1, true);
}

int hid_get_manufacturer_string(hid_device *device, wchar_t *string, int maxlen)
{
    return give_text(device, &hid_collection::manufacturer, string, maxlen);
}

int hid_get_product_string(hid_device *device, wchar_t *string, int maxlen)
{
    return give_text(device, &hid_collection::product, string, maxlen);
}

int hid_get_serial_number_string(hid_device *device, wchar_t *string, int maxlen)
{
    return give_text(device, &hid_collection::serial_number, string, maxlen);
}

int hid_get_indexed_string(hid_device *device, int string_index, wchar_t *string, int maxlen)
{
    return give_text(device, usb_string(device->path, string_index), string, maxlen);
}

int hid_get_physical_descriptor(hid_device *device, unsigned char *buffer, int length)
{
    const QByteArray descriptor = usb_physical_descriptor(device->path);
    if (descriptor.isEmpty())
        return device->noted(-1, true);
    memcpy(buffer, descriptor.constData(), qMin(length, descriptor.size()));
    return 0;
}

const wchar_t *hid_error(hid_device *device)
{
    if (!device->error)
        return nullptr;
    const std::wstring text = QString::fromLocal8Bit(strerror(device->error)).toStdWString();
    if (text != device->error_text) // callers keep the text until the next failure
        device->error_text = text;
    return device->error_text.c_str();
}
