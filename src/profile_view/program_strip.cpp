#include "profile_view/program_strip.h"

#include "contracts/profile_records.h"
#include "foundation/ui_text.h"
#include "kit/style.h"
#include "profile_view/profile_files.h"

#include <QFileDialog>
#include <QPushButton>

static constexpr int place_size = 26, place_step = 28;

program_strip::program_strip(const QString &button_name)
    : m_button(new QPushButton(this))
{
    setObjectName("program_icon_fm_c");
    setFixedSize(place_step * programs_per_profile + place_size, place_size);
    m_button->setObjectName(button_name);
    m_button->setProperty("look", "plus");
    m_button->setAutoDefault(false);
    m_button->setFocusPolicy(Qt::TabFocus);
    m_button->setFixedSize(place_size, place_size);
    connect(m_button, &QPushButton::clicked, this, &program_strip::on_button);
}

void program_strip::show_profile(const shown_profile &profile)
{
    const bool is_other = std::exchange(m_profile, profile) != profile;
    if (is_other)
        close_file_dialogs(this);
    const QStringList paths = profile.programs();
    if (std::exchange(m_paths, paths) == paths && !is_other)
        return;

    while (m_icons.size() < paths.size()) {
        auto *icon = new QPushButton(this);
        icon->setObjectName(QString("cb_icon_%1").arg(m_icons.size() + 1));
        icon->setProperty("look", "program");
        icon->setCheckable(true);
        icon->setAutoDefault(false);
        icon->setFocusPolicy(Qt::TabFocus);
        icon->setIconSize({20, 20});
        icon->setGeometry(place_step * m_icons.size(), 0, place_size, place_size);
        connect(icon, &QPushButton::clicked, this, &program_strip::show_button);
        m_icons += icon;
    }
    for (int place = 0; place < m_icons.size(); ++place) {
        m_icons[place]->setChecked(false);
        m_icons[place]->setVisible(place < paths.size());
        if (place < paths.size()) {
            m_icons[place]->setIcon(find_program_icon(paths[place]));
            m_icons[place]->setToolTip("<nobr>" + paths[place].toHtmlEscaped() + "</nobr>");
        }
    }
    show_button();
}

QStringList program_strip::unticked() const
{
    QStringList paths;
    for (int place = 0; place < m_paths.size(); ++place)
        if (!m_icons[place]->isChecked())
            paths += m_paths[place];
    return paths;
}

void program_strip::show_button()
{
    const bool removes = unticked() != m_paths;
    if (const char *look = removes ? "minus" : "plus"; m_button->property("look") != look)
        set_look(m_button, look);
    m_button->setEnabled(removes || m_profile.can_add_program());
    m_button->move(place_step * m_paths.size(), 0);
}

void program_strip::on_button()
{
    if (unticked() == m_paths)
        return emit program_wanted();
    m_profile.set_programs(unticked());
    show_profile(m_profile);
    emit edited();
}

void program_strip::add_program(const QString &path)
{
    m_profile.add_program(path);
    show_profile(m_profile);
    emit edited();
}

// The desktop tells the program in front by its real file, never by a link to it.
void program_strip::browse()
{
    constexpr int text_select_program = 535;
    QFileDialog *dialog = make_file_dialog(this, get_ui_text(text_select_program), QDir::homePath(), {});
    connect(dialog, &QFileDialog::fileSelected, this,
        [this](const QString &path) { add_program(QFileInfo(path).canonicalFilePath()); });
    dialog->show();
}
