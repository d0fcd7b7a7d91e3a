#include "utility/macro/macro_manager.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/ui_text.h"
#include "kit/export_dialog.h"
#include "kit/host.h"
#include "kit/info_panel.h"
#include "kit/message_box.h"
#include "kit/place.h"
#include "persistence/macro_files.h"
#include "persistence/macro_merge.h"
#include "persistence/settings.h"
#include "ui_macro_manager.h"

#include <QGraphicsOpacityEffect>

macro_manager_fm_c::macro_manager_fm_c()
    : m_form(std::make_unique<Ui::macro_manager_fm_c>())
    , m_content(new QWidget(this))
    , m_info(new info_fm_c)
{
    m_form->setupUi(m_content);
    m_content->setFocusProxy(m_form->tree_wg);
    m_form->edit_search->addAction(
        QIcon(":/graphics/macro/Buttons/Search_icon.png"), QLineEdit::LeadingPosition);
    m_info->attach_to(m_form->wg_info);
    fill_place(m_form->wg_macro_recording, m_recorder);
    connect_controls();
    attach_to_host(this);
}

macro_manager_fm_c::~macro_manager_fm_c() = default;

void macro_manager_fm_c::connect_controls()
{
    macro_tree *tree = m_form->tree_wg;
    connect(tree, &macro_tree::macro_chosen, this, &macro_manager_fm_c::show_chosen_macro);
    for (QPushButton *button : {m_form->btn_export, m_form->btn_copy, m_form->btn_delete}) {
        auto *fading = new QGraphicsOpacityEffect(button);
        button->setGraphicsEffect(fading);
        connect(tree, &macro_tree::ticks_changed, button, [=] {
            button->setEnabled(!tree->ticked().isEmpty());
            fading->setOpacity(tree->ticked().isEmpty() ? 0.35 : 1);
        });
    }
    connect(m_form->edit_search, &QLineEdit::textChanged, tree, &macro_tree::search);
    connect(m_form->btn_add_group, &QPushButton::clicked, this, [=, this] {
        m_form->edit_search->clear();
        tree->add_group();
    });
    connect(m_form->btn_export, &QPushButton::clicked, this, &macro_manager_fm_c::export_macros);
    connect(m_form->btn_import, &QPushButton::clicked, this, &macro_manager_fm_c::import_macros);
    connect(m_form->btn_copy, &QPushButton::clicked, this, [=, this] {
        m_draft.duplicate(tree->ticked());
        tree->refresh();
    });
    connect(m_form->btn_delete, &QPushButton::clicked, this, [=, this] {
        m_draft.remove(tree->ticked());
        tree->refresh();
    });
}

void macro_manager_fm_c::retranslate()
{
    m_info->set_title(get_ui_text(688));
    m_info->set_text(get_ui_text(689));
}

int macro_manager_fm_c::exec(macro_mgr_fm_client_i *client, const QVector<macro_group_t> *macros)
{
    const QVector<macro_group_t> first = client && macros ? *macros : QVector<macro_group_t>();
    m_draft.load(first);
    m_form->tree_wg->show_draft(m_draft);
    if (edit(m_content, 687, product::none) && client) {
        for (const macro_change_t &change : m_draft.changes())
            if (!change.removed && !change.new_macro.plays_like(change.old_macro))
                log_saved_macro(change.new_group, change.new_macro.name());
        const QVector<macro_group_t> edited =
            merge_macros(first, m_draft.to_list(), macros ? *macros : first);
        save_side_files(edited);
        client->apply_macro_list(&edited);
    }
    return 0;
}

// The list itself is saved by the client.
void macro_manager_fm_c::save_side_files(const QVector<macro_group_t> &edited) const
{
    const QString folder = global_func_c::get_macro_path();
    QDir().mkpath(folder);
    QStringList own_groups;
    read_data_file(folder + "custom_macro_list.dat", own_groups);
    write_data_file(folder + "custom_macro_list.dat", m_draft.update_own_groups(own_groups));
    save_later([edited] { write_preset_macros(edited); });
}

// --- the recorder ---

void macro_manager_fm_c::show_chosen_macro()
{
    if (const macro_record_t *macro = m_draft.find_macro(m_form->tree_wg->chosen_macro()))
        m_recorder->set_macro(*macro, product::suite);
    else
        m_recorder->detach_macro();
}

void macro_manager_fm_c::on_recording_state_changed(bool recording)
{
    macro_dialog::on_recording_state_changed(recording);
    m_form->wg_macro_select->setEnabled(!recording);
}

void macro_manager_fm_c::on_macro_member_saved(const macro_record_t &macro)
{
    if (macro_record_t *kept = m_draft.find_macro(m_form->tree_wg->chosen_macro())) {
        kept->type = macro.type;
        kept->loop_count = macro.loop_count;
        kept->keys = macro.keys;
    }
}

// --- files ---

static QString ask_for_file(QFileDialog &dialog)
{
    return dialog.exec() ? dialog.selectedFiles().value(0) : QString();
}

void macro_manager_fm_c::export_macros()
{
    export_dialog dialog(this, get_ui_text(690), {}, get_ui_text(290), "macros", "dat");
    const QString path = ask_for_file(dialog);
    if (!path.isEmpty() && !save_macro_dat(path, m_draft.collect(m_form->tree_wg->ticked())))
        show_message(get_ui_text(690), get_ui_text(3455));
}

void macro_manager_fm_c::import_macros()
{
    QFileDialog dialog(this, get_ui_text(690), {}, get_ui_text(290));
    dialog.setFileMode(QFileDialog::ExistingFile);
    const QString path = ask_for_file(dialog);
    if (path.isEmpty())
        return;
    QVector<macro_group_t> imported;
    if (!load_macros_to_import(path, imported)) {
        write_log("Import incorrect macro!");
        return show_message(get_ui_text(690), get_ui_text(5720).arg(QFileInfo(path).fileName()));
    }
    m_draft.merge(imported);
    m_form->tree_wg->refresh();
}
