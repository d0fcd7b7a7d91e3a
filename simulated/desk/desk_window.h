#pragma once

#include "simulated/desk/bench_link.h"

#include <QJsonArray>
#include <QMap>
#include <QWidget>

class QHBoxLayout;
class QLineEdit;
class QListWidget;
class QListWidgetItem;
class device_card;

// The simulated devices: those in the drawer on the left, those plugged in on the right.
class desk_window : public QWidget
{
public:
    desk_window();

protected:
    void resizeEvent(QResizeEvent *) override { arrange_cards(); }

private:
    void refresh();
    void show_devices(const QJsonArray &devices);
    void show_drawer(const QJsonArray &devices);
    void arrange_cards();

    bench_link m_bench;
    QLineEdit *m_filter;
    QListWidget *m_drawer;
    QWidget *m_desk;
    QHBoxLayout *m_columns;
    QMap<QString, device_card *> m_cards; // by the device's name
};
