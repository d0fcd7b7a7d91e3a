#include "utility/profile_manager/manager_dialog.h"

#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/message_box.h"
#include "products/base/profile_layout.h"
#include "profile_view/profile_files.h"
#include "profile_view/small_widgets.h"
#include "utility/profile_manager/profile_manager.h"
#include "utility/profile_manager/row_popups.h"

#include <QScreen>
#include <QVBoxLayout>

static constexpr int text_manager = 729, text_about_manager = 730;

static QWidget *make_column_heads()
{
    static constexpr struct {
        const char *name;
        int text;
        int from;
        int to;
    } heads[] = {
        {"lb_slot", 722, profile_row::number, profile_row::name},
        {"lb_profile_name", 723, profile_row::name, profile_row::programs},
        {"lb_programs", 3112, profile_row::programs, profile_row::auto_switch},
        {"lb_auto_switch", 724, profile_row::auto_switch, profile_row::remove},
        {"lb_delete", 726, profile_row::remove, profile_row::menu},
    };
    auto *line = new QWidget;
    line->setFixedHeight(22);
    for (const auto &[name, text, from, to] : heads) {
        QLabel *head = make_label(name, "hint", text, "EurostileHea 12 scaled");
        head->setParent(line);
        head->setAlignment(Qt::AlignCenter);
        head->setGeometry(from, 0, to - from, line->height());
    }
    return line;
}

// Hidden: the maker has no service that keeps profiles.
static QWidget *make_synchronization()
{
    constexpr int text_synchronize = 728;
    auto *cloud = new QLabel;
    cloud->setObjectName("wg_cloud");
    cloud->setPixmap(QPixmap(":/graphics/profile/Synchronize/Cloud_up_to_date.png"));
    auto *line = new QWidget;
    auto *row = new QHBoxLayout(line);
    row->addWidget(make_button("btn_sync", "action", text_synchronize));
    row->addWidget(cloud, 1);
    line->hide();
    return line;
}

manager_dialog::manager_dialog(profile_manager_c &manager)
    : m_manager(&manager)
    , m_on_device(new profile_list("wg_onboard_contain"))
    , m_stored(new profile_list("wg_stored_contain"))
    , m_drag(*m_on_device, *m_stored, [this](const shown_profile &profile, bool on_device) {
        return m_manager->place_for(profile, on_device);
    })
{
    setObjectName("profile_manager_fm_c");
    set_info(get_ui_text(text_manager), get_ui_text(text_about_manager));
    set_buttons(true, false);
    set_popup_size(820, std::min(726, screen()->availableSize().height()));
    for (profile_list *list : {m_on_device, m_stored})
        connect(list, &profile_list::row_made, this, &manager_dialog::serve);
    connect(&m_drag, &row_drag::dropped, this, &manager_dialog::drop);
}

QWidget *manager_dialog::make_content()
{
    constexpr int text_onboard = 721, text_stored = 727, text_import = 734, text_nothing_stored = 3117;

    QPushButton *import = make_button("btn_import", nullptr, text_import);
    connect(import, &QPushButton::clicked, this, &manager_dialog::import_file);
    auto *stored_head = new QHBoxLayout;
    stored_head->setContentsMargins(0, 8, 12, 4);
    stored_head->addWidget(make_label("lb_stored_profiles", "caption", text_stored), 1);
    stored_head->addWidget(import);
    m_on_device->setFixedHeight(
        m_manager->get_product_kernel()->max_profile_count() * profile_list::row_step);

    m_hint = make_label("lb_nothing_stored", "hint", text_nothing_stored);
    m_hint->setAlignment(Qt::AlignCenter);
    m_hint->setWordWrap(true);
    (new QVBoxLayout(m_stored->viewport()))->addWidget(m_hint);

    auto *content = new QWidget(this);
    auto *rows = new QVBoxLayout(content);
    rows->setContentsMargins(12, 10, 4, 10);
    rows->setSpacing(4);
    rows->addWidget(make_label("lb_onboard_profiles", "caption", text_onboard));
    rows->addWidget(make_column_heads());
    rows->addWidget(m_on_device);
    rows->addLayout(stored_head);
    rows->addWidget(m_stored, 1);
    rows->addWidget(make_synchronization());
    attach_to_host(this);
    return content;
}

