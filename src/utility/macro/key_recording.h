#pragma once

#include "platform/key_capture.h"
#include "utility/macro/macro_steps.h"

#include <QSet>

// One recording: while it lives, every key of the keyboard becomes a step of the macro and reaches no window.
class key_recording final : public QObject
{
    Q_OBJECT
public:
    struct delays {
        bool wanted = false;
        int fixed = 0; // ms; 0: as long as the user takes
    };

    key_recording(macro_steps &steps, int index, delays delays, QWindow *window);
    ~key_recording() override;

signals:
    void filled(); // the macro takes no more keys
    void failed(); // another program holds the keyboard

private:
    void record(const captured_key &key);
    void record_delay();

    macro_steps &m_steps;
    const delays m_delays;
    int m_index;
    std::optional<qint64> m_last_key_time;
    QSet<int> m_held;
    key_capture m_capture;
};
