#include "utility/key_assignment/key_control.h"

#include "kit/host.h"
#include "utility/function_controls/control_box.h"
#include "utility/function_controls/control_table.h"

static constexpr control_row row = {.type = control_type::key_assignment};

key_control::key_control()
    : ctrl_funcs_c(row)
{
}

void *key_control::query_interface(const guid &id)
{
    return id == key_assignment_drawing_i::iid ? static_cast<key_assignment_drawing_i *>(this)
                                               : ctrl_funcs_c::query_interface(id);
}

void key_control::release()
{
    destroy_panel();
    ctrl_funcs_c::release();
}

void key_control::create_panel(QWidget *parent)
{
    if (!parent || !m_host || !m_host->product_kernel())
        return;
    if (!m_page) {
        std::unique_ptr<assignment_model> model =
            make_model(*m_host->product_kernel(), m_host->provider_root());
        if (!model)
            return;
        m_box = new ctrl_funcs_box_fm_c;
        m_box->set_control(this);
        m_box->set_icon(":/graphics/key_assignment/key_assignment.png");
        m_box->set_favorite_visible(false); // a whole page has no room among the favourites
        m_page = new assignment_page(std::move(model), m_catalogue, m_picture, *m_box);
        attach_to_host(m_page); // fills it; the product may call back for the marks
    }
    m_box->place(parent, m_page);
}

void key_control::destroy_panel()
{
    if (m_page)
        m_box->release();
}

void key_control::set_drawn_layout(const key_layout &layout)
{
    m_picture.drawn = layout;
    if (m_page)
        m_page->reload_picture();
}

void key_control::set_files(const layout_files &files, int view_mode)
{
    m_picture.files = files;
    m_picture.view_mode = view_mode;
    set_drawn_layout({});
}

void key_control::set_design_size(const QSize &size)
{
    m_picture.design_size = size;
    if (m_page)
        m_page->reload_picture();
}
