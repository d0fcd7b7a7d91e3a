#pragma once

#include "../utility/product_stub.h"
#include "foundation/listener.h"

// A product without pages. Writes down what happens to it, and applies when it has changes.
class simulated_product final : public product_stub, public listener_mgr_i
{
public:
    simulated_product(int product_type, QStringList &diary)
        : m_diary(diary)
    {
        type = product_type;
    }
    ~simulated_product() { note("gone"); }

    bool has_changes = false;

    void *query_interface(const guid &id) override
    {
        return find_interface<product_kernel_i, listener_mgr_i>(this, id);
    }
    void release() override { delete this; }
    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }
    int current_profile() override { return 2; }
    void on_monitor_record(const ipc_data_s *) override { note("record"); }
    bool apply() override
    {
        note(has_changes ? "apply" : "nothing to apply");
        return std::exchange(has_changes, false);
    }

private:
    void note(const char *what) { m_diary.append(QString("%1 %2").arg(type).arg(what)); }

    QStringList &m_diary;
    listener_list m_listeners;
};
