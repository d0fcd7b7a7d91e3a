#pragma once

#include "platform/hid_bus.h"
#include "simulated/firmware/made_up_image.h"
#include "simulated/firmware/vendor_wire.h"

#include <condition_variable>

#define EXPORTED extern "C" Q_DECL_EXPORT

// How the stand-ins of the vendors' libraries and programs reach a twin: through its simulated nodes, as the
// real ones reach hardware.
class vendor_link
{
public:
    using progress = std::function<void(int percent)>;

    vendor_link() = default;
    ~vendor_link() { close(); }
    Q_DISABLE_COPY(vendor_link)

    bool open(usb_ids ids); // its first HID interface, or its serial port
    bool open_port(const QByteArray &name);
    void close();

    bool tell(vendor_wire::command command, int first = 0, int second = 0, const QByteArray &data = {});
    std::optional<QByteArray> ask(
        vendor_wire::command command, int first = 0, int second = 0, const QByteArray &data = {});
    bool write(int address, const QByteArray &bytes, const progress &show);
    bool compare(int address, const QByteArray &bytes, const progress &show);

    bool reach_boot_loader(const QByteArray &image); // of the device that the image is for
    bool replace_firmware(const QByteArray &image, const progress &show); // without starting it
    bool update(const QByteArray &image, const progress &show); // all of it

private:
    QByteArray exchange(const QByteArray &request);

    std::unique_ptr<hid_handle> m_device;
    int m_port = -1;
};

QByteArray read_file(const QString &path);

// The progress of a transfer that runs on another thread than the one that asks. Asking waits for news, so
// that a test's fast clock does not take a slow machine for a transfer that stands still.
class transfer_meter
{
public:
    bool measure(const std::function<bool(const vendor_link::progress &)> &transfer);
    int read();

private:
    void set(int percent);

    std::mutex m_mutex;
    std::condition_variable m_changed;
    int m_percent = 0;
    int m_told = 0;
};
