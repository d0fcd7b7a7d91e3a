#include "hid/hid.h"
#include "simulated/simulated_device.h"

#include <QtTest>

#include <dlfcn.h>

namespace
{
constexpr auto input = report_kind::input;
constexpr auto output = report_kind::output;
constexpr auto feature = report_kind::feature;

const simulated_model mouse = {
    .name = "mouse",
    .interfaces = {{{1, 2, {{input, 0, 5}}}},
        {{0xFF01, 1, {{feature, 6, 35}, {output, 6, 9}, {input, 3, 8}}}}},
    .ids = {0xF0A1, 0x2001},
};

struct release {
    void operator()(hid_device *device) const { hid_close(device); }
    void operator()(hid_enum_info *list) const { hid_free_enumeration(list); }
};
using device_ptr = std::unique_ptr<hid_device, release>;
using list_ptr = std::unique_ptr<hid_enum_info, release>;

QByteArray listed(const hid_enum_info *list)
{
    QByteArray text;
    for (; list; list = list->next)
        text += QString::asprintf("%04x/%x/%d ", list->product_id, list->usage_page, list->interface_number)
                    .toLatin1();
    return text;
}
} // namespace

class hid_functions_test : public QObject
{
    Q_OBJECT
private slots:
    void every_function_is_offered_by_name()
    {
        for (const char *name : {"hid_init", "hid_exit", "hid_open_path", "hid_open", "hid_write",
                 "hid_read_timeout", "hid_read", "hid_set_nonblocking", "hid_send_feature_report",
                 "hid_get_feature_report", "hid_get_input_report", "hid_set_output_report", "hid_close",
                 "hid_get_manufacturer_string", "hid_get_product_string", "hid_get_serial_number_string",
                 "hid_get_indexed_string", "hid_get_physical_descriptor", "hid_error", "hid_enumerate",
                 "hid_free_enumeration", "hid_enumerate2", "hid_enumerate3", "hid_enumerate_com_device",
                 "hid_Enum_ComPortName", "hid_CheckComPort"})
            QVERIFY2(dlsym(RTLD_DEFAULT, name), name);
    }

    void interfaces_are_listed_by_vendor_and_product()
    {
        simulated_device device(mouse);
        device.plug();
        QCOMPARE(listed(list_ptr(hid_enumerate(0, 0)).get()), QByteArray("2001/1/0 2001/ff01/1 "));
        QCOMPARE(listed(list_ptr(hid_enumerate(0xF0A1, 0)).get()), QByteArray("2001/1/0 2001/ff01/1 "));
        QCOMPARE(listed(list_ptr(hid_enumerate(0xF0A1, 0x2002)).get()), QByteArray());
        QCOMPARE(listed(list_ptr(hid_enumerate(0, 0x2001)).get()),
            QByteArray()); // vendor 0 stands for itself here
        QCOMPARE(listed(list_ptr(hid_enumerate2(0xF0A1, 0x2001)).get()), QByteArray("2001/0/0 2001/0/1 "));
        QCOMPARE(listed(list_ptr(hid_enumerate3(0xF0A1, 0x2001)).get()), QByteArray("2001/0/-1 "));
        const list_ptr list(hid_enumerate(0xF0A1, 0));
        QVERIFY(strstr(list->path, "hid#vid_f0a1&pid_2001&mi_00"));
        QCOMPARE(QString::fromWCharArray(list->product_string), QString("mouse"));
        QVERIFY(!list->serial_number);
        QCOMPARE(list->release_number, quint16(0x100));
    }

    void texts_come_from_the_device()
    {
        simulated_model model = mouse;
        model.serial_number = "0815";
        simulated_device device(model);
        device.plug();
        const device_ptr handle(hid_open(0xF0A1, 0x2001, L"0815", 0xFF01, 1, -1));
        QVERIFY(handle);
        wchar_t text[32];
        const auto given = [&](int result) { return result ? QString() : QString::fromWCharArray(text); };
        QCOMPARE(given(hid_get_manufacturer_string(handle.get(), text, 32)), QString("Vexlor"));
        QCOMPARE(given(hid_get_product_string(handle.get(), text, 4)), QString("mou"));
        QCOMPARE(given(hid_get_serial_number_string(handle.get(), text, 32)), QString("0815"));
        QCOMPARE(given(hid_get_indexed_string(handle.get(), 2, text, 32)), QString("mouse"));
        QCOMPARE(hid_get_indexed_string(handle.get(), 9, text, 32), -1);
        quint8 descriptor[9];
        QCOMPARE(hid_get_physical_descriptor(handle.get(), descriptor, 9), -1); // the system's driver has it
    }

