#include "gui/shell/settings_apply.h"

#include "contracts/lighting.h"
#include "contracts/plain_control.h"
#include "foundation/log.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "foundation/siblings.h"
#include "gui/shell/common_data.h"
#include "gui/shell/control_center.h"
#include "platform/clock.h"

static constexpr int longest_answer = 180000; // ms; a mouse takes half a second for each of its macros
static constexpr int answer_after_leaving = 1000;

settings_apply::settings_apply(control_center &center, dimming &dark)
    : m_center(center)
    , m_dark(dark)
{
    m_patience.setSingleShot(true);
    connect(&m_patience, &QTimer::timeout, this, [this] {
        write_log("The monitor has not answered the apply.");
        on_unlock();
    });
}

// Each half of an Ostra takes over what the other gets, and while both are there only the mouse has a page.
// So the stand comes before it, unless the stand is on show: then the mouse is leaving.
QVector<int> settings_apply::devices() const
{
    QVector<int> types;
    for (const int type : m_center.get_product_types()) {
        const bool is_hidden_stand =
            is_like(type, {product::ostra_stand}) && type != m_center.current_product();
        if (!is_builtin_product(type))
            types.insert(is_hidden_stand ? 0 : types.size(), type);
    }
    return m_center.changed_products_away().toVector() + types;
}

// While both halves of an Ostra are there, the mouse stays in the profile that its own page shows, whichever
// the user has looked at on the stand's.
void settings_apply::end_look_at_stand()
{
    for (const int type : m_center.get_product_types()) {
        product_kernel_i *stand = m_center.get_product_kernel(type);
        product_kernel_i *mouse = m_center.get_product_kernel(get_partner(type));
        if (is_like(type, {product::ostra_stand}) && type != m_center.current_product() && mouse
            && mouse->is_finished() && stand->has_changes())
            stand->activate_profile(quint8(mouse->current_profile()));
    }
}

bool settings_apply::apply_all()
{
    write_log("Before send apply command");
    end_look_at_stand();
    return start(devices());
}

void settings_apply::apply_changes()
{
    end_look_at_stand();
    QVector<int> changed;
    for (const int type : devices())
        if (has_changes(type))
            changed += type;
        else if (auto *product = query<live_values_i>(m_center.get_product_kernel(type)))
            product->keep();
    start(changed);
}

bool settings_apply::start(const QVector<int> &products)
{
    m_has_left_out = false;
    orva_effect_controller_i *effects = m_center.get_effect_controller();
    const bool has_brightness = effects && effects->save_brightness();
    if (product_kernel_i *lighting = m_center.get_product_kernel(product::gui_lighting))
        lighting->apply();
    const bool has_common_data = m_center.common_data().has_news();
    if (devices().isEmpty())
        return false;
    if (!has_common_data && products.isEmpty())
        return has_brightness;

    write_log(QString("Common data need to apply : %1").arg(has_common_data));
    write_log(QString("Before batch apply, %1 devices prepare check apply").arg(products.size()));
    if (has_common_data)
        m_waiting += product::suite;
    m_waiting += products;
    advance();
    return has_common_data || has_brightness;
}

void settings_apply::apply_later(const QVector<int> &products)
{
    if (products.isEmpty())
        return;
    write_log(QString("Before batch apply, %1 devices prepare check apply").arg(products.size()));
    m_waiting += products;
    QTimer::singleShot(0, this, &settings_apply::advance);
}

void settings_apply::take_back_live_values()
{
    for (const int type : devices())
        if (auto *product = query<live_values_i>(m_center.get_product_kernel(type));
            product && product->take_back())
            m_waiting += type;
    if (!m_waiting.isEmpty())
        advance();
}

void settings_apply::advance()
{
    if (is_running())
        return;
    while (!m_waiting.isEmpty()) {
        const int type = m_waiting.first();
        m_waiting.removeAll(type);
        if (send(type)) {
            m_dark.add(dimming::apply, true, type == product::suite);
            await({type});
            return;
        }
        m_has_left_out |= has_changes(type);
    }
    write_log("After batch apply");
    m_dark.remove(dimming::apply);
    emit finished();
}

bool settings_apply::has_changes(int type) const
{
    if (type == product::suite)
        return m_center.common_data().has_news();
    product_kernel_i *product = m_center.get_product_kernel(type);
    return product ? product->has_changes() : m_center.changed_products_away().contains(type);
}

bool settings_apply::send(int type)
{
    if (type == product::suite)
        return m_center.common_data().send_changes();
    product_kernel_i *product = m_center.get_product_kernel(type);
    if (product ? !product->apply() : !m_center.apply_while_away(type))
        return false;
    write_log(QString("During %1 applying data.").arg(global_func_c::get_disp_name(type)));
    return true;
}

void settings_apply::await(const request &sent)
{
    m_unanswered += sent;
    m_patience.start(real_ms(longest_answer));
}

void settings_apply::on_reset_sent(int product)
{
    m_dark.add(dimming::reset, true, true);
    await({product, true});
}

void settings_apply::on_unlock()
{
    if (!is_running())
        return;
    const request answered = m_unanswered.takeFirst();
    if (answered.is_reset)
        m_dark.remove(dimming::reset);
    else if (answered.product != product::suite)
        write_log(QString("%1 applying data finish.").arg(global_func_c::get_disp_name(answered.product)));
    if (is_running())
        return m_patience.start(real_ms(longest_answer));
    m_patience.stop();
    advance();
}

// The other half of a pair has taken over what the user has changed, and with that its turn. Without one the
// monitor keeps it until the product is back. Its answer may be on the way, and must not be taken for that of
// the next product.
void settings_apply::on_product_leaving(int product)
{
    const int other_half = get_rival(product);
    if (m_waiting.removeAll(product)) {
        if (m_center.get_product_kernel(other_half))
            m_waiting += other_half;
        else if (send(product))
            m_unanswered += request{product};
    }
    if (is_running() && m_unanswered.first().product == product)
        m_patience.start(real_ms(answer_after_leaving));
}

void settings_apply::give_up()
{
    m_waiting.clear();
    m_unanswered.clear();
    m_patience.stop();
    m_dark.remove(dimming::apply);
    m_dark.remove(dimming::reset);
}
