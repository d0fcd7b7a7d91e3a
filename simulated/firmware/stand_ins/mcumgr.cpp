// Stands in for the program that uploads to a receiver's serial port:
//
//     mcumgr --conntype serial --connstring=<port> image upload <file>
//     mcumgr --conntype serial --connstring=<port> reset

#include "simulated/firmware/stand_ins/vendor_link.h"

int main(int count, char **arguments)
{
    const QByteArrayList words(arguments + 1, arguments + count);
    const QByteArray port_option = "--connstring=";
    vendor_link dongle;
    if (words.mid(0, 2) != QByteArrayList{"--conntype", "serial"} || !words.value(2).startsWith(port_option)
        || !dongle.open_port(words[2].mid(port_option.size())))
        return 2;
    if (words.mid(3) == QByteArrayList{"reset"})
        return !dongle.tell(vendor_wire::start);
    const auto show = [](int percent) {
        printf(" [=====>----] %d.00%%\r", percent);
        fflush(stdout);
    };
    return !(words.mid(3, 2) == QByteArrayList{"image", "upload"}
        && dongle.replace_firmware(read_file(words.value(5)), show));
}
