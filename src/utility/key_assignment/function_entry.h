#pragma once

#include "keys/key_functions.h"

#include <QMap>
#include <QMimeData>
#include <QVector>

class QDropEvent;

// One line of the list of functions.
struct function_entry {
    quint16 code = function_code::none;
    QString text;
    quint8 group = function_group::none;
    QString group_title;
    int macro_group = 0; // places in the user's list of macros
    int macro_index = 0;
    bool is_too_long = false; // for the product
    std::optional<int> timer_id; // the entry for a new timer has none
    quint16 partner = 0; // its product id

    QString macro_set() const;
};

struct function_group_entries {
    quint8 id;
    QString title;
    QVector<function_entry> entries;
};

// What a product offers.
struct function_catalogue {
    QByteArray groups; // in their order
    QMap<quint8, QVector<quint16>> codes;
};

// With the user's macros and timers, and the partner devices. A group without an id stands above the others.
QVector<function_group_entries> list_functions(
    const function_catalogue &catalogue, int product_type, bool offers_macros);

QString partner_text(quint16 code, const QString &partner_name, const qint32 (&dpi_levels)[5]);

// A function on its way to a key. A product's module may look at its bytes; the page takes the entry, and so
// nothing from another program.
class function_drag final : public QMimeData
{
public:
    function_drag(const function_entry &dragged, bool has_byte_code = false);
    static const function_entry *entry_of(const QDropEvent *event);

private:
    const function_entry m_entry;
};
