#pragma once

#include "contracts/profile_records.h"
#include "foundation/form_base.h"

#include <QPointer>

#include <array>

class QPushButton;
class manager_buttons;
class product_kernel_i;
class profile_menu;
class profile_slot;

// Near the foot of the main window: the profiles of the selected product, and the buttons of its managers. It
// keeps nothing of the profiles: the product's kernel is told, and asked again.
class profile_bar final : public QWidget, public form_base_c
{
    Q_OBJECT
public:
    profile_bar();

    // After every change of its profiles; null, at the latest, when the kernel is gone.
    void show_product(product_kernel_i *product);
    void relayout() { show_product(m_product); }
    QWidget *slot_widget(int index) const; // null beyond the five
    void on_language_applied() override { relayout(); }

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    QWidget *make_title();
    QWidget *make_slots();
    void toggle_menu(int index);

    product_kernel_i *m_product = nullptr;
    manager_buttons *m_managers;
    QWidget *m_title;
    QWidget *m_slot_row;
    std::array<profile_slot *, profile_count> m_slots;
    QPushButton *m_plus;
    QPointer<profile_menu> m_menu; // from its first use on
};
