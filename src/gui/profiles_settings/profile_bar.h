#pragma once

#include "contracts/profile_records.h"
#include "foundation/form_base.h"
#include "kit/typing.h"

#include <QTimer>

#include <array>

class QPushButton;
class manager_buttons;
class product_kernel_i;
class profile_menu;
class profile_slot;

// The foot of the main window: the profiles of the selected product, the buttons of its managers, and those
// that apply. It keeps nothing of the profiles: the product's kernel is told, and asked again.
class profile_bar final : public QWidget, public form_base_c
{
    Q_OBJECT
public:
    profile_bar();

    // After every change of its profiles; null, at the latest, when the kernel is gone.
    void show_product(product_kernel_i *product);
    void relayout() { show_product(m_product); }
    QWidget *slot_widget(int index) const; // null beyond the five
    void set_title_font(const QFont &font); // until the language changes
    void on_language_applied() override { relayout(); }

signals:
    void apply_wanted();
    void auto_apply_due();
    void accepted(); // apply, then close
    void cancelled();

private:
    QWidget *make_title();
    QWidget *make_slots();
    QWidget *make_footer();
    void toggle_menu(int index);
    void set_auto_apply(bool on);

    product_kernel_i *m_product = nullptr;
    manager_buttons *m_managers;
    QWidget *m_title;
    QWidget *m_slot_row;
    std::array<profile_slot *, profile_count> m_slots;
    QPushButton *m_plus;
    QPushButton *m_apply;
    QPointer<profile_menu> m_menu; // from its first use on
    QTimer m_auto_apply;
    const typing_watcher m_typing; // what stands in a field counts for all these buttons
};
