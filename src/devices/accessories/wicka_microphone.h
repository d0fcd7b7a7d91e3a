#pragma once

#include "devices/base/computer_set_device.h"
#include "devices/base/device_light.h"
#include "products/accessories/microphone_records.h"

// The light of the Wicka. All is output report 8: 80 and three bytes, of which the highest three bits say
// what is meant (steady, breathing, streamed, off, on) and the other 21 are the colour. Four zeros end a
// series.
class wicka_microphone_c final : public computer_set_device_c, private microphone_records
{
public:
    explicit wicka_microphone_c(int product_type);

    int mcu_version() override { return 1; }
    int dfu_version() override { return 1; }

private:
    void on_firmware_told(const std::optional<fw_info_t> &told) override;
    void write_changes() override;
    device_worker::job farewell() override;

    quint8 byte(int at) const { return quint8(m_lights.at(current_profile()).at(at)); }
    QColor color() const { return {byte(red_at), byte(red_at + 1), byte(red_at + 2)}; }
    bool is_own_effect() const;
    light_plan plan(orva_device_base_c &face);

    device_light m_light;
};
