#pragma once

#include "simulated/desk/bench_link.h"

#include <QJsonArray>
#include <QMap>
#include <QWidget>

class QMenu;
class QCheckBox;
class QVBoxLayout;
class device_card;

// The simulated devices that are plugged in, one below the other; a menu holds the rest. The window never
// takes the focus, so that what the devices type arrives where the user works.
class desk_window : public QWidget
{
public:
    desk_window();

private:
    void refresh();
    void show_cards();
    void fill_drawer(QMenu *drawer);

    bench_link m_bench;
    QJsonArray m_items; // as the bench lists them
    QVBoxLayout *m_column;
    QCheckBox *m_plugs_outdated;
    QMap<QString, device_card *> m_cards; // by the bench's name
};
