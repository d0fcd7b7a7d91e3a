#include "dormant/fwflash/callback_updater.h"

#include "fwflash/updaters/vendor_library.h"

#include <QDir>
#include <QScopeGuard>

namespace
{
struct library_row {
    QString file; // below the product's data folder
    QString tag; // the log's words
    QString log_prefix;
    QString failure_prefix;
    QString copy_folder = {}; // when the library wants the image in a place of the user's
    bool names_the_image = true; // else the library finds its images in the folder
};

// The callbacks carry no context and come on any thread.
struct {
    std::atomic<const library_row *> row;
    std::atomic<int> progress;
    std::atomic<int> result;
    std::atomic<bool> is_done;
} running;

void log_callback(int, const char *text)
{
    if (const library_row *row = running.row)
        write_log(row->log_prefix + QString::fromLocal8Bit(text));
}

void result_callback(int, int kind, int value)
{
    enum { progress, result };
    if (kind == progress)
        running.progress = value;
    if (kind == result) {
        running.result = value;
        running.is_done = true;
    }
}

class callback_updater_c final : public updater
{
public:
    callback_updater_c(int type, const update_context &context, const library_row &row)
        : updater(type, context)
        , m_row(row)
        , m_library(global_func_c::get_product_data_path(type) + row.file, row.tag,
              {"StartFWUpdate", "SetLogCallBack"})
    {
        if (row.names_the_image)
            read_image(m_files.main_image());
        else
            require(m_files.is_complete(), row.tag + " : an image is missing");
    }

    ~callback_updater_c() override
    {
        if (!m_row.copy_folder.isEmpty() && QDir(m_row.copy_folder).exists()
            && QDir(m_row.copy_folder).removeRecursively())
            write_log("Remove folder : " + m_row.copy_folder);
    }

    void firmware_update(const update_target &device) override
    {
        write_log("Prepare to update " + global_func_c::get_alias_name(m_type));
        m_progress.start(100);
        const QByteArray image = QFile::encodeName(prepare_image());
        const QByteArray folder = QFile::encodeName(QDir::cleanPath(m_files.folder()));
        write_log("Fw file : " + image);
        write_log("Fw path : " + folder);

        running.row = &m_row;
        running.progress = 0;
        running.is_done = false;
        const auto stop_listening = qScopeGuard([] { running.row = nullptr; });
        const int product = device.address.product;
        m_library.call<int>("SetLogCallBack", product, &log_callback);
        m_library.call<void>(
            "StartFWUpdate", product, image.constData(), folder.constData(), &result_callback);
        await_result();
        require(running.result == 1, m_row.failure_prefix + QString::number(running.result));
        m_progress.set(100);
    }

private:
    QString prepare_image() const
    {
        if (m_row.copy_folder.isEmpty())
            return m_row.names_the_image ? m_files.main_image() : QString();
        write_log("Try to copy bin file to Roaming folder...");
        const QString copy = m_row.copy_folder + "/" + QFileInfo(m_files.main_image()).fileName();
        if (!QDir(m_row.copy_folder).exists() && QDir().mkpath(m_row.copy_folder))
            write_log("Create folder : " + m_row.copy_folder);
        QFile::remove(copy); // a run that was cut short may have left half of one
        require(QFile::copy(m_files.main_image(), copy), "can not write " + copy);
        write_log("Copy bin file : " + copy);
        return copy;
    }

    void await_result()
    {
        for (qint64 last_change = now_ms(); !running.is_done; pause(10)) {
            QCoreApplication::processEvents();
            if (running.progress != m_progress.value())
                last_change = now_ms();
            m_progress.set(running.progress);
            if (now_ms() - last_change > longest_silence) {
                m_library.abandon();
                throw firmware_failure{m_row.tag + " : no result"};
            }
        }
    }

    const library_row m_row;
    vendor_library m_library;
};

std::unique_ptr<updater> make_zirco(int type, const update_context &context, bool names_the_image)
{
    const bool is_headset = type == product::qir_max_air || type == product::qir_max_air_dock;
    return std::make_unique<callback_updater_c>(type, context,
        library_row{is_headset ? "firmware/headset_x86.dll" : "nordic_x86.dll",
            global_func_c::get_alias_name(type) + " Firmware update",
            "LogCallBack:", "Update failed result report : ", {}, names_the_image});
}
} // namespace

std::unique_ptr<updater> make_vask_xp_air_updater(int type, const update_context &context)
{
    const QString copies =
        type == product::vask_xp_air_dongle ? global_func_c::get_user_data_path() + "VaskXpAir" : QString();
    return std::make_unique<callback_updater_c>(type, context,
        library_row{"nordic_x86.dll", "Vask Xp Air Firmware update",
            "Vask Xp Air Log:", "Vask Xp Air update failed result report : ", copies});
}

std::unique_ptr<updater> make_zirco_updater(int type, const update_context &context)
{
    return make_zirco(type, context, true);
}

std::unique_ptr<updater> make_zirco_pair_updater(int type, const update_context &context)
{
    return make_zirco(type, context, false);
}
