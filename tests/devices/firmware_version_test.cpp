#include "contracts/monitor_device.h"
#include "devices/base/device_worker.h"
#include "devices/base/firmware_version.h"
#include "devices/base/product_table.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "platform/clock.h"
#include "simulated/simulated_device.h"

#include <QtTest>

using namespace product;

namespace
{
constexpr auto in = report_kind::input;
constexpr auto out = report_kind::output;
constexpr auto feature = report_kind::feature;

QByteArray hex(const char *text)
{
    return QByteArray::fromHex(text);
}

// Answers requests by their first bytes: in place of the feature report, or with an input report.
struct script {
    QMap<QByteArray, QByteArray> features; // asked for by the id alone when the request is one byte
    QMap<QByteArray, QByteArray> inputs;
};

class scripted_device final : public simulated_device
{
public:
    scripted_device(const simulated_model &model, const script &replies)
        : simulated_device(model)
        , m_replies(replies)
    {
    }
    ~scripted_device() override { unplug(); }

protected:
    bool on_set_feature(int, const QByteArray &report) override
    {
        for (auto reply = m_replies.features.begin(); reply != m_replies.features.end(); ++reply)
            if (reply.key().size() > 1 && report.startsWith(reply.key()))
                m_answer = reply.value();
        return answer_by_input(report);
    }
    bool on_output(int, const QByteArray &report) override { return answer_by_input(report); }
    QByteArray on_get_feature(int, quint8 id, int size) override
    {
        const QByteArray answer = m_answer.isEmpty() ? m_replies.features.value(QByteArray(1, char(id)))
                                                     : std::exchange(m_answer, {});
        return answer.isEmpty() ? answer : answer.leftJustified(size, 0, true);
    }
    QByteArray on_get_input(int, quint8 id, int size) override
    {
        return m_replies.features.value(QByteArray(1, char(id))).leftJustified(size, 0, true);
    }

private:
    bool answer_by_input(const QByteArray &report)
    {
        for (auto reply = m_replies.inputs.begin(); reply != m_replies.inputs.end(); ++reply)
            if (report.startsWith(reply.key()))
                for (int answers = report[0] == char(8) ? 2 : 1; answers > 0; --answers) // it says yes first
                    send(reply.value());
        return true;
    }

