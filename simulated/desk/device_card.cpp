#include "simulated/desk/device_card.h"

#include "kit/flow_layout.h"
#include "kit/style.h"
#include "platform/keys.h"
#include "simulated/desk/device_view.h"
#include "simulated/model.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QJsonArray>
#include <QLabel>
#include <QPushButton>
#include <QSlider>

namespace
{
QLabel *make_label(const QString &text, const char *look)
{
    auto *made = new QLabel(text);
    set_look(made, look);
    return made;
}

// The keys that went down.
QString describe_typed(const QJsonArray &typed)
{
    QStringList names;
    for (const QJsonValue &value : typed) {
        const QString event = value.toString();
        bool is_usage = false;
        const int usage = event.mid(1).toInt(&is_usage, 16);
        if (event.startsWith('+'))
            names += is_usage ? get_usage_key_name(quint8(usage)) : event.mid(1);
    }
    return names.isEmpty() ? QString() : "Sent: " + names.join(", ");
}
} // namespace

device_card::device_card(const QJsonObject &state)
    : m_name(state["name"].toString())
    , m_note(make_label({}, "hint"))
{
    set_look(this, "panel");
    const simulated_model *model = find_simulated_model(m_name.toUtf8());
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(10, 6, 10, 10);
    layout->setSpacing(4);
    layout->addLayout(make_head(state["product"].toString(), model));

    // Beside a small device there is room for its buttons.
    auto *middle = new QBoxLayout(QBoxLayout::LeftToRight);
    middle->setSpacing(8);
    layout->addLayout(middle);
    if (model) {
        m_view = new device_view(model->look ? model->look() : device_look());
        connect(m_view, &device_view::key_moved, this,
            [this](int id, bool down) { order(down ? "key" : "unkey", QString::number(id)); });
        const bool is_wide = m_view->width() > 200;
        middle->setDirection(is_wide ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight);
        middle->addWidget(m_view, 0, is_wide ? Qt::AlignHCenter : Qt::AlignTop);
    }
    auto *hands = new QVBoxLayout;
    hands->addLayout(make_buttons(state));
    m_note->setWordWrap(true);
    hands->addWidget(m_note, 1, Qt::AlignTop);
    middle->addLayout(hands, 1);
    update_state(state);
}

QLayout *device_card::make_head(const QString &title, bool is_device)
{
    auto *head = new QHBoxLayout;
    head->addWidget(make_label(title, "caption"), 1);
    const auto add = [&](const QString &text, const QString &verb, const QString &rest = {}) {
        auto *button = new QPushButton(text);
        set_look(button, "flat");
        connect(button, &QPushButton::clicked, this, [=, this] { order(verb, rest); });
        head->addWidget(button);
    };
    if (is_device) {
        add("Boot loader", "plug", "updating");
        add("Replug", "plug");
    }
    add(is_device ? "Unplug" : "End", "unplug");
    return head;
}

QLayout *device_card::make_buttons(const QJsonObject &state)
{
    auto *flow = new FlowLayout(0, 6, 4);
    for (const QJsonValue &control : state["controls"].toArray()) {
        const QString name = control["name"].toString();
        if (const int maximum = control["maximum"].toInt(); maximum > 1) {
            flow->addWidget(make_slider(name, maximum));
            continue;
        }
        QCheckBox *box = m_switches[name] = new QCheckBox(name);
        connect(box, &QCheckBox::clicked, this,
            [=, this](bool on) { order("set", QString::number(on) + ' ' + name); });
        flow->addWidget(box);
    }
    for (const QJsonValue &value : state["buttons"].toArray()) {
        const QString name = value.toString();
        auto *button = new QPushButton(name);
        button->setStyleSheet("padding: 2px 6px; min-height: 0; min-width: 0");
        connect(button, &QPushButton::pressed, this, [=, this] { order("press", name); });
        connect(button, &QPushButton::released, this, [=, this] { order("release", name); });
        flow->addWidget(button);
    }
    return flow;
}

QWidget *device_card::make_slider(const QString &name, int maximum)
{
    auto *row = new QWidget;
    auto *number = make_label("0", "hint");
    QAbstractSlider *slider = m_sliders[name] = new QSlider(Qt::Horizontal);
    slider->setMaximum(maximum);
    slider->setFixedWidth(120);
    number->setFixedWidth(30);
    connect(slider, &QSlider::valueChanged, number, qOverload<int>(&QLabel::setNum));
    connect(slider, &QSlider::actionTriggered, this,
        [=, this] { order("set", QString::number(slider->sliderPosition()) + ' ' + name); });
    auto *layout = new QHBoxLayout(row);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(new QLabel(name));
    layout->addWidget(slider);
    layout->addWidget(number);
    return row;
}

void device_card::update_state(const QJsonObject &state)
{
    QStringList lines = {state["updating"].toBool() ? "Waits for new firmware." : "",
        state["note"].toString(), describe_typed(state["typed"].toArray())};
    lines.removeAll({});
    m_note->setText(lines.join('\n'));

    for (const QJsonValue &control : state["controls"].toArray()) {
        if (QCheckBox *box = m_switches.value(control["name"].toString()))
            box->setChecked(control["value"].toInt());
        if (QAbstractSlider *slider = m_sliders.value(control["name"].toString());
            slider && !slider->isSliderDown())
            slider->setValue(control["value"].toInt());
    }
    QVector<QColor> lights;
    for (const QJsonValue &light : state["lights"].toArray())
        lights.append(QColor(light.toString()));
    if (m_view)
        m_view->show_lights(lights);
}
