// The Pelto. One feature report sends it into its chip's boot loader; the vendor's library does the rest,
// step by step.

#include "foundation/system_helpers.h"
#include "fwflash/updaters/updaters.h"
#include "fwflash/updaters/vendor_library.h"

#include <future>

namespace
{
constexpr int longest_image = 0xFFFF; // the library counts its bytes in 16 bits
const QByteArray activation_guard = QByteArray::fromHex("AA 55 50 4C 54 55 AA");

struct mcu_info {
    quint32 size = sizeof(mcu_info);
    quint32 page_size = 0; // the library counts pages with it
    quint32 max_program_page = 0;
    quint32 max_lock_page = 0;
    quint32 boot_loader_size = 0;
    char name[16] = {};
};

void check(bool condition, const char *step)
{
    require(condition, QString("Pelto update : %1 failed").arg(step));
}

class pelto_updater_c final : public updater
{
public:
    pelto_updater_c(int type, const update_context &context)
        : updater(type, context)
        , m_image(read_image(m_files.main_image(), "Pelto update : load bin file error. ", longest_image))
        , m_library(get_app_dir() + "ISPDLL.dll", "Pelto update",
              {"ConnectToBootloader", "LoadProgdata", "GetChksum", "GetMCUInfo", "ExecuteProgramFrom",
                  "EraseByPage", "PartialProgram", "GetTransProgress", "VerifyByPage", "LockAll",
                  "SwitchToUserProgram", "DisConnectBootloader"})
    {
    }

    void firmware_update(const update_target &device) override
    {
        m_progress.start(112);
        reach(1);
        if (!device.in_boot_loader)
            enter_boot_loader(device.address);
        check(m_library.call("ConnectToBootloader") == 0, "ConnectToBootloader 2");
        const quint16 length = load_image();
        const quint16 pages = ask_page_count();
        reach(7);
        check(m_library.call("ExecuteProgramFrom", 0) == 0, "ExecuteProgramFrom");
        check(m_library.call("EraseByPage", 0, pages, 0) == 0, "EraseByPage");
        reach(9);
        program(length);
        check(m_library.call("VerifyByPage", 0, pages, 0) != -1, "VerifyByPage");
        start_application();
    }

private:
    void enter_boot_loader(usb_address address)
    {
        constexpr int activate = 0x0F, is_active = 0x8F;
        hid_port keyboard = open_control_handle(address.vendor, address.product);
        keyboard.send_feature(to_bytes({0, activate}) + activation_guard + '\0');
        write_log("Send ActiveISPBootLoader cmd to pelto", false);
        reach(2);
        keyboard.send_feature(padded(to_bytes({0, is_active}), 9));
        const quint32 status = number_at(keyboard.get_feature(0, 9), 2);
        write_log(QString("GetActiveISPBootLoaderStatus %1").arg(status), false);
        check(status == 0xFF, "Set ISP");
        m_progress.set(3);
        pause(2000);
        m_progress.wait_for(boot_loader_address(m_type), 20, 1000);
    }

    quint16 load_image()
    {
        m_progress.set(4);
        quint32 places[3] = {};
        quint16 lengths[3] = {};
        check(m_library.call("LoadProgdata", m_image.constData(), m_image.size(), &places[0], &lengths[0],
                  &places[1], &lengths[1], &places[2], &lengths[2])
                == 0,
            "LoadProgdata.");
        reach(5);
        const int sum = m_library.call("GetChksum", 1);
        check(sum != -1, "GetChksum");
        write_log(QString("Pelto update : GetChksum = %1").arg(sum));
        return lengths[0];
    }

    quint16 ask_page_count()
    {
        reach(6);
        mcu_info info;
        check(m_library.call<bool>("GetMCUInfo", static_cast<void *>(&info)), "GetMCUInfo");
        write_log(QString::asprintf(
            "        Pelto update : [MCUInfo] Size: %u, PageSize: %u, MaxProgramPage: %u,         "
            "MaxLockPage: %u, BootloaderSize: %u, MCU NAME: %.16s    ",
            info.size, info.page_size, info.max_program_page, info.max_lock_page, info.boot_loader_size,
            info.name));
        return quint16(info.page_size);
    }

    // The library's call must have returned before anything is let go; the future sees to that.
    void program(quint16 length)
    {
        std::future<int> result =
            std::async(std::launch::async, [&] { return m_library.call("PartialProgram", 0, length); });
        pause(50);
        for (int stalls = 0;; pause(200)) {
            const int now = 11 + m_library.call("GetTransProgress");
            stalls = now == m_progress.value() ? stalls + 1 : 0;
            m_progress.set(now);
            if (now >= 111)
                break;
            if (stalls > 20) {
                require(is_attached(boot_loader_address(m_type)), "Pelto update : Device disconnected.");
                break;
            }
        }
        pause(50);
        require(result.get() != -1, "Pelto update : program failed.");
    }

    void start_application()
    {
        check(m_library.call("ExecuteProgramFrom", 2) == 0, "ExecuteProgramFrom");
        pause(50);
        check(m_library.call<bool>("LockAll"), "LockAll");
        reach(111);
        m_library.call<void>("SwitchToUserProgram");
        pause(50);
        check(m_library.call("DisConnectBootloader") == 0, "DisConnectBootloader");
        reach(112);
    }

    void reach(int value)
    {
        m_progress.set(value);
        pause(50);
    }

    const QByteArray m_image;
    const vendor_library m_library;
};
} // namespace

std::unique_ptr<updater> make_pelto_updater(int type, const update_context &context)
{
    return std::make_unique<pelto_updater_c>(type, context);
}
