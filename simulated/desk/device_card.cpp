#include "simulated/desk/device_card.h"

#include "kit/colours.h"
#include "kit/style.h"

#include <QGridLayout>
#include <QJsonArray>
#include <QLabel>
#include <QPainter>
#include <QPushButton>

namespace
{
constexpr int lights_in_row = 21;

QLabel *label(const QString &text, const char *look)
{
    auto *made = new QLabel(text);
    set_look(made, look);
    return made;
}
} // namespace

void light_row::show_colours(const QVector<QColor> &colours)
{
    if (colours == m_colours)
        return;
    const bool resized = colours.size() != m_colours.size();
    m_colours = colours;
    if (resized)
        updateGeometry();
    update();
}

QSize light_row::sizeHint() const
{
    const int rows = (m_colours.size() + lights_in_row - 1) / lights_in_row;
    return {size_of_one() * qMin(m_colours.size(), lights_in_row), size_of_one() * rows};
}

void light_row::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const int size = size_of_one();
    for (int i = 0; i < m_colours.size(); ++i) {
        const QRectF place(size * (i % lights_in_row), size * (i / lights_in_row), size, size);
        painter.setPen(colour::line);
        painter.setBrush(m_colours[i]);
        painter.drawEllipse(place.adjusted(1.5, 1.5, -1.5, -1.5));
    }
}

device_card::device_card(const QJsonObject &device, QWidget *parent)
    : QFrame(parent)
    , m_name(device["name"].toString())
    , m_state(label({}, "hint"))
    , m_traffic(label({}, "hint"))
    , m_lights(new light_row)
{
    set_look(this, "panel");
    setFixedWidth(card_width);
    auto *layout = new QGridLayout(this);
    layout->setContentsMargins(16, 12, 16, 14);
    layout->setVerticalSpacing(8);
    layout->addWidget(label(device["product"].toString(), "caption"), 0, 0, 1, 3);
    layout->addWidget(m_state, 1, 0, 1, 3);
    layout->addWidget(m_lights, 2, 0, 1, 3);

    int place = 0;
    const auto add_button = [&](const QString &text) {
        auto *button = new QPushButton(text);
        button->setFocusPolicy(Qt::NoFocus);
        button->setStyleSheet("padding: 4px 6px");
        layout->addWidget(button, 3 + place / 3, place % 3);
        ++place;
        return button;
    };
    for (const QJsonValue &button : device["buttons"].toArray()) {
        const QString name = button.toString();
        QPushButton *face = add_button(name);
        connect(
            face, &QPushButton::pressed, this, [=, this] { emit ordered("press " + m_name + " " + name); });
        connect(face, &QPushButton::released, this,
            [=, this] { emit ordered("release " + m_name + " " + name); });
    }
    place = (place + 2) / 3 * 3;
    layout->addWidget(m_traffic, 3 + place / 3, 0, 1, 3);
    place += 3;
    connect(add_button("Unplug"), &QPushButton::clicked, this, [this] { emit ordered("unplug " + m_name); });
    connect(add_button("Boot loader"), &QPushButton::clicked, this,
        [this] { emit ordered("plug " + m_name + " updating"); });
    connect(add_button("Replug"), &QPushButton::clicked, this, [this] { emit ordered("plug " + m_name); });
    update_state(device);
}

void device_card::update_state(const QJsonObject &device)
{
    m_state->setText(
        device["ids"].toString() + (device["updating"].toBool() ? "  waits for new firmware" : ""));
    const int reports = device["reports"].toInt();
    const QString traffic =
        QString("%1 report%2  %3").arg(reports).arg(reports == 1 ? "" : "s", device["last"].toString());
    m_traffic->setText(m_traffic->fontMetrics().elidedText(traffic, Qt::ElideRight, 280));
    QVector<QColor> colours;
    for (const QJsonValue &light : device["lights"].toArray())
        colours.append(QColor(light.toString()));
    m_lights->show_colours(colours);
    m_lights->setVisible(!colours.isEmpty());
}
