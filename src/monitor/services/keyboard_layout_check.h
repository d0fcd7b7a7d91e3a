#pragma once

#include "devices/base/device_worker.h"

class popup_frame;

// The Kaldor TKL keeps the layout of its key caps in its firmware. When it names one that nobody knows, the
// user is asked, and the keyboard takes the answer and starts anew. The check ends with the object.
class keyboard_layout_check final : public QObject
{
public:
    keyboard_layout_check(int product_type, std::function<void(bool is_restarting)> then);
    ~keyboard_layout_check() override;

private:
    void on_report(const QByteArray &report);
    int ask_user(); // -1 when there is no answer
    void write(int region, const QByteArray &report);
    void finish(bool is_restarting);
    void log_step(const char *what) const;

    const int m_product_type;
    device_worker m_worker;
    std::function<void(bool)> m_then;
    std::unique_ptr<popup_frame> m_popup;
};
