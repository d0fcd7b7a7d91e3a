#pragma once

#include "foundation/form_base.h"
#include "kit/fading_notice.h"

namespace Ui
{
class battery_tip_fm_c;
}

// Shows in the corner of the screen how full the battery of a device is, until it is clicked.
class battery_tip_fm_c final : public fading_notice, public form_base_c
{
public:
    battery_tip_fm_c(interface_i *host, const QString &picture);
    ~battery_tip_fm_c();

    void set_battery_percent(int percent);
    void set_time_left(int minutes); // shown in whole hours, and one at least
    void set_disconnected();
    void set_image_min_height(int pixels);
    void retranslate() override;

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    std::unique_ptr<Ui::battery_tip_fm_c> m_form;
    std::optional<int> m_percent; // nothing: the device is away
    int m_minutes;
};