void manager_dialog::run_dialog()
{
    QWidget *content = make_content();
    refresh();
    run(content, get_ui_text(text_manager));
    abandon();
}

void manager_dialog::refresh()
{
    product_kernel_i *kernel = m_manager ? m_manager->get_product_kernel() : nullptr;
    QVector<shown_profile> on_device, stored;
    for (int index = 0; kernel && index < kernel->profile_count(); ++index)
        on_device.append({kernel, index});
    for (int index = 0; kernel && index < m_manager->profile_count(); ++index)
        stored.append({kernel, index, m_manager->profile_at(index)});
    m_on_device->show_profiles(on_device, kernel && m_manager->can_remove({kernel}));
    m_stored->show_profiles(stored, true);
    m_hint->setVisible(stored.isEmpty());
}

void manager_dialog::abandon()
{
    m_manager = nullptr;
    m_drag.cancel();
    m_question.cancel();
    close_file_dialogs(this);
    refresh();
    reject();
}

void manager_dialog::serve(profile_row *row)
{
    connect(
        row, &profile_row::edited, this,
        [this] {
            if (m_manager)
                m_manager->finish();
        },
        Qt::QueuedConnection);
    connect(
        row, &profile_row::remove_wanted, this, [this, row] { ask_to_remove(shown_profile(row->profile())); },
        Qt::QueuedConnection);
    connect(row, &profile_row::menu_wanted, this,
        [this, row](QWidget *button) { open_menu(button, row->profile()); });
}

// A stored profile has no other copy either.
void manager_dialog::ask_to_remove(const shown_profile &profile)
{
    if (profile.kernel && m_question.ask(profile.name()) && m_manager)
        m_manager->remove(profile);
}

void manager_dialog::drop(const shown_profile &profile, bool on_device, int place)
{
    constexpr int text_notice = 370, text_no_room = 5360;
    if (m_manager->place_for(profile, on_device) != drop_place::none)
        return m_manager->drop(profile, on_device, place);
    QTimer::singleShot(0, this, [] { show_message(get_ui_text(text_notice), get_ui_text(text_no_room)); });
}

void manager_dialog::open_menu(QWidget *button, const shown_profile &profile)
{
    constexpr int text_duplicate = 716, text_replace = 717, text_store = 718, text_desktop = 719,
                  text_to_device = 720;

    const int type = profile.kernel->get_product_type();
    const auto duplicate = [this, profile] {
        m_manager->duplicate(profile);
        m_stored->scroll_to_end();
    };
    const auto replace = [this, profile, type] {
        choose_profile_file(
            this, type, [this, profile](QIODevice &stream) { m_manager->replace(profile, stream); });
    };
    const auto change_sides = [this, profile] {
        m_manager->change_sides(profile);
        if (profile.is_on_device())
            m_stored->scroll_to_end();
    };
    const auto mark = [this, profile] {
        profile.set_for_desktop(!profile.is_for_desktop());
        m_manager->finish();
    };

    QVector<row_entry> entries = {
        {"btn_duplicate_profile", text_duplicate, duplicate},
        {"btn_replace_profile", text_replace, replace},
        {"btn_move_profile", profile.stored ? text_to_device : text_store, change_sides,
            m_manager->can_change_sides(profile)},
        {"btn_set_desktop", text_desktop, mark, profile.is_on_device(), profile.is_for_desktop()},
    };
    if (profile.is_on_device() && !offers_duplicates(type))
        entries.removeFirst();
    open_row_menu(button, entries);
}

void manager_dialog::import_file()
{
    choose_profile_file(this, m_manager->get_product_kernel()->get_product_type(), [this](QIODevice &stream) {
        m_manager->import_stream(stream);
        m_stored->scroll_to_end();
    });
}
