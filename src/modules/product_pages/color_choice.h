#pragma once

#include "contracts/color_pickers.h"
#include "foundation/component_registry.h"
#include "kit/color_swatch.h"
#include "products/base/product_light.h"

// A swatch that opens the colour picker which suits the product. What the user keeps in the pickers, he finds
// again with every product.
class color_choice final : public color_swatch,
                           public btn_color_picker_client_i,
                           private btn_color_picker_ex_client_i
{
    Q_OBJECT

public:
    explicit color_choice(const light_traits &traits);

    // Colours that can move have a picker of their own.
    void set_takes_flow(bool takes_flow) { m_takes_flow = takes_flow; }
    void show_gradient(const key_gradient_t &gradient);

signals:
    void chosen(const QGradientStops &stops, int flow_direction);

private:
    void *query_interface(const guid &id) override
    {
        return find_interface<btn_color_picker_client_i>(this, id);
    }
    void release() override { }
    void on_color_changed() override;
    void on_picker_closed() override;

    void open_color_picker();
    void open_gradient_picker();

    const light_traits &m_traits;
    bool m_takes_flow = false;
    key_gradient_t m_gradient;
    component_ptr<btn_color_picker_i> m_color_picker; // one of them, from the first use on
    component_ptr<btn_color_picker_ex_i> m_gradient_picker;
};
