#include "monitor/macro_keeper.h"

#include "persistence/macro_history.h"
#include "products/all/product_states.h"
#include "products/base/key_access.h"

QByteArray macro_keeper::update_macros(int product_type, const QByteArray &state)
{
    const macro_history history = macro_history::read();
    if (history.is_empty())
        return {};
    const std::unique_ptr<product_state> product = make_product_state(product_type);
    key_access *keys = product ? product->ability<key_access>() : nullptr;
    if (!keys || !product->read(state))
        return {};
    const bool is_outdated = keys->follow_macros([&](const macro_layout &layout, void *record, int type) {
        return history.find_change(layout, record, type, m_users_list);
    });
    return is_outdated ? product->write_answer() : QByteArray();
}
