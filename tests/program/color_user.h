#pragma once

#include <QAbstractButton>
#include <QApplication>
#include <QSpinBox>

// Types one colour for all into the picker that the button opens, whichever that is.
inline void pick_color(QAbstractButton &opener, const QColor &color)
{
    opener.click();
    QWidget *picker = QApplication::activePopupWidget();
    for (const char *solid : {"btn_solid", "wg_solid_rect"})
        if (auto *button = picker->findChild<QAbstractButton *>(solid))
            button->click();
    picker->findChild<QSpinBox *>("sb_r")->setValue(color.red());
    picker->findChild<QSpinBox *>("sb_g")->setValue(color.green());
    picker->findChild<QSpinBox *>("sb_b")->setValue(color.blue());
    picker->close();
}
