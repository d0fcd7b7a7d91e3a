#pragma once

#include <QVector>

#include <functional>

class QObject;
class QPoint;
class QWidget;

// The menu of a product that is not connected. Its one entry asks before anything happens.
void open_product_menu(int type, QPoint below, QWidget *parent, std::function<void()> on_uninstall);

bool can_uninstall_products(); // it takes an agent of its own

// Removes what is installed for products, with the administrator's rights. Calls back when that is done.
void uninstall_products(const QVector<int> &types, QObject *context, std::function<void()> on_done);
