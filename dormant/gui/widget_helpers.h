#pragma once

#include <QAbstractButton>
#include <QDialog>
#include <QLabel>
#include <QTextBrowser>

// Small helpers for forms. "Below" a widget means all its descendants; null widgets are passed over.

// Widths that follow a translated text. The button keeps its left edge, its right edge (Qt::AlignRight)
// or its centre (Qt::AlignCenter).
void fit_button_width(QAbstractButton *button, int minimum, int margin, int alignment = Qt::AlignLeft);
void set_button_text_width(QAbstractButton *button, int left_margin, int right_margin);

void clear_layout(QWidget *widget); // the widgets stay
void set_children_enabled(QWidget *parent, bool enabled);
void clear_button_focus(QWidget *parent);
void make_labels_transparent(QWidget *parent); // clicks reach what lies beneath
void set_text_tooltips(QWidget *parent);

// Shows a one-colour copy of an icon.
void set_tinted_pixmap(const QString &image_path, QLabel *label, const QColor &colour);

// Also when the text does not look like HTML. A file that cannot be read changes nothing.
void load_html_file(const QString &path, QTextBrowser *browser);

void set_title_font(QWidget *profile_bar, const QFont &font); // until the language changes

void paint_dark_dialog_background(QDialog *dialog); // in its paint event, for one without a frame
