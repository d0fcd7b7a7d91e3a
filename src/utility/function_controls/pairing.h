#pragma once

#include "contracts/popups.h"
#include "foundation/form_base.h"

class QCheckBox;
class QLabel;
class popup_frame;

// component::wireless_pairing: plug the receiver in, then make the device look for it. The first step is
// done as soon as the receiver is there.
class pair_fm_c final : public QWidget, public form_base_c, public wireless_pair_fm_i
{
public:
    pair_fm_c();

    void *query_interface(const guid &id) override
    {
        return find_interface<wireless_pair_fm_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    void retranslate() override;
    int exec(const QString &caption, const QString &step_1, const QString &step_2, quint16 vendor_id,
        quint16 product_id, wireless_pair_client_i *client) override;
    void close() override;

private:
    void set_connected(bool connected);

    QCheckBox *m_step_1;
    QLabel *m_step_2;
    QString m_texts[2]; // of the caller
    quint16 m_product_id = 0;
    wireless_pair_client_i *m_client = nullptr; // both while it runs
    popup_frame *m_frame = nullptr;
};
