#pragma once

#include "dormant/monitor/game_state_endpoint.h"
#include "lighting/painters/painter.h"

// Shows the hero of Dota 2 on a keyboard: health and mana as bars in the first two rows, abilities in the
// third, items in the fifth, and a red flash when he is hurt. It listens to the game for as long as it lives.
class dota_2_effect_c final : public effect_painter
{
public:
    explicit dota_2_effect_c(quint16 port = gsi_dota2_c::usual_port);

    const gsi_dota2_c &endpoint() const { return m_endpoint; }
    int pause() const override { return 50; }

protected:
    void on_start() override { qDebug("dota_2_effect_c::init_group_data()"); }
    void paint(zone_grid &frame) override;

private:
    gsi_dota2_c m_endpoint;
    game_state m_state;
    int m_flash_frames = 0;
};

interface_i *create_dota_2_effect(); // a factory for the effect controller
