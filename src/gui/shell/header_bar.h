#pragma once

#include "foundation/form_base.h"

#include <QTimeLine>

#include <memory>

class control_center;
class main_window;
class product_list;
class product_strip;
class update_prompt;

namespace Ui
{
class CHeader;
}

// The title bar: logo, versions, the products, and the buttons of the window. Mouse presses that nobody in it
// takes reach the main window, which then moves.
class header_bar final : public QWidget, public form_base_c
{
    Q_OBJECT
public:
    explicit header_bar(main_window &window);
    ~header_bar();

    product_list &products() const { return *m_products; }
    bool is_close_button(const QPoint &point) const; // also what darkness covers

    void retranslate() override;

protected:
    bool eventFilter(QObject *object, QEvent *event) override;
    void showEvent(QShowEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    void show_arrows();
    void show_versions();
    void show_updates();
    void show_logo(int frame);

    main_window &m_window;
    control_center &m_center;
    std::unique_ptr<Ui::CHeader> m_form;
    product_list *m_products;
    QTimeLine m_logo;
    std::unique_ptr<update_prompt> m_prompt; // while the pointer rests on the bell
};
