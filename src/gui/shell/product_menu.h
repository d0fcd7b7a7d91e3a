#pragma once

#include <QVector>

#include <functional>

class QPoint;
class QWidget;

// The menu of a product that is not connected. Its one entry asks before anything happens.
void open_product_menu(int type, QPoint below, QWidget *parent, std::function<void()> on_uninstall);
void close_product_menu(QWidget *parent); // and its question

// Has the agent remove what is installed for products. It ends this program and starts it again.
// False when there is no agent.
bool uninstall_products(const QVector<int> &types);
