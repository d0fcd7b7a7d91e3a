#include "contracts/dpi_switcher.h"

#include "contracts/asked_profile.h"
#include "contracts/ctrl_center_kernel.h"
#include "kit/host.h"
#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"
#include "utility/function_controls/dpi_calibration.h"
#include "utility/function_controls/dpi_row.h"

#include <QMap>
#include <QPushButton>

namespace
{
constexpr int level_count = 5;

class dpi_switcher_control final : public control_with<dpi_switcher_ex_ctrl_funcs_i>,
                                   public dpi_switcher_ex_ctrl_funcs_attribute_i,
                                   public dpi_switcher_options_i
{
public:
    using control_with::control_with;
    using listener = dpi_switcher_ex_ctrl_funcs_listener_i;

    void *query_interface(const guid &id) override
    {
        if (id == dpi_switcher_ex_ctrl_funcs_attribute_i::iid)
            return static_cast<dpi_switcher_ex_ctrl_funcs_attribute_i *>(this);
        if (id == dpi_switcher_options_i::iid)
            return static_cast<dpi_switcher_options_i *>(this);
        return control_with::query_interface(id);
    }
    void release() override { control_with::release(); }

    int get_active_slot() override { return m_active; }
    bool is_slot_enabled(int slot) override { return m_levels.value(slot).enabled; }
    bool is_slot_auto(int slot) override { return m_levels.value(slot).auto_dpi; }
    bool is_xy_mode() override { return m_xy_mode; }
    int get_slot_x(int slot) override { return m_levels.value(slot).x; }
    int get_slot_y(int slot) override { return m_levels.value(slot).y; }

    void set_active_slot(int slot) override { set(m_active, slot); }
    void set_xy_mode(bool on) override
    {
        if (on == m_xy_mode)
            return;
        m_xy_mode.set(on);
        show_directions();
        for (int slot = 0; slot < level_count; ++slot)
            share_value(slot);
    }
    void set_slot_enabled(int slot, bool on) override
    {
        const bool before = std::exchange(m_levels[slot].enabled, on);
        refresh();
        if (on != before && m_xy_box)
            tell(&listener::on_slot_enabled_changed, slot, on);
    }
    void set_slot_auto(int slot, bool on) override { set(m_levels[slot].auto_dpi, on); }
    void set_slot_x(int slot, int dpi) override
    {
        set(m_levels[slot].x, dpi);
        share_value(slot);
    }
    void set_slot_y(int slot, int dpi) override { set(m_levels[slot].y, dpi); }

    void set_range(int maximum, int minimum, int step) override
    {
        m_range.maximum = maximum;
        m_range.minimum = minimum;
        m_range.step = std::max(1, step);
    }
    void set_scale(
        const QVector<int> &values, const QVector<QString> &labels, const QVector<double> &percents) override
    {
        m_range.values = values;
        m_range.labels = labels;
        m_range.percents = percents;
    }
    void set_critical_dpi(int from, int step) override
    {
        m_range.critical_from = from;
        m_range.critical_step = std::max(1, step);
    }
    void set_calibration_slot(int slot, int x, int) override
    {
        m_calibrated_slot = slot;
        m_calibrated_dpi = x;
    }
    void set_xy_option_visible(bool visible) override
    {
        m_has_xy_option = visible;
        if (m_xy_box)
            m_xy_box->setVisible(visible);
    }
    void set_auto_option_visible(bool visible) override { m_has_auto_option = visible; }
    void set_switches_visible(bool visible) override { m_has_switches = visible; }

private:
    template <class Value> void set(Value &member, const Value &value)
    {
        member = value;
        refresh();
    }

    void build(control_panel &panel) override
    {
        m_rows.clear();
        for (int slot = 0; slot < level_count; ++slot) {
            auto *row = new dpi_row(slot, m_range);
            QObject::connect(row, &dpi_row::chosen, [this, slot] { choose(slot); });
            QObject::connect(row, &dpi_row::enabled_edited, [this, slot](bool on) {
                set(m_levels[slot].enabled, on);
                tell(&listener::on_slot_enabled_changed, slot, on);
            });
            QObject::connect(row, &dpi_row::auto_edited, [this, slot](bool on) {
                set(m_levels[slot].auto_dpi, on);
                tell(&listener::on_slot_auto_changed, slot, on);
                if (!on)
                    edit_y(slot, m_levels[slot].x);
            });
            QObject::connect(row, &dpi_row::x_edited, [this, slot](int dpi) { edit_x(slot, dpi); });
            QObject::connect(row, &dpi_row::y_edited, [this, slot](int dpi) { edit_y(slot, dpi); });
            row->set_auto_option_visible(m_has_auto_option);
            row->set_switch_visible(m_has_switches);
            panel.add(row);
            m_rows.append(row);
        }
        m_xy_box = make_check_box("cb_x_y_sens", 871, m_xy_mode);
        auto *calibrate = make_widget<QPushButton>("btn_calibrate_dpi", 499);
        calibrate->setProperty("look", "action");
        calibrate->setMinimumWidth(120);
        QObject::connect(calibrate, &QPushButton::clicked, [this] { this->calibrate(); });
        QHBoxLayout *last = panel.add_row();
        last->addWidget(m_xy_box);
        last->addStretch();
        last->addWidget(calibrate);
        m_xy_box->setVisible(m_has_xy_option);
        refresh();
        for (int slot = 0; slot < level_count; ++slot)
            tell(&listener::on_slot_enabled_changed, slot, m_levels[slot].enabled);
    }

    void refresh()
    {
        for (int slot = 0; slot < m_rows.size(); ++slot)
            if (m_rows[slot])
                m_rows[slot]->show_level(m_levels[slot], slot == m_active, m_xy_mode);
    }

    // Rows for both directions are taller.
    void show_directions()
    {
        refresh();
        for (dpi_row *row : qAsConst(m_rows))
            if (row)
                row->layout()->activate();
        fit_panel();
    }

    void choose(int slot)
    {
        if (slot == m_active)
            return;
        set(m_active, slot);
        tell(&listener::on_active_slot_changed, slot);
    }

    void edit_x(int slot, int dpi)
    {
        set(m_levels[slot].x, dpi);
        tell(&listener::on_slot_x_changed, slot, dpi);
        if (!m_xy_mode)
            edit_y(slot, dpi);
    }

    void edit_y(int slot, int dpi)
    {
        set(m_levels[slot].y, dpi);
        tell(&listener::on_slot_y_changed, slot, dpi);
    }

    // While a panel shows one value for both directions, the page may set the first alone.
    void share_value(int slot)
    {
        if (m_xy_box && !m_xy_mode && m_levels[slot].y != m_levels[slot].x)
            edit_y(slot, m_levels[slot].x);
    }

    void calibrate()
    {
        const QPointer<QCheckBox> asked_on = m_xy_box;
        const asked_profile profile(product());
        const int slot = m_calibrated_slot;
        const std::optional<int> dpi = calibrate_dpi(m_range, m_calibrated_dpi, m_xy_box);
        if (!dpi || !asked_on)
            return; // declined, or the page left meanwhile, perhaps with this control
        m_calibrated_dpi = *dpi;
        profile.store([&] {
            edit_x(slot, *dpi);
            if (m_xy_mode)
                edit_y(slot, *dpi);
        });
        if (ctrl_center_kernel_i *center = get_ctrl_center())
            center->apply_all();
    }

    // Both directions share a value again.
    void on_xy_mode_edited(bool on)
    {
        show_directions();
        for (int slot = 0; slot < level_count && !on; ++slot)
            edit_y(slot, m_levels[slot].x);
        tell(&listener::on_xy_mode_changed, on);
    }

    dpi_range m_range;
    QMap<int, dpi_slot_t> m_levels{{0, {}}, {1, {}}, {2, {}}, {3, {}}, {4, {}}};
    int m_active = 0;
    setting<bool> m_xy_mode{false, [this](bool on) { on_xy_mode_edited(on); }};
    bool m_has_xy_option = true;
    bool m_has_auto_option = true;
    bool m_has_switches = true;
    int m_calibrated_slot = 0;
    int m_calibrated_dpi = 1200;
    QVector<QPointer<dpi_row>> m_rows;
    QPointer<QCheckBox> m_xy_box;
};
} // namespace

ctrl_funcs_c *make_dpi_switcher_control(const control_row &row)
{
    return new dpi_switcher_control(row);
}
