#include "platform/key_capture.h"
#include "platform/keys.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QTimer>
#include <QWindow>

void key_capture::start(QWindow *window)
{
    stop();
    m_window = window;
    qApp->installEventFilter(this);
    if (window && window->isExposed())
        grab(20);
}

void key_capture::stop()
{
    if (m_window && m_is_active)
        m_window->setKeyboardGrabEnabled(false);
    m_is_active = false;
    m_window = nullptr;
    if (qApp)
        qApp->removeEventFilter(this);
}

// The keyboard can be taken for a moment, by a menu that is just closing for instance.
void key_capture::grab(int tries)
{
    if (!m_window || m_is_active)
        return;
    m_is_active = m_window->setKeyboardGrabEnabled(true);
    if (m_is_active)
        return;
    if (tries == 0)
        emit failed();
    else
        QTimer::singleShot(50, this, [this, tries] { grab(tries - 1); });
}

bool key_capture::eventFilter(QObject *watched, QEvent *event)
{
    const QEvent::Type type = event->type();
    if (watched == m_window && type == QEvent::Expose && m_window->isExposed())
        grab(20);
    if (watched == m_window && type == QEvent::Hide)
        stop();
    if (!m_is_active)
        return false;

    if (type == QEvent::ShortcutOverride) {
        event->accept(); // so that no shortcut of the program starts
        return true;
    }
    if (type != QEvent::KeyPress && type != QEvent::KeyRelease)
        return false;
    const auto *key = static_cast<QKeyEvent *>(event);
    const quint8 usage = input_code_to_usage(int(key->nativeScanCode()) - 8);
    if (usage != 0 && !key->isAutoRepeat())
        emit captured({usage, type == QEvent::KeyPress});
    return true;
}
