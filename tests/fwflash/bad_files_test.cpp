#include "firmware_desk.h"
#include "foundation/product_pairs.h"

using namespace product;

class bad_files_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(20);
        QLoggingCategory::setFilterRules("default.debug=false");
    }

    void bad_files_touch_no_device_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<int>("owner");
        QTest::addColumn<QString>("file");
        QTest::addColumn<int>("size"); // -1: missing
        QTest::addColumn<bool>("has_sums");
        const auto row = [](int type, const char *file, int size, bool has_sums = false, int owner = 0) {
            QTest::addRow("%d %s %d", type, file, size)
                << type << (owner ?: type) << QString(file) << size << has_sums;
        };
        for (const int type :
            {halm_gray, pelto, pelto_fx, melo_120, ixu_air_headset, melo_200, melo_200_dongle, tobu_orva,
                ostra, vask_pro_air, vask_air, nuvo_sel, vask_xp_air_dongle, qir_pro_air_dongle, nuvo_air}) {
            const QByteArray image = global_func_c::get_alias_name(type).toUtf8() + "_V*.bin";
            row(type, image, -1);
            row(type, image, 0);
            row(type, image, 2000, true);
        }
        row(halm_gray, "*.bin", 131073);
        row(pelto, "*.bin", 65536);
        row(ostra, "*.bin", 34817);
        row(vask_air, "*.bin", 65535 * 60 + 1);
        row(ixu_air_headset, "*.bin", 4000); // these show by themselves that they were cut
        row(qir_pro_air, "*ATTINY*", 800);
        row(qir_pro_air, "*EXTFLASH*", 800);
        row(qir_max_air, "*BT_VPR*", 127);
        row(vask_emp, "srom.dat", 9000);
        row(ostra, "srom.dat", -1);
        row(vask_xp_air, "*s0*", 0);
        row(nuvo_sel, "*bset*", -1);
        row(melo_120, "Command_Key.bin", -1);
        row(melo_120, "../libUSBCmdLib.so", -1);
        row(pelto, "../../../libISPDLL.so", -1);
        row(melo_200_dongle, "libDongle_DFU.so", -1);
        row(vask_pro_air, "libFWUpdater.so", -1);
        row(nuvo_sel, "libPXICtrl3318.so", -1);
        row(tobu_orva, "tobu_orva_fw_update64V2", -1);
        row(zinth_pro_air, "mcumgr", -1, false, zinth_pro_air_dongle);
        row(kaldor2_mini_air, "*.zip", 0, false,
            kaldor2_mini_air_dongle); // of the one that would come second
        row(kaldor2_mini_air, "nrfutil", -1);
    }
    void bad_files_touch_no_device()
    {
        QFETCH(int, type);
        QFETCH(int, owner);
        QFETCH(QString, file);
        QFETCH(int, size);
        QFETCH(bool, has_sums);
        const own_firmware firmware({type, get_partner(type) ?: type});
        QVERIFY(find_route(owner).make(owner, {})); // whole, the copy is taken
        const QString path = firmware.path(owner, file);
        QVERIFY(size < 0 ? QFile::remove(path) : QFile::resize(path, size));
        QVERIFY(has_sums || QFile::remove(firmware.path(owner, "SHA256SUMS")));
        firmware_desk desk(type);
        QCOMPARE(desk.update(), update_outcome::bad_files);
        for (const auto &device : desk.devices)
            QCOMPARE(device->loader()->transfers(), 0);
    }

    // Only the boot loader knows how much fits.
    void an_image_too_large_for_the_chip_leaves_the_old_firmware_running()
    {
        for (const int type : {melo_120, pelto_fx}) {
            const own_firmware firmware({type});
            QVERIFY(QFile::resize(firmware.path(type, "*_V*.bin"), 0xFC01)
                && QFile::remove(firmware.path(type, "SHA256SUMS")));
            firmware_desk desk(type);
            QCOMPARE(desk.update(), update_outcome::failed);
            QVERIFY(!desk.device().is_updating());
            QCOMPARE(desk.device().firmware_version(), old_version);
        }
    }
};

QTEST_GUILESS_MAIN(bad_files_test)
#include "bad_files_test.moc"
