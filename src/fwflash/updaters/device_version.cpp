#include "fwflash/updaters/device_version.h"

#include "devices/base/product_table.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "platform/clock.h"

namespace
{
// A link for one question: nobody listens to it, and it waits on the caller's thread.
class blocking_link final : public device_link
{
public:
    bool pause(int ms) override { return sleep_ms(ms) == 0; }
    void tell(std::function<void()>) override { }
    void listen(hid_device *, report_handler, int) override { }

    QByteArray read(hid_device *source, int limit) override
    {
        unsigned char report[65];
        const int size = source ? hid_read_timeout(source, report, sizeof report, real_ms(limit)) : 0;
        return QByteArray(reinterpret_cast<char *>(report), qMax(size, 0));
    }

protected:
    void pass_on(hid_device *, const QByteArray &) override { }
};
} // namespace

std::optional<fw_info_t> ask_version(int type)
{
    blocking_link device;
    device.open(maker_vendor_id, global_func_c::get_pid(type), get_product_traits(type).has_input);
    fw_info_t version;
    return get_firmware_version(device, type, version) ? std::optional(version) : std::nullopt;
}
