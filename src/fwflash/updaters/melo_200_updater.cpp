// The Melo 200 on its cable. Its boot loader takes feature reports of 64 bytes without an id: one that names
// the size, then the bare image, then a question for the sum. An empty download makes the image the valid
// one.

#include "fwflash/updaters/updaters.h"

namespace
{
enum command { tell_sum = 0x22, start_firmware = 0x33, change_mode = 0x44 };
constexpr int piece_size = 64;

void log(const QString &text)
{
    write_log(text, false);
}

class melo_200_updater_c final : public updater
{
public:
    melo_200_updater_c(int type, const update_context &context)
        : updater(type, context)
        , m_image(read_image(m_files.main_image(), "Open Melo 200 firmware image failed"))
        , m_sum(quint16(sum_of(m_image)))
    {
        log(QString("Melo 200 firmware image size = %1, Checksum = %2")
                .arg(m_image.size())
                .arg(m_sum, 0, 16));
    }

    void firmware_update(const update_target &device) override
    {
        m_progress.start(100);
        log("Prepare to write Melo 200 firmware image");
        const usb_address loader = boot_loader_address(m_type);
        if (!device.in_boot_loader)
            enter_boot_loader(device.address, loader);
        m_device = open_handle(loader.vendor, loader.product, 1, 0x000C, -1);
        require(bool(m_device), "Open Melo 200 ISP handle failed");
        require(download() || download(), "Melo 200 firmware update failed.");
        close_download();
        start_application();
    }

private:
    void enter_boot_loader(usb_address application, usb_address loader)
    {
        log("Melo 200 in AP mode, reset to ISP mode");
        hid_port mouse = open_control_handle(application.vendor, application.product);
        require(mouse.send_feature(padded(to_bytes({8, change_mode}), 22)),
            "Melo 200 reset to ISP mode command failed");
        pause(50);
        require(m_progress.wait_for(loader, 100, 500), "Melo 200 reset to ISP mode time out");
        pause(2000);
    }

    // False when the mouse has another sum or takes no more data. One whose updater has crashed still waits
    // for the rest of the old image, and takes the start of the new one for that.
    bool download()
    {
        require(announce(m_image.size() + piece_size), "Send firmware start command failed.");
        pause(25 * (m_image.size() / 512) + 25); // it erases
        for (int offset = 0; offset < m_image.size(); offset += piece_size) {
            for (int sends = 1; !send(m_image.mid(offset, piece_size)); ++sends) {
                if (sends > 500 || !is_attached(boot_loader_address(m_type))) {
                    log(QString("Melo 200 firmware failed, stop at byte %1, progress = %2")
                            .arg(offset)
                            .arg(percent(offset)));
                    return false;
                }
                pause(8);
            }
            m_progress.set(percent(offset + piece_size));
        }
        read();
        log("Firmware image write finish, prepare check Check sum.");
        pause(50);

        const QByteArray answer = ask_sum() ? read() : QByteArray();
        require(!answer.isEmpty(), "Melo 200 does not tell its check sum.");
        const quint32 sum = number_at(answer, 1) << 8 | number_at(answer, 2);
        log(sum == m_sum
                ? "Check sum correct!"
                : QString(
                    "Check sum not equal, Plexa check sum = %1, firmware check sum = %2, try to re-update!")
                      .arg(m_sum, 0, 16)
                      .arg(sum, 0, 16));
        return sum == m_sum;
    }

    void close_download()
    {
        pause(50);
        require(announce(0), "Send firmware start command failed. Second rund.");
        pause(50);
        require(send({}), "Send empty image data failed.");
        pause(50);
        read();
        pause(50);
        if (ask_sum()) {
            pause(50);
            read();
        }
        pause(200);
    }

    void start_application()
    {
        log("Prepare reset to AP mode.");
        require(send(to_bytes({change_mode})), "Send reset_to_ap mode command failed");
        pause(50);
        require(m_progress.wait_for(application_address(m_type), 100, 500), "Reset to AP mode timeout!");
        log("Reset to AP mode success.");
    }

    bool announce(int size) { return send(to_bytes({start_firmware, 0, 0, 0}) + big_endian(size, 3)); }
    bool ask_sum() { return send(to_bytes({tell_sum, 0, 0, 0, 0, 0, 2})); }
    bool send(const QByteArray &content) { return m_device.send_feature('\0' + padded(content, piece_size)); }
    QByteArray read() { return m_device.get_feature(0, piece_size + 1); }
    int percent(int offset) const { return qMin(offset, m_image.size()) * 100 / m_image.size(); }

    const QByteArray m_image;
    const quint16 m_sum;
    hid_port m_device;
};
} // namespace

std::unique_ptr<updater> make_melo_200_updater(int type, const update_context &context)
{
    return std::make_unique<melo_200_updater_c>(type, context);
}
