#pragma once

#include <QObject>
#include <QPointer>

class QWindow;

struct captured_key {
    quint8 usage;
    bool pressed;
};

// While it runs every key belongs to a dialog alone: neither another window nor the window manager nor the
// dialog's own widgets see it. The mouse is not affected. It ends by itself when the window is hidden, so
// that no program can keep the keyboard for itself.
class key_capture final : public QObject
{
    Q_OBJECT
public:
    ~key_capture() override { stop(); }

    void start(QWindow *window); // also before the window is shown
    void stop();
    bool is_active() const { return m_is_active; }

signals:
    void captured(const captured_key &key); // without auto-repeat
    void failed(); // another program holds the keyboard: nothing will be captured

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void grab(int tries);

    QPointer<QWindow> m_window;
    bool m_is_active = false;
};