    void a_serial_port_is_found_by_the_ids_of_its_device()
    {
        class loader : public simulated_device
        {
        public:
            using simulated_device::simulated_device;
            ~loader() override { unplug(); }
            void on_serial(const QByteArray &bytes) override { send_serial("<" + bytes + ">"); }
        };
        loader device({.name = "loader", .interfaces = {serial_interface, {}}, .ids = {0xF0A1, 0x697B}});
        char name[20] = "untouched";
        QCOMPARE(hid_Enum_ComPortName(0xF0A1, 0x697B, name), 0);
        QCOMPARE(QByteArray(name), QByteArray("untouched"));
        device.plug();
        QCOMPARE(hid_CheckComPort(0xF0A1, 0x697B), 1);
        QCOMPARE(hid_CheckComPort(0xF0A1, 0), 0); // 0 stands for itself here
        QCOMPARE(listed(list_ptr(hid_enumerate_com_device(0xF0A1, 0)).get()), QByteArray("697b/0/0 "));
        QCOMPARE(hid_Enum_ComPortName(0xF0A1, 0x697B, name), 0);
        QCOMPARE(QByteArray(name), QByteArray("/dev/ttyACM0"));

        QFile port(name);
        QVERIFY(port.open(QIODevice::ReadWrite | QIODevice::Unbuffered));
        port.write("reset");
        QCOMPARE(port.read(7), QByteArray("<reset>"));
    }

    void the_results_follow_the_conventions()
    {
        simulated_device device(mouse);
        device.plug();
        QVERIFY(!hid_open(0xF0A1, 0x2001, nullptr, 0xFF01, 1, 0)); // it is interface 1
        QVERIFY(!hid_open(0xF0A1, 0x2001, L"12", 0xFF01, 1, -1));
        const device_ptr handle(hid_open(0xF0A1, 0x2001, nullptr, 0xFF01, 1, -1));
        QVERIFY(handle);
        QVERIFY(!hid_error(handle.get()));

        quint8 report[35] = {6, 35, 1, 2, 3};
        QCOMPARE(hid_send_feature_report(handle.get(), report, 35), 35);
        quint8 answer[35] = {6};
        QCOMPARE(hid_get_feature_report(handle.get(), answer, 35), 1);
        QVERIFY(!memcmp(report, answer, 35));
        QCOMPARE(hid_write(handle.get(), report, 9), 9);
        QCOMPARE(hid_set_output_report(handle.get(), report, 9), 9);
        QCOMPARE(hid_get_input_report(handle.get(), answer, 8), 0);

        QCOMPARE(hid_set_nonblocking(nullptr, 1), 1);
        QCOMPARE(hid_set_nonblocking(handle.get(), 1), 0);
        QCOMPARE(hid_read(handle.get(), answer, 8), 0);
        device.send(QByteArray("\x03\x08pressed", 9));
        QCOMPARE(
            hid_read_timeout(handle.get(), answer, 2, 1000), 9); // the report's size, not what was copied
        QCOMPARE(answer[1], quint8(8));

        device.unplug();
        QCOMPARE(hid_read(handle.get(), answer, 8), -1);
        QCOMPARE(hid_write(handle.get(), report, 9), -1);
        QCOMPARE(hid_send_feature_report(handle.get(), report, 35), -1);
        QCOMPARE(hid_get_feature_report(handle.get(), report, 35), 0);
        const wchar_t *reason = hid_error(handle.get());
        QVERIFY(reason);
        QCOMPARE(hid_error(handle.get()), reason); // it stays where it is until the next failure
    }
};

QTEST_GUILESS_MAIN(hid_functions_test)
#include "hid_functions_test.moc"
