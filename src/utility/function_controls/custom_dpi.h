#pragma once

#include "contracts/popups.h"
#include "foundation/form_base.h"
#include "utility/function_controls/dpi_row.h"

class popup_frame;
class slider_ex_c;

// component::custom_dpi, such as for a button that slows the pointer down while it is held.
class custom_dpi_fm_c final : public QWidget, public form_base_c, public custom_dpi_fm_i
{
public:
    custom_dpi_fm_c();

    void *query_interface(const guid &id) override
    {
        return find_interface<custom_dpi_fm_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    void setup(int maximum, int minimum, int step, int value, int threshold, int rounding) override;
    void add_scale_mark(int value, const QString &label, double percent) override;
    int exec() override;
    void close() override;
    int value() override { return m_value; }

protected:
    bool eventFilter(QObject *spin_box, QEvent *event) override;

private:
    void round_typed_value();

    slider_ex_c *m_slider;
    slider_spin *m_editor;
    popup_frame *m_frame = nullptr; // while it runs
    dpi_range m_typed;
    int m_value = 800;
};
