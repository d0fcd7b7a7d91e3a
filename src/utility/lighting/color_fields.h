#pragma once

#include <QWidget>

#include <array>

class number_box;

// Red, green and blue as numbers, and the intensity in percent where a colour has one.
class color_fields final : public QWidget
{
    Q_OBJECT

public:
    color_fields(Qt::Orientation orientation, int spacing, bool has_intensity, QWidget *parent);

    void show_color(const QColor &color);

signals:
    void edited(const QColor &color);

private:
    void on_edited(size_t field, int value);

    std::array<number_box *, 4> m_fields{};
    QColor m_color;
};
