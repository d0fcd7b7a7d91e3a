#pragma once

#include "contracts/key_assignment.h"
#include "foundation/component_registry.h"
#include "utility/function_controls/control.h"
#include "utility/key_assignment/assignment_page.h"

// What both generations of the control have in common: it keeps what the product has handed in, and builds
// the page from it.
class key_control : public ctrl_funcs_c, public key_assignment_drawing_i
{
public:
    key_control();

    void *query_interface(const guid &id) override;
    void release() override;

    void create_panel(QWidget *parent) override;
    void destroy_panel() override;
    int get_category() override { return 2; }
    void set_drawn_layout(const key_layout &layout) override;

protected:
    virtual std::unique_ptr<assignment_model> make_model(
        product_kernel_i &product, interface_i *providers) = 0;
    void set_files(const layout_files &files, int view_mode);
    void set_design_size(const QSize &size);

    key_assignment_host_i *m_host = nullptr;
    function_catalogue m_catalogue;
    device_picture m_picture;
    QPointer<assignment_page> m_page;

private:
    void build(control_panel &) override { } // the page takes the place of the panel

    ctrl_funcs_box_fm_i *m_box = nullptr; // lives as long as the page
};

// Keys that keep a function in a byte, and those that keep it in a word.
interface_i *make_byte_key_control();
interface_i *make_word_key_control();
