#pragma once

#include <QFrame>
#include <QJsonObject>
#include <QVector>

class QLabel;

// The colours that a device shows, as it received them.
class light_row : public QWidget
{
public:
    using QWidget::QWidget;
    void show_colours(const QVector<QColor> &colours);
    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    int size_of_one() const { return m_colours.size() > 20 ? 13 : 20; }

    QVector<QColor> m_colours;
};

// One device that is plugged in: its lights, its buttons, what it last heard.
class device_card : public QFrame
{
    Q_OBJECT
public:
    static constexpr int card_width = 320;

    explicit device_card(const QJsonObject &device, QWidget *parent = nullptr);
    void update_state(const QJsonObject &device);

signals:
    void ordered(const QString &order);

private:
    const QString m_name;
    QLabel *m_state;
    QLabel *m_traffic;
    light_row *m_lights;
};
