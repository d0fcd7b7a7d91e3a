#include "ratio.h"

#include "hid/hid.h"
#include "simulated/simulated_device.h"

#include <linux/hidraw.h>

#include <fcntl.h>
#include <sys/ioctl.h>
#include <unistd.h>

class hid_speed_test : public QObject
{
    Q_OBJECT
private slots:
    void a_feature_report_costs_what_the_system_call_costs()
    {
        simulated_device device({.name = "mouse",
            .interfaces = {{{0xFF01, 1, {{report_kind::feature, 6, 35}}}}},
            .ids = {0xF0A1, 0x2001}});
        device.plug();
        hid_device *handle = hid_open(0xF0A1, 0x2001, nullptr, 0xFF01, 1, -1);
        const int node = open("/dev/hidraw0", O_RDWR | O_CLOEXEC);
        QVERIFY(handle && node >= 0);

        quint8 report[35] = {6};
        constexpr int rounds = 5000;
        compare_with_limit("reading a feature report",
            fastest(rounds, [&] { hid_get_feature_report(handle, report, 35); }),
            fastest(rounds, [&] { ioctl(node, HIDIOCGFEATURE(35), report); }), 1.1);
        compare_with_limit("sending a feature report",
            fastest(rounds, [&] { hid_send_feature_report(handle, report, 35); }),
            fastest(rounds, [&] { ioctl(node, HIDIOCSFEATURE(35), report); }), 1.1);
        close(node);
        hid_close(handle);
    }
};

QTEST_GUILESS_MAIN(hid_speed_test)
#include "hid_speed_test.moc"
