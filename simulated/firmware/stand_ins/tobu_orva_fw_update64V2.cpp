// Stands in for the flash program of the headsets' audio chip. Its task stands in the user's settings.

#include "simulated/firmware/stand_ins/vendor_link.h"

#include <QCoreApplication>
#include <QSettings>

static void say(const QByteArray &message)
{
    fputs(message, stdout);
    fflush(stdout);
}

int main(int count, char **arguments)
{
    const QCoreApplication application(count, arguments);
    const QSettings task("Vexlor", "Tobu_Orva");
    const QByteArray image = read_file(task.value("fw_path").toString());
    const usb_ids wanted = read_image_head(image).value_or(image_head()).application;
    say("Normal*\xB6\x7D\xA9\x6C"); // "start"
    const bool is_done = wanted.vendor == task.value("vid").toInt()
        && wanted.product == task.value("pid").toInt() && vendor_link().update(image, [](int percent) {
               say("Progress*" + QByteArray::number(percent) + "*");
           });
    say(is_done ? "Progress*Finish" : "Error*update failed");
}
