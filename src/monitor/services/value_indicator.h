#pragma once

#include "contracts/monitor_services.h"
#include "kit/fading_notice.h"

#include <memory>

// A level bar with its number near the top left corner of the screen, while the user turns a dial.
class value_indicator_fm_c final : public fading_notice
{
public:
    value_indicator_fm_c();

    void show_value(double value, double maximum, double minimum, const QString &text);
    void set_text(const QString &text); // stands in place of the number

protected:
    QPoint place_in(const QRect &free_area) const override { return free_area.topLeft() + QPoint(50, 60); }
    void paintEvent(QPaintEvent *event) override;
    void enterEvent(QEvent *) override { } // a pointer that happens to rest there must not hold it
    void leaveEvent(QEvent *) override { }

private:
    int m_number = 0;
    double m_level = 0; // 0 to 1
    QString m_text;
};

// Makes the window when it is first needed.
class value_indicator final : public value_indicator_i
{
public:
    void *query_interface(const guid &id) override { return find_interface<value_indicator_i>(this, id); }
    void release() override { delete this; }
    void show(double value, double maximum, double minimum, const QString &text) override;

private:
    std::unique_ptr<value_indicator_fm_c> m_window;
};
