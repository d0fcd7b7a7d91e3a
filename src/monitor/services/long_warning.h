#pragma once

#include "contracts/monitor_services.h"
#include "kit/popup_frame.h"

#include <QPointer>

// Two texts with a link each and a box that silences the warning, in the frame of the suite.
class long_warning_notice final : public long_warning_i
{
public:
    ~long_warning_notice() { delete m_frame; }

    void *query_interface(const guid &id) override { return find_interface<long_warning_i>(this, id); }
    void release() override { delete this; }
    void show(const long_warning &texts) override;
    void close() override;

private:
    QPointer<popup_frame> m_frame;
};
