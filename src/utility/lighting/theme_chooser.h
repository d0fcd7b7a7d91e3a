#pragma once

#include "kit/anchored_popup.h"

class QButtonGroup;
class color_swatch;

// The ten colour themes, to choose one from. Choosing leaves it open.
class theme_chooser final : public anchored_popup
{
    Q_OBJECT

public:
    static constexpr int theme_count = 10;

    explicit theme_chooser(const QString &name);

    void set_themes(const QVector<QVector<QColor>> &themes); // in place of those of the file
    void open_below(const QWidget *button);
    void mark(int theme); // none for an unknown one

    // Both are empty for an unknown theme.
    QGradientStops swatch(int theme) const;
    QVector<QColor> colors(int theme) const;

signals:
    void chosen(int theme);

private:
    QButtonGroup *const m_choices;
    QVector<color_swatch *> m_swatches;
    QVector<QVector<QColor>> m_themes;
};
