#pragma once

#include "utility/key_assignment/editor_dialog.h"

// Asks which key a key shall type: the user presses it.
class remap_dialog final : public editor_dialog
{
public:
    remap_dialog(quint8 usage, const QString &name);

    int ask();
    quint8 usage() const { return m_usage; }

private:
    quint8 m_usage;
};
