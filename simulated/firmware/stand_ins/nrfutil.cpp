// Stands in for the program that writes a package to the serial port with a given serial number:
//
//     nrfutil dfu usb-serial --package <file> -snr <serial number>

#include "platform/serial_ports.h"
#include "platform/sysfs.h"
#include "simulated/firmware/stand_ins/vendor_link.h"

static bool open_by_serial_number(vendor_link &device, const QByteArray &wanted)
{
    for (const serial_port &port : serial_ports())
        if (sysfs_text("/sys/class/tty/" + port.name.split('/').last() + "/device/../serial") == wanted)
            return device.open_port(port.name);
    return false;
}

int main(int count, char **arguments)
{
    const QByteArrayList words(arguments + 1, arguments + count);
    const auto show = [](int percent) {
        printf("progress, 1, %d %%\n", percent);
        fflush(stdout);
    };
    vendor_link device;
    const bool is_done = words.size() == 6
        && words.mid(0, 3) == QByteArrayList{"dfu", "usb-serial", "--package"} && words[4] == "-snr"
        && open_by_serial_number(device, words[5]) && device.replace_firmware(read_file(words[3]), show);
    if (is_done)
        device.tell(vendor_wire::start);
    puts(is_done ? "Device programmed." : "Failed to upgrade target.");
    return !is_done;
}
