#include "gui/shell/product_shelf.h"

#include "foundation/product_pairs.h"
#include "persistence/settings.h"
#include "persistence/suite_settings.h"
#include "platform/processes.h"

static QVector<int> sorted(QVector<int> types)
{
    std::sort(types.begin(), types.end());
    return types;
}

product_shelf::product_shelf(const QList<int> &known_products)
    : m_order(known_products.toVector())
{
    if (is_wow64())
        m_order += product::alien_fx;
    m_order += {product::parl, product::gui_lighting};

    const settings_file settings(suite_settings_path());
    QVector<int> order, shown;
    if (settings.read("product_order", order) && sorted(order) == sorted(m_order))
        m_order = order;
    settings.read("show_product", shown);
    for (const int type : shown)
        if (m_order.contains(type) && !is_builtin_product(type))
            m_shown += type;
}

product_shelf::~product_shelf()
{
    save_order();
}

void product_shelf::save_order() const
{
    write_setting_later(suite_settings_path(), "product_order", m_order);
}

void product_shelf::save_shown() const
{
    settings_file settings(suite_settings_path());
    settings.write("show_product", places());
    settings.save_later();
}

// A headset is served through its receiver, which stays; other devices go before their receivers and stands.
static int get_hidden_half(const product_pair &pair)
{
    return pair.kind == product_pair::headset_receiver ? pair.device : pair.partner;
}

void product_shelf::show_connected(const QSet<int> &connected, const QSet<int> &features)
{
    for (const int type : connected) // the other half of a pair takes over its place
        if (const int other = get_partner(type); m_shown.contains(other) && !connected.contains(other))
            swap(type, other);
    std::stable_partition(m_order.begin(), m_order.end(),
        [&](int type) { return connected.contains(type) && !is_builtin_product(type); });

    for (const int type : connected) {
        m_shown += type;
        m_shown -= get_partner(type);
    }
    for (const product_pair &pair : product_pairs)
        if (connected.contains(pair.device) && connected.contains(pair.partner)) {
            m_shown += {pair.device, pair.partner};
            m_shown -= get_hidden_half(pair);
        }
    for (const int type : m_order)
        if (is_builtin_product(type) && !features.contains(type))
            m_shown -= type;
    m_shown += features;
    save_shown();
}

void product_shelf::swap(int type, int other)
{
    const int from = m_order.indexOf(type), to = m_order.indexOf(other);
    if (from < 0 || to < 0)
        return;
    std::swap(m_order[from], m_order[to]);
    save_order(); // programs are not always asked to end
}

void product_shelf::remove(const QVector<int> &types)
{
    for (const int type : types)
        m_shown -= type;
    save_shown();
}

QVector<int> product_shelf::places() const
{
    QVector<int> places;
    std::copy_if(m_order.begin(), m_order.end(), std::back_inserter(places),
        [this](int type) { return m_shown.contains(type); });
    return places;
}
