#include "gui/shell/tab_order.h"

#include <QScrollArea>

static bool takes_tab(const QWidget &widget)
{
    return widget.focusPolicy() & Qt::TabFocus && !widget.focusProxy() && widget.isVisible()
        && widget.isEnabled();
}

static int find_band(const QVector<tab_band> &bands, const QWidget *widget)
{
    const auto holds_it = [widget](const tab_band &band) {
        return band.area == widget || band.area->isAncestorOf(widget);
    };
    return int(std::find_if(bands.begin(), bands.end(), holds_it) - bands.begin());
}

static QVector<QWidget *> list_stops(const QWidget &window, const QVector<tab_band> &bands)
{
    QVector<QVector<QWidget *>> stops(bands.size() + 1);
    for (QWidget *widget = window.nextInFocusChain(); widget != &window; widget = widget->nextInFocusChain())
        if (widget == window.focusWidget() || takes_tab(*widget))
            stops[find_band(bands, widget)] += widget;
    for (int band = 0; band < bands.size(); ++band)
        if (QWidget *last_used = bands[band].area->focusWidget(); bands[band].is_one_stop)
            stops[band] = stops[band].contains(last_used) ? QVector{last_used} : stops[band].mid(0, 1);
    return std::accumulate(stops.begin(), stops.end(), QVector<QWidget *>());
}

void focus_next_stop(const QWidget &window, const QVector<tab_band> &bands, bool forward)
{
    const QVector<QWidget *> stops = list_stops(window, bands);
    if (stops.isEmpty())
        return;
    const int at = stops.indexOf(window.focusWidget()); // -1 while the window itself has the keyboard
    const int next = forward ? at + 1 : qMax(at, 0) - 1 + stops.size();
    QWidget *stop = stops[next % stops.size()];
    stop->setFocus(forward ? Qt::TabFocusReason : Qt::BacktabFocusReason);
    for (QWidget *outer = stop->parentWidget(); outer; outer = outer->parentWidget())
        if (auto *area = qobject_cast<QScrollArea *>(outer))
            area->ensureWidgetVisible(stop);
}
