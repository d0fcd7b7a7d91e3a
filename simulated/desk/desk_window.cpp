#include "simulated/desk/desk_window.h"

#include "kit/style.h"
#include "simulated/desk/device_card.h"
#include "simulated/model.h"

#include <QApplication>
#include <QBoxLayout>
#include <QCheckBox>
#include <QLabel>
#include <QMenu>
#include <QPushButton>
#include <QScrollArea>
#include <QTimer>

static constexpr int refresh_interval = 50;

desk_window::desk_window()
    : m_bench([] { QApplication::quit(); })
    , m_column(new QVBoxLayout)
    , m_plugs_outdated(new QCheckBox("with old firmware"))
{
    setWindowTitle("Simulated devices");
    setWindowFlag(Qt::WindowDoesNotAcceptFocus);

    auto *hint = new QLabel("Click a key to press it, right-click to hold it.");
    set_look(hint, "hint");
    auto *drawer = new QMenu(this);
    connect(drawer, &QMenu::aboutToShow, this, [this, drawer] { fill_drawer(drawer); });
    auto *plug = new QPushButton("Plug in …");
    connect(plug, &QPushButton::clicked, this,
        [=] { drawer->popup(plug->mapToGlobal(plug->rect().bottomLeft())); });
    auto *head = new QHBoxLayout;
    head->addWidget(plug);
    head->addWidget(m_plugs_outdated);
    head->addStretch(1);

    auto *cards = new QWidget;
    cards->setLayout(m_column);
    m_column->setContentsMargins(0, 0, 0, 0);
    m_column->setSpacing(8);
    m_column->addStretch(1);
    auto *scroll = new QScrollArea;
    scroll->setFrameShape(QFrame::NoFrame);
    scroll->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    scroll->setWidgetResizable(true);
    scroll->setWidget(cards);

    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(8, 8, 8, 8);
    layout->addLayout(head);
    layout->addWidget(hint);
    layout->addWidget(scroll, 1);

    auto *timer = new QTimer(this);
    connect(timer, &QTimer::timeout, this, &desk_window::refresh);
    timer->start(refresh_interval);
    refresh();
}

void desk_window::refresh()
{
    if (m_bench.is_waiting())
        return;
    m_bench.ask("list", [this](const QJsonValue &items) {
        m_items = items.toArray();
        show_cards();
    });
}

void desk_window::show_cards()
{
    for (const QJsonValue &item : std::as_const(m_items)) {
        const QString name = item["name"].toString();
        device_card *card = m_cards.value(name);
        if (card && item["plugged"].toBool()) {
            card->update_state(item.toObject());
        } else if (card) {
            m_cards.take(name)->deleteLater();
        } else if (item["plugged"].toBool()) {
            card = m_cards[name] = new device_card(item.toObject());
            connect(card, &device_card::ordered, this, [this](const QString &order) { m_bench.ask(order); });
            m_column->insertWidget(m_column->count() - 1, card);
        }
    }
}

static QString kind_of(const QString &name)
{
    static const QStringList by_shape = {
        "Mice", "Keyboards", "Headsets", "Accessories", "Accessories", "Accessories", "Receivers"};
    const simulated_model *model = find_simulated_model(name.toUtf8());
    return !model ? "Programs" : model->look ? by_shape[model->look().shape] : "Others";
}

void desk_window::fill_drawer(QMenu *drawer)
{
    QMap<QString, QMap<QString, QString>> kinds; // names by title
    for (const QJsonValue &item : std::as_const(m_items))
        if (const QString name = item["name"].toString(); !item["plugged"].toBool())
            kinds[kind_of(name)][item["product"].toString()] = name;
    qDeleteAll(drawer->findChildren<QMenu *>());
    for (auto kind = kinds.cbegin(); kind != kinds.cend(); ++kind) {
        QMenu *menu = drawer->addMenu(kind.key());
        for (auto item = kind->begin(); item != kind->end(); ++item)
            menu->addAction(item.key(), this, [this, name = *item] {
                m_bench.ask("plug " + name + (m_plugs_outdated->isChecked() ? " outdated" : ""));
            });
    }
}
