#pragma once

#include "foundation/form_base.h"

#include <QDialog>

#include <memory>

class QAbstractButton;
class settings_host;
class software_update;

namespace Ui
{
class CSetting;
}

// The dialog behind the gear: a column of buttons, and the page of the one that is chosen.
class CSetting final : public QDialog, public form_base_c
{
    Q_OBJECT
public:
    enum row { general, update_center, monitoring, help };

    CSetting(settings_host &host, software_update &update, QWidget *parent);
    ~CSetting();

    void select_page_button(int row);
    void reject() override; // not while the packages are unpacked

private:
    void add_page(QAbstractButton *button, std::function<QWidget *()> make);
    void show_failure(int title, int text);
    void lock_while_installing();

    std::unique_ptr<Ui::CSetting> m_form;
    software_update &m_update;
    bool m_shows_message = false;
};
