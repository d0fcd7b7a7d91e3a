#pragma once

#include "fwflash/updaters/routes.h"
#include "simulated/firmware/loaders.h"
#include "simulated/firmware/made_up_image.h"

#include <QProcess>
#include <QTemporaryDir>
#include <QtTest>

#include <filesystem>

constexpr int old_version = 100;

// Devices with old firmware: a product, and its partner if it is updated with one.
class firmware_desk
{
public:
    explicit firmware_desk(int type = 0, int version = old_version)
    {
        if (type)
            add(type, version);
        if (const std::optional<device_pair> pair = find_pair(type))
            add(pair->partner_of(type).type, version);
    }

    simulated_device &add(int type, int version = old_version)
    {
        const auto &models = simulated_models();
        const auto model = std::find_if(
            models.begin(), models.end(), [type](const simulated_model &one) { return one.type == type; });
        if (model == models.end())
            qFatal("product %d has no simulated model", type);
        devices.push_back(model->make(*model));
        devices.back()->set_firmware_version(version);
        devices.back()->plug();
        return *devices.back();
    }

    simulated_device &device() const { return *devices.front(); }

    void settle() const
    {
        for (const auto &device : devices)
            device->wait_until_settled();
    }

    // Pauses last as long as the devices need, however fast or slow the machine is.
    update_context context()
    {
        return {[this](int value) { maximum = value; }, [this](int value) { progress += value; },
            [this](int ms) {
                waited += ms;
                settle();
                QThread::usleep(20);
            }};
    }

    update_outcome update()
    {
        const usb_ids ids = device().ids(device().is_updating());
        const usb_address address = {ids.vendor, ids.product};
        const update_outcome outcome =
            run_update(identify(address, find_hid_paths(address).value(0)), context());
        settle();
        return outcome;
    }

    // Empty when every chip of every device holds its image, and the devices run it.
    QString find_difference() const
    {
        for (const auto &device : devices) {
            const simulated_model &model = device->model();
            const int version = global_func_c::get_firmware_ini_version(model.type);
            if (device->firmware_version() != version || device->loader()->is_active())
                return QString("%1 does not run the new firmware").arg(model.name);
            for (const QByteArray &chip : chips_of(model.type))
                if (!holds_its_image(*device, chip, version))
                    return QString("%1: %2 differs").arg(model.name, chip);
        }
        return {};
    }

    std::vector<std::unique_ptr<simulated_device>> devices;
    int maximum = 0;
    QVector<int> progress;
    qint64 waited = 0;

private:
    static QByteArrayList chips_of(int type)
    {
        using namespace product;
        const QMap<int, QByteArray> several = {{vask_emp, "FW srom"}, {ostra, "FW srom"},
            {qir_max_air_dock, "FW EXTFLASH"}, {qir_pro_air, "FW EXTFLASH ATTINY"},
            {qir_max_air, "FW EXTFLASH ATTINY BT_MD BT_APP BT_VPR"}};
        return several.value(type, "FW").split(' ');
    }

    // Radio mice take two images in turn.
    static bool holds_its_image(const simulated_device &device, const QByteArray &chip, int version)
    {
        const auto holds = [&](const QByteArray &key) {
            return device.loader()->flash(chip).startsWith(
                made_up_content(device.model().type, version, key));
        };
        return device.model().make_loader == make_radio_loader ? holds("s0") || holds("s1") : holds(chip);
    }
};

// A copy of some products' made-up firmware, which a test may spoil. The suite sees it in place of the
// build's.
class own_firmware
{
public:
    explicit own_firmware(const QSet<int> &types)
    {
        qputenv("SIMULATED_FIRMWARE", m_folder.path().toUtf8());
        const QDir made_up(SUITE_FOLDER "/../simulated/firmware/made_up");
        copy(made_up.filePath("libISPDLL.so"), m_folder.filePath("libISPDLL.so")); // beside the programs
        for (const int type : types) {
            const QString data = "data/" + global_func_c::get_alias_name(type);
            QDir(m_folder.path()).mkpath(data + "/firmware");
            for (const QString &folder : {data + "/", data + "/firmware/"})
                for (const QFileInfo &file : QDir(made_up.filePath(folder)).entryInfoList(QDir::Files))
                    copy(file, m_folder.filePath(folder + file.fileName()));
        }
    }
    ~own_firmware() { qunsetenv("SIMULATED_FIRMWARE"); }

    // A * in the name stands for anything.
    QString path(int type, const QString &name) const
    {
        const QFileInfo wanted(
            m_folder.filePath("data/" + global_func_c::get_alias_name(type) + "/firmware/" + name));
        return wanted.dir().filePath(wanted.dir().entryList({wanted.fileName()}).value(0, wanted.fileName()));
    }

    void write(int type, const QString &name, const QByteArray &content) const
    {
        QFile file(path(type, name));
        QVERIFY(file.open(QFile::WriteOnly) && file.write(content) == content.size());
    }

    void add_to_description(int type, const QByteArray &lines) const
    {
        QFile description(global_func_c::get_firmware_ini_path(type));
        QVERIFY(description.open(QFile::ReadOnly));
        write(type, "fwflash.ini", description.readAll() + lines);
    }

private:
    static void copy(const QFileInfo &file, const QString &target)
    {
        std::filesystem::copy(file.filePath().toStdString(), target.toStdString(),
            std::filesystem::copy_options::copy_symlinks);
    }

    QTemporaryDir m_folder;
};

// Firmware with images as large as real ones, whose updates last long enough to be disturbed.
class real_size_firmware
{
public:
    real_size_firmware()
    {
        made_up_size = 60 * 1024;
        const QString tools = SUITE_FOLDER "/../simulated/firmware/";
        if (QProcess::execute(tools + "make_firmware",
                {m_folder.path(), tools + "stand_ins", QString::number(made_up_size)}))
            qFatal("no firmware of real size");
        qputenv("SIMULATED_FIRMWARE", m_folder.path().toUtf8());
    }
    ~real_size_firmware()
    {
        qunsetenv("SIMULATED_FIRMWARE");
        made_up_size = m_usual_size;
    }

private:
    const int m_usual_size = made_up_size;
    QTemporaryDir m_folder;
};

// One product for each way of being updated.
inline void add_row_for_each_protocol()
{
    using namespace product;
    QTest::addColumn<int>("type");
    for (const int type : {halm_gray, marqen, pesk, vask_emp, pelto, pelto_fx, melo_120, ixu_air_headset,
             melo_200, melo_200_dongle, ixu_usb, ostra, vask_pro_air, vask_air, nuvo_sel, vask_xp_air,
             vask_xp_air_dongle, qir_max_air, kaldor2_mini_air, nuvo_air})
        QTest::newRow(qPrintable(global_func_c::get_alias_name(type))) << type;
}
