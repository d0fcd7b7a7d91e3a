#pragma once

#include <QObject>
#include <QVector>

class control_center;

// Sends what the user changed, one product after the other. The monitor answers each with an unlock when the
// device has its settings; until then the main window is dimmed.
class settings_apply final : public QObject
{
public:
    explicit settings_apply(control_center &center)
        : m_center(center)
    {
    }

    bool apply_all(); // returns when all is done; true when settings that products share were among it
    void apply_later(const QVector<int> &products);
    void skip(int product); // it left: nobody will answer for it
    bool is_running() const { return m_is_running; }

private:
    void apply_waiting();
    bool wait_for_monitor(bool with_animation);

    control_center &m_center;
    QVector<int> m_waiting;
    int m_current = 0;
    bool m_is_running = false;
};
