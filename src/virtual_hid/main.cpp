// synthhid: offers the virtual keyboard and mouse for as long as it runs. The monitor starts it.

#include "platform/processes.h"
#include "platform/session.h"
#include "virtual_hid/synthetic_device.h"

#include <QCoreApplication>

int main(int count, char **arguments)
{
    outlive_peers();
    QCoreApplication application(count, arguments);
    application.setApplicationVersion("1.0.0.2");
    quit_on_termination();
    end_with_parent(); // or the keys of a crashed monitor would stay down

    synthetic_device logic;
    std::unique_ptr<virtual_hid> device;
    const auto loop_back = [&](const QByteArray &output) {
        if (const std::optional<QByteArray> input = synthetic_device::unwrap(output))
            device->send(*input);
    };
    device = virtual_hid::create(synthetic_device::identity(), synthetic_device::report_descriptor(),
        {.output = loop_back,
            .set_feature = [&](const QByteArray &report) { return logic.set_feature(report); },
            .get_feature = [&](quint8 id) { return logic.get_feature(id); }});
    if (!device) {
        perror("synthhid: /dev/uhid");
        return 1;
    }
    return application.exec();
}
