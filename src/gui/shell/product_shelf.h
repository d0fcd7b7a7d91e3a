#pragma once

#include <QSet>
#include <QVector>

struct device_list;

// Which products have a place in the title bar, and in which order. A product keeps its place when it is
// unplugged, until the user removes it. Remembered from one start to the next.
class product_shelf
{
public:
    explicit product_shelf(const QList<int> &known_products);
    ~product_shelf();

    // Connected devices come to the front, each to its place among them. Of two that are one device only one
    // is shown; features of the program only as long as they are offered.
    void show_connected(const QSet<int> &connected, const QSet<int> &features);
    void swap(int type, int other);
    void remove(const QVector<int> &types);

    QVector<int> places() const; // the shown products in their order

private:
    void place_newcomers(const QSet<int> &before);
    void save() const;

    QVector<int> m_order; // of all products, as if all were connected
    QVector<int> m_row; // the same products as they stand now
    QSet<int> m_shown;
};
