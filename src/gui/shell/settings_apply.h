#pragma once

#include <QObject>
#include <QTimer>
#include <QVector>

class control_center;
class dimming;

// Sends what the user changed, one product after the other. The monitor answers each apply and each reset
// with one unlock when the device has its settings; then the next is sent. Meanwhile the window is dimmed.
class settings_apply final : public QObject
{
    Q_OBJECT
public:
    settings_apply(control_center &center, dimming &dark);

    // These return at once.
    bool apply_all(); // true when settings that products share were among it
    void apply_changes(); // leaves alone what has not changed, even if a device has missed it
    void apply_later(const QVector<int> &products);
    void take_back_live_values(); // what devices have got at once since the last apply

    void on_reset_sent(int product);
    void on_unlock();
    void on_product_leaving(int product);
    void give_up(); // the monitor is gone
    bool is_running() const { return !m_unanswered.isEmpty(); }
    bool has_left_out() const { return m_has_left_out; } // a change, for want of room to hand it over

signals:
    void finished(); // nothing waits any longer

private:
    struct request {
        int product; // product::suite for what all share
        bool is_reset = false;
    };

    bool start(const QVector<int> &products);
    QVector<int> devices() const;
    void end_look_at_stand();
    void advance();
    bool send(int product);
    bool has_changes(int product) const;
    void await(const request &sent);

    control_center &m_center;
    dimming &m_dark;
    QVector<int> m_waiting;
    bool m_has_left_out = false;
    QVector<request> m_unanswered; // the oldest first
    QTimer m_patience;
};
