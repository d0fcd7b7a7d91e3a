#include "contracts/product_kernel.h"
#include "foundation/product_registry.h"
#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"

#include <QPushButton>

namespace
{
// Back to the factory settings of the whole device. Listeners do it.
class device_reset_control final : public ctrl_funcs_c
{
    using ctrl_funcs_c::ctrl_funcs_c;

    void request_reset() override { tell(&reset_ctrl_funcs_listener_i::on_reset); }

    void build(control_panel &panel) override
    {
        panel.box()->set_reset_visible(false); // there is no value to reset

        auto *label = make_widget<QLabel>("lb_reset");
        label->setProperty("capitals", true);
        label->setWordWrap(true);
        if (product())
            set_ui_text(label, 740, {global_func_c::get_disp_name(product()->get_product_type())});
        auto *button = make_widget<QPushButton>("btn_reset", 340);
        button->setProperty("look", "action");
        button->setMinimumWidth(120);
        QObject::connect(button, &QPushButton::clicked, [this] { request_reset(); });

        QHBoxLayout *row = panel.add_row();
        row->addWidget(label, 1);
        row->addWidget(button);
    }
};
} // namespace

ctrl_funcs_c *make_device_reset_control(const control_row &row)
{
    return new device_reset_control(row);
}
