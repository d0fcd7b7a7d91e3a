#pragma once

#include <QPointer>
#include <QTimer>
#include <QWidget>

// Tells when the pointer has rested on a widget for a while, and when it leaves it again.
class hover_watcher : public QObject
{
    Q_OBJECT
public:
    explicit hover_watcher(QObject *parent);

    void watch(QWidget *anchor); // in place of the one before
    QWidget *anchor() const { return m_anchor; }

signals:
    void rested();
    void left(); // only after rested

protected:
    bool eventFilter(QObject *anchor, QEvent *event) override;

private:
    void leave();

    QPointer<QWidget> m_anchor;
    QTimer m_delay;
    bool m_rested = false;
};
