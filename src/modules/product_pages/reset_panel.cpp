#include "contracts/ipc.h"
#include "contracts/popups.h"
#include "foundation/product_registry.h"
#include "foundation/ui_text.h"
#include "kit/host.h"
#include "modules/product_pages/setting_panel.h"

#include <QPointer>
#include <QTimer>

namespace
{
// The product returns to its factory settings, after the user has confirmed it.
class reset_panel final : public listening_panel<reset_ctrl_funcs_listener_i>
{
    using listening_panel::listening_panel;

    void refresh() override { }

    // The button that asks may be gone before the user has answered.
    void on_reset() override
    {
        QTimer::singleShot(0, &m_life, [this] { ask(); });
    }

    // So may the whole product, when it is unplugged.
    void ask()
    {
        constexpr int text_device_reset = 738, text_reset_product = 740, text_all_is_lost = 2004;

        const auto question = create_component<request_fm_i>(component::request);
        if (!question)
            return;
        const QPointer<QObject> life = &m_life;
        const auto closing =
            QObject::connect(&m_life, &QObject::destroyed, [&question] { question->close_request(); });
        const QString title = get_ui_text(text_device_reset);
        const QString text = get_ui_text(text_all_is_lost);
        const QString name = global_func_c::get_disp_name(state().type());
        const int answer =
            question->request(title, title, text, get_ui_text(text_reset_product).arg(name), text, false);
        QObject::disconnect(closing);
        if (life && answer == 1)
            kernel().send_command(CSC_DRIVERRESET, {});
    }

    QObject m_life;
};
} // namespace

std::unique_ptr<setting_panel> make_reset_panel(panel_parts parts)
{
    return std::make_unique<reset_panel>(std::move(parts));
}
