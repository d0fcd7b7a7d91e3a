#pragma once

// The HID functions that programs and modules of the suite export under these very names. Integers tell the
// result: -1 stands for failure where a count is returned, 0 for success where nothing is.

struct hid_device;

struct hid_enum_info {
    char *path;
    unsigned short vendor_id;
    unsigned short product_id;
    wchar_t *serial_number; // texts are null when the device has none
    unsigned short release_number;
    wchar_t *manufacturer_string;
    wchar_t *product_string;
    unsigned short usage_page;
    unsigned short usage;
    int interface_number; // -1 when the device has one interface only
    hid_enum_info *next;
};

extern "C" {
#pragma GCC visibility push(default)

int hid_init();
int hid_exit();

// Lists to be released with hid_free_enumeration. Ids 0, 0 list everything; product 0 stands for any.
hid_enum_info *hid_enumerate(unsigned short vendor_id, unsigned short product_id);
void hid_free_enumeration(hid_enum_info *list);

// The same with path, ids and interface number only: HID interfaces, USB devices, serial ports.
hid_enum_info *hid_enumerate2(unsigned short vendor_id, unsigned short product_id);
hid_enum_info *hid_enumerate3(unsigned short vendor_id, unsigned short product_id);
hid_enum_info *hid_enumerate_com_device(unsigned short vendor_id, unsigned short product_id);

// Writes the name of the serial port into a buffer of 20 bytes when there is one; the result does not tell.
int hid_Enum_ComPortName(unsigned short vendor_id, unsigned short product_id, char *port_name);
int hid_CheckComPort(unsigned short vendor_id, unsigned short product_id); // 1 when there is one

hid_device *hid_open_path(const char *path);
hid_device *hid_open(unsigned short vendor_id, unsigned short product_id, const wchar_t *serial_number,
    unsigned short usage_page, unsigned short usage, int interface_number); // interface -1: any
void hid_close(hid_device *device);

// The first byte of a report is its id, or 0 when the device numbers none.
int hid_write(hid_device *device, const unsigned char *data, int length); // bytes written or -1
int hid_read(hid_device *device, unsigned char *data, int length); // as below, waiting or not
int hid_read_timeout(hid_device *device, unsigned char *data, int length, int milliseconds); // -1: no limit
int hid_set_nonblocking(hid_device *device, int nonblock);
int hid_send_feature_report(hid_device *device, const unsigned char *data, int length); // length or -1
int hid_get_feature_report(hid_device *device, unsigned char *data, int length); // 1 or 0, not a count
int hid_get_input_report(hid_device *device, unsigned char *data, int length); // 1 or 0, not a count
int hid_set_output_report(hid_device *device, const unsigned char *data, int length); // length or -1

int hid_get_manufacturer_string(hid_device *device, wchar_t *string, int maxlen);
int hid_get_product_string(hid_device *device, wchar_t *string, int maxlen);
int hid_get_serial_number_string(hid_device *device, wchar_t *string, int maxlen);
int hid_get_indexed_string(hid_device *device, int string_index, wchar_t *string, int maxlen);
int hid_get_physical_descriptor(hid_device *device, unsigned char *buffer, int length);
const wchar_t *hid_error(hid_device *device); // the last failure in words

#pragma GCC visibility pop
}

// Readable when hid_read has something to tell: for poll() or a QSocketNotifier. Switch the device to
// non-blocking, read until 0 comes back, then wait.
int hid_descriptor(const hid_device *device);
