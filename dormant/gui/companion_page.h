#pragma once

#include "dormant/gui/phone_list.h"
#include "foundation/form_base.h"

#include <memory>

namespace Ui
{
class mobile_app_fm_c;
}

// The page of the companion application: the name of this computer, and a row for each phone that it knows.
class mobile_app_fm_c final : public QWidget, public form_base_c
{
    Q_OBJECT
public:
    mobile_app_fm_c();
    ~mobile_app_fm_c();

    void add_client_entry(const QString &id, bool is_paired); // after the user has answered its request

signals:
    void replied(app_client_action action, const QString &text);

protected:
    bool eventFilter(QObject *name_field, QEvent *event) override;

private:
    void show_row(int index, const phone &shown);
    void remove_row(const QString &id);

    std::unique_ptr<Ui::mobile_app_fm_c> m_form;
    QMap<QString, QWidget *> m_rows; // by the phones' ids; the one without an id stands in for none
};
