#pragma once

#include "kit/local_kernel.h"

// A product without pages. Writes down what happens to it, and applies when it has changes.
class simulated_product final : public local_kernel
{
public:
    simulated_product(int type, QStringList &diary)
        : local_kernel(type)
        , m_diary(diary)
    {
    }
    ~simulated_product() { note("gone"); }

    bool has_changes = false;
    int profile = 2;

    int current_profile() override { return profile; }
    void activate_profile(quint8 index) override { profile = index; }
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