    const script m_replies;
    QByteArray m_answer;
};

struct asked_product {
    const char *name;
    int type;
    std::vector<simulated_interface> interfaces;
    script replies;
    fw_info_t expected; // no version: the query fails
};

const simulated_interface none;

const asked_product products[] = {
    {"kaldor tkl pro", kaldor_tkl_pro, {none, {{0xFF01, 1, {{feature, 9, 9}}}, {0xFF02, 1, {{in, 3, 8}}}}},
        {{{"\x09", hex("09 09 69 07 00 00 05")}}}, {105, 7, 5}},
    {"kaldor", kaldor, {{{0x000B, 0, {{feature, 15, 8}}}, {0x000A, 0, {{in, 3, 5}}}}},
        {{{"\x0F", hex("0F 08 69 02 00 00 03 85")}}}, {105, 2, 3}},
    {"kaldor, damaged", kaldor, {{{0x000B, 0, {{feature, 15, 8}}}, {0x000A, 0, {{in, 3, 5}}}}},
        {{{"\x0F", hex("0F 08 69 02 00 00 03 86")}}}, {0, 0, 3}},
    {"pelto", pelto, {none, none, {{0xFF01, 1, {{feature, 0, 9}}}}},
        {{{hex("00 85"), hex("00 85 04")}, {hex("00 80"), hex("00 80 01 05")}}}, {105, 0, 4}},
    {"vask nuvo se", vask_nuvo_se,
        {none, none, none, {{0xFF01, 1, {{feature, 0, 9}}}, {0x000A, 0, {{in, 0, 9}}}}},
        {{{hex("00 80"), hex("00 80 01 12")}}}, {112, 0, 0}},
    {"zinth", zinth_pro_air, {none, none, {{0xFF03, 0xFF00, {{feature, 6, 30}, {in, 6, 30}}}}},
        {{{hex("06 00 35 07"), hex("06 00 35 01 00 09 00 00 00 00 00 00 0A 00 05")}}}, {105, 9, 0}},
    {"kaldor2 mini air receiver", kaldor2_mini_air_dongle,
        {none, {{0x00FF, 1, {{in, 7, 64}}}}, {{0xFF00, 0, {{feature, 7, 64}}}}},
        {{{hex("07 04 38 01 40"), hex("07 00 00 05 01")}}}, {105, 0, 0}},
    {"kaldor2 mini air", kaldor2_mini_air,
        {none, {{0x00FF, 1, {{in, 7, 64}}}}, {{0xFF00, 0, {{feature, 7, 64}}}}},
        {{}, {{hex("07 03 52 81"), hex("07 09 52 81 05 01")}}}, {105, 0, 0}},
    {"melo 200", melo_200, {none, none, {{0xFF01, 1, {{feature, 8, 22}}}, {0xFF00, 0, {{in, 7, 22}}}}},
        {{}, {{hex("08 03 52 00"), hex("07 06 52 00 05 01")}}}, {105, 0, 0}},
    {"melo 200 dongle", melo_200_dongle,
        {none, none, {{0xFF01, 1, {{feature, 8, 22}}}, {0xFF00, 0, {{in, 7, 22}}}}},
        {{}, {{hex("08 03 53 00"), hex("07 06 53 00 05 01")}}}, {105, 0, 0}},
    {"nuvo air receiver", nuvo_air_dongle,
        {none, {{0xFF00, 1, {{feature, 3, 64}}}}, {{0xFF02, 1, {{in, 3, 64}}}}},
        {{{hex("03 D7 82 0B"), hex("03 82 00 00")}, {hex("03 3C 82 3A"), hex("03 82 00 00 00 05 01")}}},
        {105, 0, 0}},
    {"ixu air dongle", ixu_air_dongle, {{{0xFF00, 1, {{in, 0, 65}, {out, 0, 65}}}}},
        {{}, {{hex("00 82 04 06"), hex("00 82 84 06 00 00 00 01 00 05")}}}, {105, 0, 0}},
    {"vask pro receiver", vask_pro_dongle, {none, none, {{0xFF00, 1, {{in, 0, 65}, {out, 0, 65}}}}},
        {{}, {{hex("00 90"), hex("00 90 00 01 00 00 02 03") + QByteArray(23, 0) + hex("01 05")}}},
        {105, 203, 0}},
    {"qir", qir_max_air, {{{0xFF00, 1, {{in, 0, 65}, {out, 0, 65}}}}},
        {{}, {{hex("00 0B 11"), hex("00 0B 11 31 30 35")}}}, {105, 0, 0}},
    {"ixu", ixu_usb, {none, none, none, {{0x000C, 1, {{in, 0xA1, 16}, {out, 0xA1, 16}}}}},
        {{{"\xA1", hex("A1 00 00 00 01 05")}}}, {105, 0, 0}},
    {"pad", orva_pad, {{{0xFF01, 1, {{feature, 1, 5}}}}, none}, {{{"\x01", hex("01 01 05")}}}, {105, 0, 0}},
    {"tobu", tobu_orva, {none, none, none, {{0x000C, 1, {{feature, 1, 5}}}}}, {}, {123, 0, 0}},
};
} // namespace

class firmware_version_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(10);
    }

    void every_kind_of_product_tells_its_version_data()
    {
        QTest::addColumn<int>("row");
        for (size_t row = 0; row < std::size(products); ++row)
            QTest::newRow(products[row].name) << int(row);
    }

    void every_kind_of_product_tells_its_version()
    {
        QFETCH(int, row);
        const asked_product &asked = products[row];
        simulated_model model{.name = asked.name, .type = asked.type, .interfaces = asked.interfaces};
        model.release = 0x0123;
        model.ids = {maker_vendor_id, global_func_c::get_pid(asked.type)};
        scripted_device device(model, asked.replies);
        device.plug();

        device_worker worker;
        std::optional<fw_info_t> told;
        worker.run(
            [&asked, product = model.ids.product](device_link &link) {
                fw_info_t info;
                if (link.open(maker_vendor_id, product, get_product_traits(asked.type).has_input))
                    get_firmware_version(link, asked.type, info);
                return info;
            },
            [&told](const fw_info_t &info) { told = info; });
        QTRY_VERIFY_WITH_TIMEOUT(told, 10000);
        QCOMPARE(told->mcu_ver, asked.expected.mcu_ver);
        QCOMPARE(told->dfu_ver, asked.expected.dfu_ver);
        QCOMPARE(told->language_region, asked.expected.language_region);
    }
};

QTEST_MAIN(firmware_version_test)
#include "firmware_version_test.moc"
