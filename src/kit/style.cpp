#include "kit/style.h"

#include "foundation/fonts.h"
#include "kit/colours.h"
#include "kit/popup_clicks.h"
#include "kit/sharp_pictures.h"

#include <QApplication>
#include <QFile>
#include <QPixmap>

static const struct {
    const char *name;
    const QColor &colour;
} names[] = {
    {"@accent_dark", colour::accent_dark},
    {"@accent", colour::accent},
    {"@title", colour::title},
    {"@text", colour::text},
    {"@hint", colour::hint},
    {"@disabled", colour::disabled},
    {"@window", colour::window},
    {"@well", colour::well},
    {"@raised_hover", colour::raised_hover},
    {"@raised_pressed", colour::raised_pressed},
    {"@raised", colour::raised},
    {"@line_hover", colour::line_hover},
    {"@line", colour::line},
    {"@popup_top", colour::popup_top},
    {"@popup_bottom", colour::popup_bottom},
};

static QPalette make_palette()
{
    QPalette palette(colour::raised, colour::window);
    palette.setColor(QPalette::Base, colour::well);
    palette.setColor(QPalette::AlternateBase, colour::window);
    palette.setColor(QPalette::WindowText, colour::text);
    palette.setColor(QPalette::Text, colour::text);
    palette.setColor(QPalette::ButtonText, colour::text);
    palette.setColor(QPalette::BrightText, colour::title);
    palette.setColor(QPalette::PlaceholderText, colour::disabled);
    palette.setColor(QPalette::Highlight, colour::accent_dark);
    palette.setColor(QPalette::HighlightedText, colour::title);
    palette.setColor(QPalette::Link, colour::accent);
    palette.setColor(QPalette::LinkVisited, colour::accent);
    for (const QPalette::ColorRole role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText})
        palette.setColor(QPalette::Disabled, role, colour::disabled);
    return palette;
}

void load_style()
{
    Q_INIT_RESOURCE(kit);
    // Else a dialog's winId() makes a window of each part of its parent, which then misses their presses.
    QCoreApplication::setAttribute(Qt::AA_DontCreateNativeWidgetSiblings);
    use_sharp_pictures();
    pass_on_clicks_beside_popups();
    bind_fonts();
    QApplication::setStyle(make_sharp_style());
    QApplication::setPalette(make_palette());
    // Plasma replaces this palette whenever the user chooses other colours for the desktop.
    QObject::connect(qApp, &QApplication::paletteChanged, [] { QApplication::setPalette(make_palette()); });

    QFile file(":/kit/style.qss");
    file.open(QFile::ReadOnly);
    QString sheet = file.readAll();
    for (const auto &[name, colour] : names)
        sheet.replace(name, colour.name());
    qApp->setStyleSheet(sheet);

    QFont font = get_font({.family = "EurostileMed", .pixel_size = 13}, 0);
    // Without a size in points Qt draws no letters in the icons of programs. QFontInfo has it, too, but waits
    // for the list of fonts. A picture has the dots per inch that fonts are counted with.
    font.setPointSizeF(font.pixelSize() * 72.0 / QPixmap(1, 1).logicalDpiY());
    // Not before the style sheet, with which the desktop's fonts for labels, tips and lists come back.
    QApplication::setFont(font);
}

void set_look(QWidget *widget, const char *look)
{
    widget->setProperty("look", look);
    widget->style()->unpolish(widget);
    widget->style()->polish(widget);
}
