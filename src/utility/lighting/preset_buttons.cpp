#include "kit/flow_layout.h"
#include "kit/host.h"
#include "utility/function_controls/control_panel.h"
#include "utility/lighting/preset_control.h"

#include <QButtonGroup>
#include <QPushButton>
#include <QScrollArea>

namespace
{
// A tile for each preset effect.
class buttons_panel final : public QScrollArea, public form_base_c
{
public:
    buttons_panel()
    {
        setObjectName("preset_effect_btn_setting_fm");
        setWidgetResizable(true);
        setWidget(new QWidget);
        for (const preset_look &look : preset_looks)
            tiles.addButton(make_tile(look), look.effect);
        arrange(true);
        attach_to_host(this);
    }

    void arrange(bool flows)
    {
        constexpr int margin = 12, spacing = 11;
        m_flows = flows;
        delete widget()->layout();
        QLayout *layout = flows ? static_cast<QLayout *>(new FlowLayout(widget(), margin, spacing, spacing))
                                : new QVBoxLayout(widget());
        layout->setContentsMargins(margin, margin, margin, margin);
        layout->setSpacing(spacing);
        for (QAbstractButton *tile : tiles.buttons())
            if (tile->isEnabled())
                layout->addWidget(tile);
    }

    void hide_effect(int effect)
    {
        if (QAbstractButton *tile = tiles.button(effect)) {
            tile->setEnabled(false);
            tile->hide();
            arrange(m_flows);
        }
    }

    QButtonGroup tiles;

private:
    static QPushButton *make_tile(const preset_look &look)
    {
        auto *tile = make_widget<QPushButton>(look.button, look.text);
        tile->setProperty("font_role", "EurostileBla 10");
        tile->setCheckable(true);
        tile->setFixedSize(95, 80);
        tile->setStyleSheet(
            QString("QPushButton { border: none; padding: 40px 0 0; background: url(%1_normal.png); }"
                    "QPushButton:hover, QPushButton:focus { background: url(%1_over.png); }"
                    "QPushButton:pressed, QPushButton:checked { background: url(%1_down.png); }")
                .arg(QString(":/graphics/key_illumination/preset/mix/") + look.tile));
        return tile;
    }

    bool m_flows = true;
};

constexpr control_row row = {component::preset_effect_control, control_type::preset_buttons};

class preset_buttons_control final
    : public preset_control<preset_effect_btn_setting_funcs_i, buttons_panel, row>
{
public:
    void set_checked_effect(int effect) override
    {
        on_panel([effect](buttons_panel &panel) {
            if (QAbstractButton *tile = panel.tiles.button(effect))
                tile->setChecked(true);
        });
    }
    void hide_effect(int effect) override
    {
        on_panel([effect](buttons_panel &panel) { panel.hide_effect(effect); });
    }
    void set_flow_layout(bool flows) override
    {
        on_panel([flows](buttons_panel &panel) { panel.arrange(flows); });
    }

protected:
    buttons_panel *make_panel() override
    {
        auto *panel = new buttons_panel;
        QObject::connect(&panel->tiles, &QButtonGroup::idClicked,
            telling(&preset_effect_btn_setting_funcs_listener_i::on_preset_effect_clicked));
        return panel;
    }
};
} // namespace

interface_i *make_preset_buttons_control()
{
    return make_component<preset_buttons_control>();
}
