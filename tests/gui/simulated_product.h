#pragma once

#include "contracts/unapplied_changes.h"
#include "kit/local_kernel.h"

// A product without pages. Writes down what happens to it, and applies when it has changes.
class simulated_product final : public local_kernel, public unapplied_changes_i
{
public:
    simulated_product(int type, QStringList &diary)
        : local_kernel(type)
        , m_diary(diary)
    {
    }
    ~simulated_product() { note("gone"); }

    bool has_changes = false;
    bool is_only_a_look = false; // the change, see unapplied_changes

    void *query_interface(const guid &id) override
    {
        return find_interface<product_kernel_i, listener_mgr_i, unapplied_changes_i>(this, id);
    }
    void release() override { delete this; }
    unapplied_changes get_changes() override { return {.is_only_a_look = is_only_a_look}; }
    void bring_back_changes(const unapplied_changes &) override { }

    int current_profile() override { return 2; }
    void on_monitor_record(const ipc_data_s *) override { note("record"); }
    bool apply() override
    {
        note(has_changes ? "apply" : "nothing to apply");
        return std::exchange(has_changes, false);
    }

private:
    void note(const char *what) { m_diary.append(QString("%1 %2").arg(get_product_type()).arg(what)); }

    QStringList &m_diary;
};
