#include "gui/lighting/lighting_kernels.h"

#include "contracts/ctrl_center_kernel.h"
#include "contracts/ipc.h"
#include "contracts/lighting.h"
#include "contracts/lighting_system.h"
#include "contracts/partner_devices.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/share_memory.h"
#include "gui/lighting/feature_form.h"
#include "gui/lighting/feature_switches.h"
#include "gui/lighting/global_settings_form.h"
#include "gui/lighting/supported_products_form.h"
#include "kit/local_kernel.h"
#include "persistence/stream.h"
#include "platform/processes.h"

namespace
{
using shared_switches = std::shared_ptr<feature_switches>;

class orva_kernel final : public local_kernel, public orva_kernel_i
{
public:
    explicit orva_kernel(const shared_switches &switches)
        : local_kernel(product::gui_lighting)
        , m_switches(switches)
    {
        constexpr int text_global_settings = 351, text_supported_products = 3260;
        add_page(10, text_global_settings, [switches] { return new global_settings_form(*switches); });
        add_page(11, text_supported_products, [] { return new supported_products_form; });
        QObject::connect(switches.get(), &feature_switches::changed, &m_life, [this](int feature) {
            if (feature == product::gui_lighting)
                m_listeners.notify(&orva_kernel_listener_i::on_enabled_changed, is_enabled());
        });
    }

    void *query_interface(const guid &id) override
    {
        return find_interface<product_kernel_i, listener_mgr_i, orva_kernel_i>(this, id);
    }
    void release() override { delete this; }
    bool is_enabled() override { return m_switches->is_on(product::gui_lighting); }
    void set_enabled(bool is_on) override { m_switches->set(product::gui_lighting, is_on); }

    bool apply() override
    {
        m_switches->store_lighting();
        return false;
    }

    void on_monitor_record(const ipc_data_s *record) override
    {
        qint32 brightness = 0;
        if (record->command != MSC_GET_BACK_LIGHT || !read_all(read_share_memory(record->text()), brightness))
            return;
        if (orva_effect_controller_i *effects =
                get_ctrl_center() ? get_ctrl_center()->get_effect_controller() : nullptr)
            effects->set_brightness(brightness);
        m_listeners.notify(&orva_kernel_listener_i::on_brightness_changed, brightness);
    }

private:
    const shared_switches m_switches;
    QObject m_life;
};

// A product that is nothing but a switch.
class feature_kernel : public local_kernel
{
public:
    feature_kernel(const feature_row &row, const shared_switches &switches)
        : local_kernel(row.type)
    {
        add_page(0, row.title, [&row, switches] { return new feature_form(row, *switches); });
    }
};

// The kernel of the sync page also knows the devices that the other programs share.
class sync_kernel final : public feature_kernel, public parl_fx_kernel_i
{
public:
    using feature_kernel::feature_kernel;

    void *query_interface(const guid &id) override
    {
        return find_interface<product_kernel_i, listener_mgr_i, parl_fx_kernel_i>(this, id);
    }
    void release() override { delete this; }

    int device_count() override { return int(m_devices.size()); }
    quint16 device_pid(int index) override { return device_at(index) ? device_at(index)->product_id : 1; }
    const parl_device_info_t *device_at(int index) override
    {
        return index >= 0 && index < device_count() ? &std::next(m_devices.begin(), index)->second : nullptr;
    }
    const parl_device_info_t *find_device(quint16 product_id) override
    {
        const auto found = m_devices.find(key_of(maker_vendor_id, product_id));
        return found == m_devices.end() ? nullptr : &found->second;
    }

    QString put_share_memory(QBuffer *data) override
    {
        return m_pool.share("PLEXA" + global_func_c::get_alias_name(product::parl), data->data());
    }

    void on_monitor_record(const ipc_data_s *record) override
    {
        const QByteArray data = read_share_memory(record->text());
        if (record->command == MSC_VEXLOR_PARL_DEVICE_ADD)
            store(data, &parl_fx_kernel_listener_i::on_device_added);
        else if (record->command == MSC_VEXLOR_PARL_DEVICE_MODIFY)
            store(data, &parl_fx_kernel_listener_i::on_device_modified);
        else if (record->command == MSC_VEXLOR_PARL_DEVICE_REMOVE)
            remove(data);
    }

private:
    static quint32 key_of(quint16 vendor_id, quint16 product_id)
    {
        return quint32(product_id) << 16 | vendor_id;
    }

    void store(const QByteArray &data, void (parl_fx_kernel_listener_i::*news)(quint16))
    {
        QMap<int, parl_device_info_t> devices;
        if (!read_all(data, devices))
            return;
        for (const auto &[key, device] :
            std::map<quint32, parl_device_info_t>(devices.keyValueBegin(), devices.keyValueEnd())) {
            m_devices[key] = device;
            m_listeners.notify(news, quint16(device.product_id));
        }
    }

    void remove(const QByteArray &data)
    {
        parl_device_info_t device{};
        read_all(data, device);
        const quint32 key = key_of(device.vendor_id, device.product_id);
        if (!m_devices.contains(key))
            return;
        m_listeners.notify(&parl_fx_kernel_listener_i::on_device_removed, quint16(device.product_id));
        m_devices.erase(key);
    }

    std::map<quint32, parl_device_info_t> m_devices;
    share_memory_pool_c m_pool;
};
} // namespace

std::vector<component_ptr<product_kernel_i>> make_lighting_kernels()
{
    const auto switches = std::make_shared<feature_switches>();
    std::vector<component_ptr<product_kernel_i>> kernels;
    if (is_wow64())
        kernels.emplace_back(new feature_kernel(alien_fx_feature, switches));
    kernels.emplace_back(new sync_kernel(sync_feature, switches));
    kernels.emplace_back(new orva_kernel(switches));
    return kernels;
}
