#include "contracts/ctrl_center_kernel.h"
#include "contracts/ipc.h"
#include "contracts/popups.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "foundation/siblings.h"
#include "foundation/ui_text.h"
#include "kit/host.h"
#include "modules/product_pages/setting_panel.h"
#include "products/base/wireless_rows.h"

#include <QTimer>

namespace
{
// The form on show. The receiver of a Kaldor II Mini Air starts anew to pair. That takes the panel away for a
// moment, and is no reason to send the command again.
struct : wireless_pair_client_i {
    void *query_interface(const guid &) override { return nullptr; }
    void release() override { }
    void on_dongle_connected() override
    {
        ctrl_center_kernel_i *center = get_ctrl_center();
        if (center && !std::exchange(has_begun, true))
            center->send_to_monitor(quint16(type), CSC_BLUETOOTH_PAIR, {});
    }

    wireless_pair_fm_i *form = nullptr;
    int type = 0;
    bool has_begun = false;
    bool is_unit_away = false;
} pairing;

// Makes a receiver look for its unit. The form closes by itself when a unit that was away has come.
class pairing_panel final : public setting_panel
{
public:
    explicit pairing_panel(panel_parts parts)
        : setting_panel(std::move(parts))
    {
        plain_box box = row().box;
        box.rows = {{.kind = plain_row::button,
            .name = "bt_pair",
            .text = wireless_text::pair,
            .act = [this](product_kernel_i &) { QTimer::singleShot(0, &m_life, [this] { pair(); }); }}};
        face<plain_ctrl_funcs_i>()->set_box(box);
    }

    ~pairing_panel() override
    {
        if (is_pairing() && !is_like(state().type(), {product::kaldor2_mini_air_dongle}))
            pairing.form->close();
    }

    void refresh() override { }

    void on_record(quint32, const QByteArray &) override
    {
        if (is_pairing() && std::exchange(pairing.is_unit_away, state().is_away()) && !pairing.is_unit_away)
            pairing.form->close();
    }

private:
    // On its cable or behind its receiver.
    bool is_pairing() const
    {
        return pairing.form && get_owned_device(pairing.type) == get_owned_device(state().type());
    }

    void pair()
    {
        const auto form = create_component<wireless_pair_fm_i>(component::wireless_pairing);
        const product_pair *both = find_product_pair(state().type());
        if (!form || pairing.form)
            return;
        constexpr int text_plug_in = 893, text_now = 960;
        const QString first_step = QString("%1 %2 %3")
                                       .arg(get_ui_text(text_plug_in),
                                           global_func_c::get_disp_name(both ? both->device : state().type()),
                                           get_ui_text(text_now));
        pairing.form = form.get();
        pairing.type = state().type();
        pairing.has_begun = false;
        pairing.is_unit_away = state().is_away();
        form->exec(get_ui_text(wireless_text::pair), first_step, {}, maker_vendor_id,
            global_func_c::get_pid(both ? both->partner : state().type()), &pairing);
        pairing.form = nullptr; // the panel may be gone
    }

    QObject m_life;
};
} // namespace

std::unique_ptr<setting_panel> make_pairing_panel(panel_parts parts)
{
    return std::make_unique<pairing_panel>(std::move(parts));
}
