#include "dormant/gui/widget_helpers.h"

#include "kit/colours.h"

#include <QFile>
#include <QLayout>
#include <QPainter>

template <class Widget, class Action> static void for_each_below(QWidget *parent, const Action &action)
{
    if (parent)
        for (Widget *widget : parent->findChildren<Widget *>())
            action(widget);
}

static int text_width(const QAbstractButton *button)
{
    return button->fontMetrics().horizontalAdvance(button->text());
}

void fit_button_width(QAbstractButton *button, int minimum, int margin, int alignment)
{
    if (!button)
        return;
    const int old_width = button->width();
    const int width = qMax(minimum, text_width(button) + 2 * margin);
    int x = button->x();
    if (alignment == Qt::AlignRight)
        x += old_width - width;
    else if (alignment == Qt::AlignCenter)
        x += old_width / 2 - width / 2;
    button->setFixedWidth(width);
    button->move(x, button->y());
}

void set_button_text_width(QAbstractButton *button, int left_margin, int right_margin)
{
    if (button)
        button->setFixedWidth(text_width(button) + left_margin + right_margin);
}

void clear_layout(QWidget *widget)
{
    if (!widget || !widget->layout())
        return;
    while (QLayoutItem *item = widget->layout()->takeAt(0))
        delete item;
    delete widget->layout();
}

void set_children_enabled(QWidget *parent, bool enabled)
{
    for_each_below<QWidget>(parent, [enabled](QWidget *widget) { widget->setEnabled(enabled); });
}

void clear_button_focus(QWidget *parent)
{
    for_each_below<QAbstractButton>(
        parent, [](QAbstractButton *button) { button->setFocusPolicy(Qt::NoFocus); });
}

void make_labels_transparent(QWidget *parent)
{
    for_each_below<QLabel>(
        parent, [](QLabel *label) { label->setAttribute(Qt::WA_TransparentForMouseEvents); });
}

void set_text_tooltips(QWidget *parent)
{
    for_each_below<QAbstractButton>(
        parent, [](QAbstractButton *button) { button->setToolTip(button->text()); });
    for_each_below<QLabel>(parent, [](QLabel *label) { label->setToolTip(label->text()); });
}

void set_tinted_pixmap(const QString &image_path, QLabel *label, const QColor &colour)
{
    QImage image(image_path);
    if (!label || image.isNull())
        return;
    image = image.convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < image.height(); ++y) {
        auto *line = reinterpret_cast<QRgb *>(image.scanLine(y));
        for (int x = 0; x < image.width(); ++x)
            if (const int alpha = qAlpha(line[x]))
                line[x] = qRgba(colour.red(), colour.green(), colour.blue(), qMin(alpha, colour.alpha()));
    }
    label->setPixmap(QPixmap::fromImage(image));
}

void load_html_file(const QString &path, QTextBrowser *browser)
{
    QFile file(path);
    if (browser && file.open(QFile::ReadOnly | QFile::Text))
        browser->setHtml(QString::fromUtf8(file.readAll()));
}

void set_title_font(QWidget *profile_bar, const QFont &font)
{
    if (auto *title = profile_bar ? profile_bar->findChild<QLabel *>("lb_game_profile") : nullptr)
        title->setFont(font);
}

void paint_dark_dialog_background(QDialog *dialog)
{
    if (!dialog)
        return;
    QLinearGradient fill(0, 0, 0, dialog->height());
    fill.setColorAt(0, colour::popup_top);
    fill.setColorAt(1, colour::popup_bottom);
    QPainter painter(dialog);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(colour::line);
    painter.setBrush(fill);
    painter.drawRoundedRect(QRectF(dialog->rect()).adjusted(0.5, 0.5, -0.5, -0.5), 8, 8);
}
