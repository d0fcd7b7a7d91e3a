#pragma once

#include "contracts/product_kernel.h"

#include <QPointer>
#include <QWidget>

#include <functional>

// A tab of a product: the panels of some of its controls, in columns as wide as the window allows.
class control_page final : public product_function_page_i
{
public:
    static constexpr int settings = 4; // the page that a product opens with
    static constexpr int favorites = 5;

    control_page(int id, int title, std::function<QList<ctrl_funcs_i *>()> controls,
        std::function<void(ctrl_funcs_i *)> reset);
    ~control_page();

    void *query_interface(const guid &id) override
    {
        return find_interface<product_function_page_i>(this, id);
    }
    void release() override { } // it belongs to its kernel
    void init() override { }
    int get_id() override { return m_id; }
    int reserved_4() override { return 0; }
    void set_parent(QWidget *parent) override { m_parent = parent; }
    void reset_control(ctrl_funcs_i *control) override { m_reset(control); }
    void reserved_7() override { }
    void reserved_8() override { }
    QPushButton *get_tab_button() override;
    void show() override;
    void hide() override;

private:
    const int m_id;
    const int m_title; // text number
    const std::function<QList<ctrl_funcs_i *>()> m_controls;
    const std::function<void(ctrl_funcs_i *)> m_reset;
    QPointer<QWidget> m_parent;
    QPointer<QWidget> m_form;
    QList<ctrl_funcs_i *> m_shown;
};
