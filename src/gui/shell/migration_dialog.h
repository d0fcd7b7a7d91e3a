#pragma once

#include "foundation/form_base.h"
#include "gui/shell/successor_offer.h"

#include <QDialog>

#include <memory>

namespace Ui
{
class migration_dialog_c;
}

// Introduces the successor of the suite, then says which of the connected devices it serves. Remembers for
// which devices the user has seen it, unless it was just dismissed.
class migration_dialog_c final : public QDialog, public form_base_c
{
    Q_OBJECT
public:
    migration_dialog_c(const successor_offer &offer, QWidget *window);
    ~migration_dialog_c();

    void set_offer(const successor_offer &offer); // other devices, while it is open
    void retranslate() override;

private:
    void showEvent(QShowEvent *) override { fit(); } // only now the texts have their fonts
    void fit();
    void go_on();
    void download();
    void save_settings() const;

    std::unique_ptr<Ui::migration_dialog_c> m_form;
    successor_offer m_offer;
    bool m_shows_devices = false;
};
