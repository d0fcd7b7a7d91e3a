#pragma once

#include "kit/anchored_popup.h"

class QButtonGroup;

// The ten colour themes, to choose one from. Choosing leaves it open.
class theme_chooser final : public anchored_popup
{
    Q_OBJECT

public:
    static constexpr int theme_count = 10;

    explicit theme_chooser(const QString &name);

    void open_below(const QWidget *button);
    void mark(int theme); // none for an unknown one

    // Both are empty for an unknown theme.
    QGradientStops swatch(int theme) const;
    QVector<QColor> colors(int theme) const;

signals:
    void chosen(int theme);

private:
    QButtonGroup *const m_choices;
    QVector<QVector<QColor>> m_themes;
};
