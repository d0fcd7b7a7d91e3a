#pragma once

#include "gui/shell/product_shelf.h"

#include <QTimer>

class control_center;
class main_window;
class product_strip;

// The products in the title bar: follows the devices at the computer, gives connected ones their kernels, and
// selects one. There is a selected product whenever one can be.
class product_list final : public QObject
{
    Q_OBJECT
public:
    product_list(main_window &window, product_strip &strip);

    QVector<int> shown() const { return m_shelf.places(); }
    void select(int type); // a product that is away: as soon as it is back

    // While its firmware is written, a device comes and goes; it stays as it was.
    void hold(int type) { m_held += type; }
    void release(int type);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void follow_devices();
    bool awaits_other_half();
    void add_kernels();
    void keep_selection(const QSet<int> &newcomers);
    bool can_open(int type) const;
    int find_first(const QSet<int> &types, bool with_features) const;
    void open(int type);
    void clear_selection();
    void show_places();
    void open_menu(int type);
    void remove_product(int type);

    main_window &m_window;
    control_center &m_center;
    product_strip &m_strip;
    product_shelf m_shelf;
    QSet<int> m_connected; // with the features that are offered
    QSet<int> m_held;
    int m_awaited = 0; // the user's choice, while it is away
    int m_swapping = 0; // the selected product, while it changes between cable and receiver
    QTimer m_swap_limit;
};
