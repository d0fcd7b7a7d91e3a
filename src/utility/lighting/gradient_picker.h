#pragma once

#include "contracts/color_pickers.h"
#include "kit/anchored_popup.h"
#include "kit/drop_down.h"

class QPushButton;
class color_fields;
class color_swatch;
class color_wheel;
class gradient_bar;

// Edits a solid colour, or a gradient onto which the user drags colours. The gradient can be dragged to one
// of twelve places that keep it.
class gradient_picker final : public anchored_popup, public btn_color_picker_ex_i, public combobox_fm_client_i
{
public:
    gradient_picker();

    void *query_interface(const guid &id) override
    {
        return find_interface<btn_color_picker_ex_i, combobox_fm_client_i, listener_i, language_listener_i>(
            this, id);
    }
    void release() override { delete this; }

    void set_client(btn_color_picker_ex_client_i *client) override { m_client = client; }
    void show_at(QPoint position) override { open_at(position, 0, 76); }
    void close_picker() override { close(); }
    void set_custom_gradients(const QVector<key_gradient_t> &gradients) override;
    key_gradient_t gradient() override;
    void set_gradient(const key_gradient_t &gradient) override;
    QVector<key_gradient_t> custom_gradients() override;

    void on_selection_changed(combobox_fm_i *, int direction) override;
    void retranslate() override;

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;
    void closeEvent(QCloseEvent *event) override;

private:
    struct place {
        color_swatch *swatch;
        std::optional<key_gradient_t> gradient;
    };

    void add_tools();
    void add_presets();
    void add_places();
    void add_flow_and_gradient();

    void show_color(const QColor &color);
    void pick(const QColor &color);
    void make_solid();
    void set_solid_mode(bool is_solid);
    void on_stops_edited();
    void tell_change();

    place *chosen_place(); // null for none
    void choose(const place *chosen);
    void take(const place &chosen);
    static void fill(place &target, const std::optional<key_gradient_t> &gradient);

    bool follow_drag(QWidget *source, const QMouseEvent &event); // true when the event was part of one
    void drop(QWidget *source, QPoint point);

    btn_color_picker_ex_client_i *m_client = nullptr;
    key_gradient_t m_edited; // its stops are those of the bar
    bool m_is_solid = true;

    color_wheel *m_wheel;
    color_fields *m_fields;
    color_swatch *m_solid; // holds the current colour
    gradient_bar *m_bar;
    std::vector<place> m_places;
    QPushButton *m_flow_button;
    combobox_fm_c m_flows{true};

    std::optional<QPoint> m_grip; // where a drag may have begun
    color_swatch *m_dragged; // follows the pointer
};
