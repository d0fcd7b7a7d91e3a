#pragma once

#include <QObject>
#include <QPointer>

#include <functional>

class QWindow;

struct captured_key {
    quint8 usage;
    quint8 scan_code;
    quint8 flags; // bit 0: extended key
    bool pressed;
};

// While it runs every key belongs to a dialog alone: neither another window nor the window manager nor the
// dialog's own widgets see it. The mouse is not affected. Ends by itself when the window is hidden, so that
// no program can keep the keyboard for itself.
class key_capture final : public QObject
{
    Q_OBJECT
public:
    using listener = std::function<void(const captured_key &)>;

    ~key_capture() override { stop(); }
    void start(QWindow *window, listener on_key); // also before the window is shown
    void stop();
    bool is_active() const { return m_is_active; }

signals:
    void failed(); // the system keeps the keyboard to itself: nothing will be captured

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void grab(int tries);

    QPointer<QWindow> m_window;
    listener m_on_key;
    bool m_is_active = false;
};
