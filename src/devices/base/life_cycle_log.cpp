#include "devices/base/life_cycle_log.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"

void log_product(int product_type, QString text, const QStringList &further_arguments)
{
    const QStringList arguments = QStringList(global_func_c::get_disp_name(product_type)) + further_arguments;
    for (int i = 0; i < arguments.size(); ++i)
        text.replace('%' + QString::number(i + 1), arguments[i]);
    for (const QString &line : text.split('\n', Qt::SkipEmptyParts))
        write_log(line);
}
