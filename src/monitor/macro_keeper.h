#pragma once

#include "contracts/monitor_kernel.h"
#include "persistence/macros.h"

// Does for a device that comes back what the page of its keys does for one that is there.
class macro_keeper final : public macro_keeper_i
{
public:
    explicit macro_keeper(const QVector<macro_group_t> &users_list)
        : m_users_list(users_list)
    {
    }

    void *query_interface(const guid &id) override { return find_interface<macro_keeper_i>(this, id); }
    void release() override { delete this; }
    QByteArray update_macros(int product_type, const QByteArray &state) override;

private:
    const QVector<macro_group_t> &m_users_list;
};
