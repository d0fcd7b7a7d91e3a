#include "modules/product_pages/preset_form.h"
#include "modules/product_pages/product_page.h"

namespace
{
constexpr int text_lighting = 3257;

class preset_page final : public product_page
{
public:
    explicit preset_page(const page_context &product)
        : product_page(product, page_id::lighting, text_lighting)
    {
    }

    void refresh() override { m_form->refresh(); }

protected:
    QWidget *make_form() override
    {
        return m_form = new preset_form(state(), *state().ability<preset_light>());
    }

private:
    preset_form *m_form = nullptr;
};
} // namespace

std::unique_ptr<product_page> make_preset_page(const page_context &product)
{
    return product.state.ability<preset_light>() ? std::make_unique<preset_page>(product) : nullptr;
}
