#include "simulated/desk/desk_window.h"

#include "kit/style.h"
#include "simulated/desk/device_card.h"

#include <QApplication>
#include <QHBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>
#include <QScrollArea>
#include <QTimer>

static constexpr int refresh_interval = 100;
static constexpr int gap = 14;

desk_window::desk_window()
    : m_bench([] { QApplication::quit(); })
    , m_filter(new QLineEdit)
    , m_drawer(new QListWidget)
    , m_desk(new QWidget)
    , m_columns(new QHBoxLayout(m_desk))
{
    setWindowTitle("Simulated devices");
    resize(980, 620);
    m_filter->setPlaceholderText("Find a device");
    m_filter->setClearButtonEnabled(true);
    m_drawer->setToolTip("A click plugs the device in.");
    auto *title = new QLabel("In the drawer");
    set_look(title, "caption");

    auto *left = new QVBoxLayout;
    left->setSpacing(10);
    left->addWidget(title);
    left->addWidget(m_filter);
    left->addWidget(m_drawer);
    m_filter->setFixedWidth(240);
    m_drawer->setFixedWidth(240);

    m_columns->setContentsMargins(0, 0, 0, 0);
    m_columns->setSpacing(gap);
    auto *scroll = new QScrollArea;
    scroll->setFrameShape(QFrame::NoFrame);
    scroll->setWidgetResizable(true);
    scroll->setWidget(m_desk);

    auto *layout = new QHBoxLayout(this);
    layout->setContentsMargins(18, 16, 18, 18);
    layout->setSpacing(18);
    layout->addLayout(left);
    layout->addWidget(scroll, 1);

    connect(m_drawer, &QListWidget::itemClicked, this,
        [this](QListWidgetItem *item) { m_bench.ask("plug " + item->data(Qt::UserRole).toString()); });
    connect(m_filter, &QLineEdit::textChanged, this, [this] { refresh(); });
    auto *timer = new QTimer(this);
    connect(timer, &QTimer::timeout, this, &desk_window::refresh);
    timer->start(refresh_interval);
    refresh();
}

void desk_window::refresh()
{
    if (!m_bench.is_waiting())
        m_bench.ask("list", [this](const QJsonValue &devices) { show_devices(devices.toArray()); });
}

void desk_window::show_devices(const QJsonArray &devices)
{
    show_drawer(devices);
    const int before = m_cards.size();
    bool changed = false;
    for (const QJsonValue &value : devices) {
        const QJsonObject device = value.toObject();
        const QString name = device["name"].toString();
        device_card *card = m_cards.value(name);
        if (card && device["plugged"].toBool()) {
            card->update_state(device);
        } else if (card) {
            m_cards.remove(name);
            card->deleteLater();
            changed = true;
        } else if (device["plugged"].toBool()) {
            card = m_cards[name] = new device_card(device, m_desk);
            connect(card, &device_card::ordered, this, [this](const QString &order) { m_bench.ask(order); });
            changed = true;
        }
    }
    if (changed || before != m_cards.size())
        arrange_cards();
}

void desk_window::show_drawer(const QJsonArray &devices)
{
    QVector<QPair<QString, QString>> wanted;
    for (const QJsonValue &device : devices)
        if (!device["plugged"].toBool()
            && device["product"].toString().contains(m_filter->text(), Qt::CaseInsensitive))
            wanted.append({device["product"].toString(), device["name"].toString()});
    std::sort(wanted.begin(), wanted.end());
    bool same = wanted.size() == m_drawer->count();
    for (int i = 0; same && i < wanted.size(); ++i)
        same = m_drawer->item(i)->data(Qt::UserRole) == wanted[i].second;
    if (same) // else the list would lose its place ten times a second
        return;
    m_drawer->clear();
    for (const auto &[product, name] : wanted) {
        auto *item = new QListWidgetItem(product, m_drawer);
        item->setData(Qt::UserRole, name);
    }
}

// Columns of their own, so that cards of different heights leave no holes.
void desk_window::arrange_cards()
{
    while (QLayoutItem *column = m_columns->takeAt(0))
        delete column;
    const int count = qMax(1, (width() - 290) / (device_card::card_width + gap));
    QVector<QVBoxLayout *> columns;
    for (int i = 0; i < count; ++i) {
        columns.append(new QVBoxLayout);
        columns.last()->setSpacing(gap);
        m_columns->addLayout(columns.last());
    }
    int place = 0;
    for (device_card *card : qAsConst(m_cards)) {
        columns[place++ % count]->addWidget(card);
        card->show();
    }
    for (QVBoxLayout *column : columns)
        column->addStretch();
    m_columns->addStretch();
}
