#include "profile_view/running_programs.h"

#include "kit/host.h"
#include "platform/clock.h"
#include "platform/processes.h"
#include "profile_view/program_strip.h"
#include "profile_view/small_widgets.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QGridLayout>
#include <QListWidget>

running_programs::running_programs(program_strip &strip, QWidget *parent)
    : QWidget(parent)
    , m_list(new QListWidget)
{
    constexpr int text_running_programs = 376, text_browse = 377;

    setObjectName("CRuning_Program");
    setProperty("look", "popup");
    setAttribute(Qt::WA_StyledBackground);
    setAttribute(Qt::WA_NoMousePropagation);
    setFixedSize(usual_size);
    m_list->setObjectName("listWidget");
    m_list->setProperty("font_role", "EurostileHea 14");
    m_list->setIconSize({20, 20});
    m_list->setSpacing(2);
    auto *browse = make_button("bt_search_manually", nullptr, text_browse);
    auto *grid = new QGridLayout(this);
    grid->addWidget(make_label("lb_program", "title", text_running_programs), 0, 0);
    grid->addWidget(browse, 0, 1, Qt::AlignRight);
    grid->addWidget(m_list, 1, 0, 1, 2);

    const auto pick = [this, &strip](QListWidgetItem *item) {
        strip.add_program(m_paths.at(m_list->row(item)));
        emit picked();
    };
    connect(m_list, &QListWidget::itemClicked, &strip, pick);
    connect(m_list, &QListWidget::itemActivated, &strip, pick); // with the keys
    connect(browse, &QPushButton::clicked, &strip, [this, &strip] {
        emit picked();
        strip.browse();
    });
    connect(&m_renewal, &QTimer::timeout, this, &running_programs::renew);
    attach_to_host(this);
}

void running_programs::take_keys()
{
    m_list->setFocus();
    m_list->setCurrentRow(0);
}

void running_programs::showEvent(QShowEvent *)
{
    constexpr int interval = 5000; // ms
    renew();
    m_renewal.start(real_ms(interval));
}

bool running_programs::focusNextPrevChild(bool next)
{
    return move_focus_within(*this, next) || QWidget::focusNextPrevChild(next);
}

void running_programs::renew()
{
    const QString suite = program_of_process(QCoreApplication::applicationPid());
    QMap<QString, QString> by_name;
    for (const QString &path : get_programs_with_windows())
        if (path != suite) // in front whenever the user picks a profile there
            by_name[QFileInfo(path).fileName().toLower()] = path;
    if (m_paths == by_name.values())
        return;
    const QString chosen = m_paths.value(m_list->currentRow());
    m_paths = by_name.values();
    m_list->clear();
    for (const QString &path : std::as_const(m_paths))
        new QListWidgetItem(find_program_icon(path), QFileInfo(path).fileName(), m_list);
    m_list->setCurrentRow(m_paths.indexOf(chosen));
}
