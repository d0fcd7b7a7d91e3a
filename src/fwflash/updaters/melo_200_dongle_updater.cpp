// The Melo 200's receiver. The vendor's library writes it on a thread of its own, whose result is 0 for
// success.

#include "fwflash/updaters/updaters.h"
#include "fwflash/updaters/vendor_library.h"

#include <set>

#include <pthread.h>

namespace
{
class melo_200_dongle_updater_c final : public updater
{
public:
    melo_200_dongle_updater_c(int type, const update_context &context)
        : updater(type, context)
        , m_its_helpers{load("tiCom.dll"), load("tiLoader.dll"), load("AfxDLL.dll")}
        , m_library(m_files.folder() + "Dongle_DFU.dll", "Melo 200 dongle Firmware update",
              {"DFU_Start", "DFU_GetProcessCount"})
    {
        read_image(m_files.main_image());
    }

    void firmware_update(const update_target &) override
    {
        m_progress.start(100);
        write_log("Prepare to write Melo 200 dongle firmware image, file location : " + m_files.main_image(),
            false);
        const pthread_t thread = m_library.call<pthread_t>("DFU_Start", keep(m_files.main_image()));
        require(thread, "Melo 200 dongle DFU start function failed.");
        require(follow(thread), "Melo 200 dongle firmware update failed.");
        write_log("Melo 200 dongle firmware update success.", false);
        m_progress.set(100);
    }

private:
    // The thread may outlive the update, and reads the path when it likes.
    static const char16_t *keep(const QString &path)
    {
        static auto &kept = *new std::set<std::u16string>;
        return kept.insert(path.toStdU16String()).first->c_str();
    }

    loaded_library load(const char *name) const
    {
        return loaded_library(native_file_name(m_files.folder() + name));
    }

    bool follow(pthread_t thread)
    {
        constexpr int no_value = 255;
        void *result = nullptr;
        for (qint64 last_change = now_ms(); pthread_tryjoin_np(thread, &result) != 0; pause(100)) {
            const int count = m_library.call("DFU_GetProcessCount");
            const int percent = count == no_value ? 0 : count;
            if (percent != m_progress.value())
                last_change = now_ms();
            m_progress.set(percent);
            if (now_ms() - last_change > longest_silence) {
                pthread_detach(thread);
                m_library.abandon();
                return false;
            }
        }
        return !result;
    }

    const loaded_library m_its_helpers[3];
    vendor_library m_library;
};
} // namespace

std::unique_ptr<updater> make_melo_200_dongle_updater(int type, const update_context &context)
{
    return std::make_unique<melo_200_dongle_updater_c>(type, context);
}
