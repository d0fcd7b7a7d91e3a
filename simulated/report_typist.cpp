#include "simulated/report_typist.h"

#include "platform/input.h"

report_typist::~report_typist()
{
    hold_keys({});
    hold_buttons(0);
}

void report_typist::take(const QByteArray &report)
{
    if (report.size() == 5 && report[0] == 4)
        hold_buttons(report[1]);
    if (report.size() != 9 || report[0] != 7)
        return;
    QByteArray usages;
    for (int bit = 0; bit < 8; ++bit)
        if (report[1] >> bit & 1)
            usages += char(0xE0 + bit);
    for (const quint8 usage : report.mid(3))
        if (usage > 0 && usage <= 0x65)
            usages += char(usage);
    hold_keys(usages);
}

void report_typist::hold_keys(const QByteArray &usages)
{
    const QByteArray before = std::exchange(m_keys, usages);
    for (const char usage : before)
        if (!usages.contains(usage))
            send_key(usage, false);
    for (const char usage : usages)
        if (!before.contains(usage))
            send_key(usage, true);
}

void report_typist::hold_buttons(int buttons)
{
    const int changed = buttons ^ std::exchange(m_buttons, buttons);
    int bit = 1;
    for (const mouse_button button : {mouse_button::left, mouse_button::right, mouse_button::middle}) {
        if (changed & bit)
            send_button(button, buttons & bit);
        bit <<= 1;
    }
}
