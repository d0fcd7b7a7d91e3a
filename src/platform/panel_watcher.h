#pragma once

#include <QAbstractNativeEventFilter>
#include <QObject>

// Tells once that the desktop has a place for the icons of programs. Programs that start with the session
// are often there before it.
class panel_watcher final : public QObject, private QAbstractNativeEventFilter
{
    Q_OBJECT
public:
    panel_watcher();

signals:
    void found();

private slots:
    void look();

private:
    bool nativeEventFilter(const QByteArray &type, void *event, long *result) override;
    void tell();

    bool m_is_found = false;
};
