#pragma once

#include "dormant/gui/phone_list.h"
#include "foundation/form_base.h"

#include <QDialog>

class QLabel;

// Asks whether a phone may pair with this computer.
class app_pairing_fm_c final : public QDialog, public form_base_c
{
public:
    app_pairing_fm_c();

    app_client_action ask(const phone &asking); // a question that is left unanswered counts as withdrawn
    QString client_id() const { return m_client_id; }
    void withdraw() { reject(); }

private:
    QLabel *m_name;
    QString m_client_id;
};
