#pragma once

#include "contracts/effect_setting.h"
#include "kit/drop_down.h"
#include "utility/lighting/effect_page_style.h"

class QLabel;
class QPushButton;
class effect_panel;
class slider_c;

// A list of effects, and below it what the chosen one has to set or to say.
class effect_page final : public QWidget,
                          public form_base_c,
                          public effect_setting_i,
                          public combobox_fm_client_i
{
public:
    explicit effect_page(const effect_page_style *style);
    ~effect_page() override;

    void *query_interface(const guid &id) override
    {
        return find_interface<effect_setting_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }

    void set_client(effect_setting_client_i *client) override { m_client = client; }
    void attach(QWidget *host) override;
    void set_product_type(int type) override { m_product_type = type; }
    void set_effects(const QVector<int> &effects) override;
    bool is_custom_color() override;
    void set_custom_color(bool is_custom) override;
    void set_speed(int speed) override;
    void set_brightness(int brightness) override;
    void set_orva_brightness(int brightness) override;
    void set_color_selection(quint8 selection) override;
    int current_effect() override { return m_effects.current_item(); }
    void select_effect(int effect) override { m_effects.set_current_item(effect); }
    void apply_effect_layout(int effect) override;
    void show_effect(int effect) override;
    QVector<QColor> colors() override;
    QWidget *settings_widget() override { return m_settings; }
    void set_speed_range(int lowest, int highest) override;
    void set_brightness_range(int lowest, int highest) override;
    void set_color_area_enabled(bool enabled) override { m_has_color_area = enabled; }
    QWidget *orva_brightness_widget() override { return m_orva_brightness; }

    void on_selection_changed(combobox_fm_i *, int effect) override;
    void retranslate() override;

protected:
    void showEvent(QShowEvent *) override { lay_out_description(); }
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    QPushButton *make_effect_button();
    QWidget *make_settings();
    QWidget *make_description();
    void report_to_client();
    void lay_out_description();

    template <class... Parameters, class... Arguments>
    void tell(void (effect_setting_client_i::*operation)(Parameters...), Arguments... arguments)
    {
        if (m_client)
            (m_client->*operation)(Parameters(arguments)...);
    }

    const effect_page_style &m_style;
    effect_setting_client_i *m_client = nullptr;
    int m_product_type = 0;
    bool m_has_color_area = true;

    combobox_fm_c m_effects;
    effect_panel *const m_panel;
    slider_c *const m_orva_slider;
    QPointer<QWidget> m_orva_brightness; // the caller may have given it a parent
    QLabel *m_icon;
    QPushButton *m_button;
    QWidget *m_settings;
    QWidget *m_description;
};
