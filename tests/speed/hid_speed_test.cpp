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
        // In turns, and no record of either: both wait for another thread, which is quicker at times.
        const auto compare = [](const char *what, const auto &own, const auto &system_call) {
            constexpr int rounds = 5000;
            std::array<double, rounds> taken, limit;
            for (int round = 0; round < rounds; ++round) {
                taken[round] = fastest(1, own);
                limit[round] = fastest(1, system_call);
            }
            std::ranges::sort(taken);
            std::ranges::sort(limit);
            compare_with_limit(what, taken[rounds / 2], limit[rounds / 2], 1.1);
        };
        compare(
            "reading a feature report", [&] { hid_get_feature_report(handle, report, 35); },
            [&] { ioctl(node, HIDIOCGFEATURE(35), report); });
        compare(
            "sending a feature report", [&] { hid_send_feature_report(handle, report, 35); },
            [&] { ioctl(node, HIDIOCSFEATURE(35), report); });
        close(node);
        hid_close(handle);
    }
};

QTEST_GUILESS_MAIN(hid_speed_test)
#include "hid_speed_test.moc"
