#include "kit/place.h"

#include <QGridLayout>
#include <QWidget>

void fill_place(QWidget *place, QWidget *component)
{
    component->setParent(place);
    if (!place)
        return;
    if (!place->layout()) {
        auto *grid = new QGridLayout(place);
        grid->setSpacing(0);
        grid->setContentsMargins(0, 0, 0, 0);
    }
    if (auto *grid = qobject_cast<QGridLayout *>(place->layout()); grid && grid->indexOf(component) < 0)
        grid->addWidget(component, 0, 0);
    component->show();
}
