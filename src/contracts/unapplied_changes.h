#pragma once

#include "foundation/interface.h"

#include <QByteArray>

// Answered by product kernels. A device may leave for a moment, or come back as another product: a mouse with
// a cable instead of its receiver. What the user has changed on it and not applied goes from kernel to
// kernel.
class unapplied_changes_i : public interface_i
{
public:
    static constexpr guid iid{"{7C0D5E0B-93C4-4F0A-8A52-51B7E1D9A6F3}"};

    virtual QByteArray get_changes() = 0; // empty for none
    virtual void bring_back_changes(const QByteArray &changes) = 0; // once the device's settings are there
};
