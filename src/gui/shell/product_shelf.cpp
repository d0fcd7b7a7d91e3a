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

static void swap_in(QVector<int> &order, int type, int other)
{
    const int from = order.indexOf(type), to = order.indexOf(other);
    if (from >= 0 && to >= 0)
        std::swap(order[from], order[to]);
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
    m_row = m_order;
}

product_shelf::~product_shelf()
{
    save();
}

void product_shelf::save() const
{
    settings_file settings(suite_settings_path());
    settings.write("product_order", m_order);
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
    const QSet<int> before = m_shown;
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
    place_newcomers(before);
    m_shown += features;

    m_row = m_order;
    std::stable_partition(m_row.begin(), m_row.end(),
        [&](int type) { return connected.contains(type) && !is_builtin_product(type); });
    save();
}

// The other half of a pair takes over its place. Any other device stands behind those that the user knows
// there.
void product_shelf::place_newcomers(const QSet<int> &before)
{
    QSet<int> strangers;
    for (const int type : m_shown - before)
        if (const int other = get_partner(type); before.contains(other))
            swap_in(m_order, type, other);
        else
            strangers += type;
    if (strangers.isEmpty())
        return;
    const auto end = std::stable_partition(m_order.begin(), m_order.end(),
        [this](int type) { return m_shown.contains(type) && !is_builtin_product(type); });
    std::stable_partition(m_order.begin(), end, [&](int type) { return !strangers.contains(type); });
}

void product_shelf::swap(int type, int other)
{
    swap_in(m_row, type, other);
    m_order = m_row;
    save(); // programs are not always asked to end
}

void product_shelf::remove(const QVector<int> &types)
{
    for (const int type : types)
        m_shown -= type;
    save();
}

QVector<int> product_shelf::places() const
{
    QVector<int> places;
    std::copy_if(m_row.begin(), m_row.end(), std::back_inserter(places),
        [this](int type) { return m_shown.contains(type); });
    return places;
}
