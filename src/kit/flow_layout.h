#pragma once

#include <QLayout>

// Rows that wrap at the width of the layout.
class FlowLayout : public QLayout
{
public:
    // A spacing of -1 is that of the style, a margin of -1 that of Qt.
    explicit FlowLayout(
        QWidget *parent, int margin = -1, int horizontal_spacing = -1, int vertical_spacing = -1);
    explicit FlowLayout(int margin = -1, int horizontal_spacing = -1, int vertical_spacing = -1);
    ~FlowLayout() override;

    int horizontal_spacing() const
    {
        return get_spacing(m_horizontal_spacing, QStyle::PM_LayoutHorizontalSpacing);
    }
    int vertical_spacing() const { return get_spacing(m_vertical_spacing, QStyle::PM_LayoutVerticalSpacing); }

    void addItem(QLayoutItem *item) override { m_items.append(item); }
    int count() const override { return m_items.size(); }
    QLayoutItem *itemAt(int index) const override { return m_items.value(index); }
    QLayoutItem *takeAt(int index) override;
    Qt::Orientations expandingDirections() const override { return {}; }
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override { return lay_out({0, 0, width, 0}, false); }
    void setGeometry(const QRect &area) override;
    QSize minimumSize() const override;
    QSize sizeHint() const override { return minimumSize(); }

private:
    int get_spacing(int stored, QStyle::PixelMetric metric) const;
    int lay_out(const QRect &area, bool move) const; // the height that the items need

    QList<QLayoutItem *> m_items;
    int m_horizontal_spacing;
    int m_vertical_spacing;
};
