#include "gui/shell/settings_apply.h"

#include "contracts/lighting.h"
#include "foundation/log.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "gui/shell/common_data.h"
#include "gui/shell/control_center.h"

#include <QEventLoop>
#include <QTimer>

bool settings_apply::apply_all()
{
    if (m_is_running)
        return false;
    write_log("Before send apply command");
    orva_effect_controller_i *effects = m_center.get_effect_controller();
    const bool has_brightness = effects && effects->save_brightness();
    if (product_kernel_i *lighting = m_center.get_product_kernel(product::gui_lighting))
        lighting->apply();
    for (const int type : m_center.get_product_types())
        if (!is_builtin_product(type))
            m_waiting += type;
    if (m_waiting.isEmpty())
        return false;

    const bool has_common_data = m_center.common_data().send_changes();
    write_log(QString("Common data need to apply : %1").arg(has_common_data));
    m_is_running = true;
    if (!has_common_data || wait_for_monitor(true))
        apply_waiting();
    m_waiting.clear();
    m_is_running = false;
    return has_common_data || has_brightness;
}

void settings_apply::apply_later(const QVector<int> &products)
{
    if (products.isEmpty())
        return;
    m_waiting += products;
    QTimer::singleShot(0, this, [this] {
        if (m_is_running) // takes them along
            return;
        m_is_running = true;
        apply_waiting();
        m_is_running = false;
    });
}

void settings_apply::apply_waiting()
{
    write_log(QString("Before batch apply, %1 devices prepare check apply").arg(m_waiting.size()));
    while (!m_waiting.isEmpty()) {
        m_current = m_waiting.takeFirst();
        product_kernel_i *product = m_center.get_product_kernel(m_current);
        if (!product || !product->apply())
            continue;
        const QString name = global_func_c::get_disp_name(m_current);
        write_log(QString("During %1 applying data.").arg(name));
        if (!wait_for_monitor(false))
            m_waiting.clear();
        write_log(QString("%1 applying data finish.").arg(name));
    }
    m_current = 0;
    write_log("After batch apply");
}

// False when the program ends, or the monitor has.
bool settings_apply::wait_for_monitor(bool with_animation)
{
    m_center.set_main_form_dark(true, true, with_animation);
    QEventLoop loop;
    connect(&m_center, &control_center::dark_changed, &loop, [this, &loop] {
        if (!m_center.is_main_form_dark())
            loop.quit();
    });
    connect(&m_center, &control_center::monitor_lost, &loop, &QEventLoop::quit);
    loop.exec();
    return !m_center.is_main_form_dark();
}

void settings_apply::skip(int product)
{
    m_waiting.removeAll(product);
    if (product == m_current)
        m_center.set_main_form_dark(false, true, false);
}
