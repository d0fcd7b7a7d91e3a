#pragma once

#include "foundation/interface.h"
#include "fwflash/updaters/updater.h"

// For a vendor's tool that reports by itself.
class firmware_updater_client_i : public interface_i
{
public:
    static constexpr guid iid{"{DDCA18D1-8A6B-4BD0-B66C-119F1B428808}"};

    virtual void report_progress(int value) = 0;
    virtual void report_result(bool ok) = 0;
};

class reporting_updater : public updater, public firmware_updater_client_i
{
public:
    reporting_updater(int type, const update_context &context, const QString &name)
        : updater(type, context)
        , m_name(name)
    {
    }

    void *query_interface(const guid &id) override
    {
        return find_interface<firmware_updater_client_i>(this, id);
    }
    void release() override { delete this; }
    void report_progress(int value) override { m_progress.set(value); }
    void report_result(bool ok) override
    {
        write_log(QString("%1 update result notify : %2").arg(m_name).arg(ok));
        if (ok)
            m_progress.set(100);
        m_result = ok;
    }

protected:
    const QString m_name; // in the log
    bool m_result = false;
};
