#pragma once

#include "contracts/monitor_device.h"

#include <QRect>
#include <QString>
#include <QVector>

// The mice up to the Vask Pro, without the Ostra. For the kind of any product, ask the registry.
bool is_mouse_product_type(int product_type);

// The product ids of the HID interfaces that are there: of the maker one for each, of any vendor each id
// once.
QVector<quint16> enumerate_maker_pids();
QVector<quint16> enumerate_distinct_pids(quint16 vendor_id);

// Of those devices that the successor of the suite could serve, too.
QVector<quint16> successor_product_ids(const QVector<monitor_device_i *> &devices);

// "en", "tw", "zh", ... The monitor's codes are not those of get_language_code.
QString language_code(int language);

// The place of a number among others, -1 when it is not there. What is finer than the precision is cut off.
enum class precision { whole = 1, four_decimals = 10000 };
int index_of_value(const QVector<double> &values, double value, precision compared);

// Pulls a point back onto the circle that is as wide as the rectangle. False when it was inside.
bool clamp_to_circle(QPoint &point, const QRect &place);
