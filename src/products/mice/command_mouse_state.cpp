#include "contracts/ipc.h"
#include "products/base/wireless_rows.h"
#include "products/mice/command_mouse_model.h"
#include "products/mice/mouse_state.h"

namespace
{
// A command mouse, on its cable or behind its receiver, as its pages know it.
class command_mouse_state final : public mouse_state, private wireless_records
{
public:
    command_mouse_state(const command_mouse_model &model, int type)
        : mouse_state(model.mouse, type, model.keys(), [&model] { return model.layout(); })
        , wireless_records(model, type)
        , m_row(model)
    {
        add_wireless_fields(model, *this, m_profile, m_fields);
        if (!model.makes_sounds)
            std::erase_if(m_panels,
                [](const panel_row &row) { return row.control == component::sound_feedback_control; });

        const int usual = int(m_panels.size());
        add_battery();
        model.add_boxes(*this, m_wireless);
        std::rotate(m_panels.begin() + 1, m_panels.begin() + usual, m_panels.end()); // right behind the DPI
    }

    bool is_away() const override { return !m_is_linked; }

    void take_news(quint32 command, const QByteArray &data, product_state &known) override
    {
        mouse_state::take_news(command, data, known);
        if (command == MSC_WIRELESS_STATUS)
            for (command_mouse_state *state : {this, &static_cast<command_mouse_state &>(known)}) {
                record_reader in(data);
                state->m_news.read_news(in);
            }
    }

private:
    void add_battery()
    {
        const bool has_cable = type() != m_row.receiver;
        const auto percent = [this] { return m_row.percent(quint8(m_level)); };
        battery_rows rows = {.percent = percent,
            .is_charging = [=] { return has_cable && percent() < 100; },
            .warning_on = value_in(m_wireless, {.at = m_row.wireless.warning_at}),
            .icon_on = value_in(m_wireless, {.at = m_row.wireless.icon_at})};
        if (!has_cable) {
            rows.minutes_left = [this] {
                return m_row.minutes_left(quint8(m_level), m_settings.at(profile()), m_wireless);
            };
            if (m_row.tells_signal)
                rows.signal = [this] { return std::clamp<int>(m_signal, 0, 100); };
        }
        add_battery_box(*this, rows);
    }

    const command_mouse_model &m_row;
};
} // namespace

std::unique_ptr<product_state> make_command_mouse_state(int type)
{
    const command_mouse_model *model = find_command_mouse_model(type);
    return model && model->receiver ? std::make_unique<command_mouse_state>(*model, type) : nullptr;
}
