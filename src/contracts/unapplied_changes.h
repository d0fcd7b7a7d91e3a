#pragma once

#include "foundation/interface.h"

#include <QByteArrayList>

// The settings of a product one by one, as the device has them and as the user wants them.
struct unapplied_changes {
    QByteArrayList before, wanted;

    // Nothing but the profile on show differs. For that alone a device that is away gets no apply: it would
    // bring all settings, and undo what another computer has changed meanwhile.
    bool is_only_a_look = false;

    bool is_empty() const { return before == wanted; }
    QByteArray settings() const { return wanted.join(); } // for an apply
};

// Answered by product kernels. A device may leave for a moment, or come back as another product: a mouse with
// a cable instead of its receiver. What the user has changed on it and not applied goes from kernel to
// kernel.
class unapplied_changes_i : public interface_i
{
public:
    static constexpr guid iid{"{7C0D5E0B-93C4-4F0A-8A52-51B7E1D9A6F3}"};

    virtual unapplied_changes get_changes() = 0;
    // Once the device's settings are there.
    virtual void bring_back_changes(const unapplied_changes &changes) = 0;
};
