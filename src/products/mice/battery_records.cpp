#include "products/mice/battery_records.h"

#include "contracts/ipc.h"
#include "foundation/ui_text.h"
#include "products/base/wireless_rows.h"

#include <numeric>

void battery_records::add_fields(field_list &fields)
{
    fields.add(wishes, {.key = "m_SWirelessSetting"});
    fields.add(status, {.comes_back = false});
    fields.add(is_on_bluetooth, {.comes_back = false});
}

void battery_records::add_box(product_state &page)
{
    enum { text_bluetooth = 4550, text_not_connected, text_connected };
    add_battery_box(page,
        {.percent = [this] { return level(); },
            .minutes_left = [this] { return vask_air_minutes_left(level()); },
            .warning_on = value_in(wishes, {.at = popup_at}),
            .icon_on = value_in(wishes, {.at = icon_at})},
        {page.reading(
            "bluetooth", text_bluetooth, [this] { return is_on_bluetooth; },
            [](int is_on) { return get_ui_text(is_on ? text_connected : text_not_connected); })});
}

void battery_records::take_news(quint32 command, const QByteArray &data)
{
    if (qint8 told = 0; command == MSC_WIRELESS_STATUS && read_all(data, told))
        status[level_at] = char(told);
    if (command == MSC_BLUETOOTH_LINK)
        read_all(data, is_on_bluetooth);
}

int vask_air_minutes_left(int percent)
{
    constexpr int tenths[] = {2110, 410, 375, 330, 1460, 2370, 1710, 2150, 905, 1915}; // from the lowest on
    return std::accumulate(tenths, tenths + std::clamp((percent + 9) / 10, 0, 10), 0);
}
