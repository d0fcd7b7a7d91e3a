#include "contracts/ipc.h"
#include "contracts/popups.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "foundation/ui_text.h"
#include "kit/host.h"
#include "modules/product_pages/setting_panel.h"
#include "products/base/wireless_rows.h"

#include <QPointer>
#include <QTimer>

namespace
{
// Makes a receiver look for its unit. The form closes by itself when a unit that was away has come.
class pairing_panel final : public setting_panel, public wireless_pair_client_i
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
        if (m_form)
            m_form->close();
    }

    void *query_interface(const guid &id) override { return setting_panel::query_interface(id); }
    void release() override { }
    void refresh() override { }

    void on_record(quint32, const QByteArray &) override
    {
        if (std::exchange(m_was_away, state().is_away()) && !m_was_away && m_form)
            m_form->close();
    }

private:
    // The product may be gone before the form is.
    void pair()
    {
        const auto form = create_component<wireless_pair_fm_i>(component::wireless_pairing);
        const product_pair *both = find_product_pair(state().type());
        if (!form || m_form)
            return;
        constexpr int text_plug_in = 893, text_now = 960;
        const QString first_step = QString("%1 %2 %3")
                                       .arg(get_ui_text(text_plug_in),
                                           global_func_c::get_disp_name(both ? both->device : state().type()),
                                           get_ui_text(text_now));
        const QPointer<QObject> life = &m_life;
        m_form = form.get();
        m_is_pairing = false;
        form->exec(get_ui_text(wireless_text::pair), first_step, {}, maker_vendor_id,
            global_func_c::get_pid(both ? both->partner : state().type()), this);
        if (life)
            m_form = nullptr;
    }

    // Some receivers start anew to pair, which is no reason to begin again.
    void on_dongle_connected() override
    {
        if (!std::exchange(m_is_pairing, true))
            kernel().send_command(CSC_BLUETOOTH_PAIR, {});
    }

    QObject m_life;
    wireless_pair_fm_i *m_form = nullptr; // while it is open
    bool m_is_pairing = false; // since it was opened
    bool m_was_away = false;
};
} // namespace

std::unique_ptr<setting_panel> make_pairing_panel(panel_parts parts)
{
    return std::make_unique<pairing_panel>(std::move(parts));
}
