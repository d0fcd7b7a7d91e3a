#include "utility/key_assignment/key_editor.h"

#include "contracts/asked_profile.h"
#include "contracts/key_assignment.h"
#include "contracts/macro_manager.h"
#include "contracts/popups.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/ui_text.h"
#include "keys/own_lock_aim.h"
#include "kit/host.h"
#include "kit/windows.h"
#include "persistence/macro_files.h"
#include "persistence/macro_limits.h"
#include "persistence/record.h"
#include "utility/key_assignment/macro_import.h"
#include "utility/key_assignment/remap_dialog.h"

#include <QFileDialog>
#include <QRandomGenerator>

namespace
{
struct deletes_without_asking final : edit_timer_fm_client_i {
    void *query_interface(const guid &id) override
    {
        return find_interface<edit_timer_fm_client_i>(this, id);
    }
    void release() override { }
    int confirm_delete(int) override { return 0; }
};

int new_timer_id(common_data_mgr_i &common)
{
    int id = 0;
    while (!id || common.find_timer(id))
        id = QRandomGenerator::global()->bounded(std::numeric_limits<int>::max());
    return id;
}

void take_over_timers(edit_timer_fm_i &form, common_data_mgr_i &common)
{
    for (int index = 0; index < form.timer_count(); ++index) {
        const timer_data_t &edited = *form.timer_at(index);
        if (timer_data_t *stored = common.find_timer(edited.id)) {
            stored->value = edited.value;
            common.rename_timer(edited.id, read_text(edited.name, sizeof edited.name));
        }
    }
    for (int index = 0; index < form.deleted_count(); ++index)
        common.remove_timer(form.deleted_id_at(index));
}

struct file_dialog : QFileDialog {
    file_dialog(int caption, int filter, FileMode mode, const QString &folder = {})
        : QFileDialog(nullptr, get_ui_text(caption),
            !folder.isEmpty() && QDir(folder).exists() ? folder : QDir::homePath(),
            filter ? get_ui_text(filter) : QString())
    {
        setFileMode(mode);
        setOption(ShowDirsOnly, mode == Directory);
        place_over_main_window(this);
    }
    void cancel() { reject(); }
};

void tell(const QString &title, const QString &text)
{
    if (const auto notice = create_component<request_fm_i>(component::request))
        notice->request(title, {}, {}, title, text, true);
}
} // namespace

void key_editor::later(std::function<void()> action)
{
    QTimer::singleShot(0, this, [alive = QPointer(this), action] {
        action();
        if (alive)
            emit alive->changed();
    });
}

template <class Dialog, class Close, class Run, class Store>
void key_editor::ask(Dialog *dialog, Close close, Run run, Store store)
{
    if (!dialog)
        return;
    const QPointer<key_editor> alive = this;
    const asked_profile profile(&model.product);
    const QObject while_open;
    connect(this, &key_editor::closing, &while_open, [=] { (dialog->*close)(); });
    if (run() == 1 && alive)
        profile.store(store);
}

// --- what the page asks for ---

bool key_editor::accepts(function_place place, const function_entry &entry)
{
    const bool is_remap = entry.code == function_code::remap || entry.code == function_code::remap_to_super;
    return !entry.is_too_long && (place.layer != key_layer::remap || is_remap)
        && model.can_drop(place, entry);
}

void key_editor::drop(function_place place, const function_entry &entry)
{
    constexpr quint8 left_super = 227;
    later([=, this] {
        emit dropped_on(place.key);
        if (place.layer != key_layer::remap)
            assign(place, entry);
        else if (entry.code == function_code::remap)
            ask_for_key(place.key);
        else
            model.set_remap(place.key, left_super);
    });
}

void key_editor::remove(function_place place)
{
    later([=, this] {
        if (place.layer == key_layer::remap)
            model.set_remap(place.key, 0);
        else if (model.function(place).word.code == function_code::macro)
            model.clear_macro(place);
        else
            model.set_function(place, {});
    });
}

void key_editor::restore(function_place place)
{
    later([=, this] {
        if (place.layer == key_layer::remap)
            model.set_remap(place.key, model.default_remap(place.key));
        else
            model.restore(place);
    });
}

void key_editor::remap(quint16 key)
{
    later([=, this] { ask_for_key(key); });
}

// Timers and macros are there for all products: these dialogs stay open when this one leaves.
void key_editor::edit_timers()
{
    later([] {
        common_data_mgr_i *common = get_common_data_mgr();
        const auto form = create_component<edit_timer_fm_i>(component::edit_timer);
        if (!common || !form)
            return;
        for (int index = 0; index < common->timer_count(); ++index)
            form->add_timer(*common->timer_at(index));
        deletes_without_asking client;
        if (form->exec(&client) == 1)
            take_over_timers(*form, *common);
    });
}

void key_editor::import_macros()
{
    constexpr int text_import = 291, text_filter = 290, text_no_macros = 5720;
    later([] {
        const QString folder = global_func_c::get_preset_macro_path();
        if (QDir(folder).isEmpty()) // the macro manager has not been used yet
            write_preset_macros(*get_common_macro_data());
        file_dialog dialog(text_import, text_filter, QFileDialog::ExistingFiles, folder);
        if (!dialog.exec())
            return;
        QStringList refused;
        for (const QString &path : import_macro_files(dialog.selectedFiles()))
            refused += get_ui_text(text_no_macros).arg(QFileInfo(path).fileName());
        if (!refused.isEmpty())
            tell(get_ui_text(text_import), refused.join('\n'));
    });
}

// --- storing ---

void key_editor::assign(function_place place, const function_entry &entry)
{
    using namespace function_code;
    if (entry.code == hotkey)
        ask_for_hotkey(place);
    else if (entry.code == own_lock_aim::code)
        ask_for_dpi(place);
    else if (entry.code == record_macro)
        ask_for_macro(place);
    else if (entry.code == macro)
        assign_macro(place, entry);
    else if (entry.code == timer)
        entry.timer_id ? assign_timer(place, *entry.timer_id) : ask_for_timer(place);
    else if (entry.code == website)
        ask_for_website(place);
    else if (kind_of(entry.code) == function_kind::path)
        ask_for_file(place, entry.code);
    else if (kind_of(entry.code) == function_kind::partner || entry.code == flip_shift)
        assign_flip_shift(place, entry);
    else
        model.set_function(place, {entry.code});
}

// A key that is held for others takes both of its layers.
void key_editor::assign_flip_shift(function_place place, const function_entry &entry)
{
    const function_place primary{key_layer::primary, place.key};
    if (entry.code == function_code::flip_shift && model.facts(place.key).is_caps_lock)
        return model.set_function(place, {entry.code});
    if (entry.code != function_code::flip_shift)
        model.set_partner(primary, make_partner_key(to_keyboard_byte(entry.code), entry.partner));
    model.set_function(primary, {entry.code});
    if (model.function(primary).word.code == entry.code) // the product may have refused
        model.set_function({key_layer::second, place.key}, {});
}

// Others may have come into the list since the pointer took this macro.
void key_editor::assign_macro(function_place place, const function_entry &entry)
{
    const QVector<macro_group_t> groups = *get_common_macro_data();
    const auto is_at = [&](int group, int index) {
        return groups.value(group).name == entry.macro_set()
            && groups.value(group).macros.value(index).name() == entry.text;
    };
    if (is_at(entry.macro_group, entry.macro_index))
        return assign_macro(place, entry.macro_group, entry.macro_index);
    for (int group = 0; group < groups.size(); ++group)
        for (int index = 0; index < groups[group].macros.size(); ++index)
            if (is_at(group, index))
                return assign_macro(place, group, index);
}

void key_editor::assign_macro(function_place place, int group, int index)
{
    if (group == quint8(group) && index == quint8(index))
        model.set_macro(place, quint8(group), quint8(index));
    else
        write_log(QString("Macro %1 of group %2 is beyond what a key can name").arg(index).arg(group));
}

void key_editor::assign_timer(function_place place, int id)
{
    model.set_timer(place, id);
    model.set_function(place, {function_code::timer});
}

void key_editor::assign_path(function_place place, quint16 code, const QString &path)
{
    model.set_path(place, path);
    model.set_function(place, {code});
}

// --- dialogs ---

void key_editor::ask_for_key(quint16 key)
{
    remap_dialog dialog(model.remap(key), model.remap_name(key));
    ask(
        &dialog, &QDialog::reject, [&] { return dialog.ask(); },
        [&] { model.set_remap(key, dialog.usage()); });
}

void key_editor::ask_for_hotkey(function_place place)
{
    const function_word now = model.function(place).word;
    hotkey_data_t record{.modifiers = now.modifiers, .usage = now.usage};
    const auto form = create_component<assign_short_cut_fm_i>(component::assign_hotkey);
    const auto run = [&] {
        return form->exec(&record, to_keyboard_byte(function_code::hotkey), model.most_modifiers());
    };
    ask(form.get(), &assign_short_cut_fm_i::close, run, [&] {
        model.set_function(place, {function_code::hotkey, record.modifiers, record.usage});
    });
}

void key_editor::ask_for_dpi(function_place place)
{
    constexpr int highest = 19000, step = 50, usual = 400, no_threshold = -1;
    const function_word now = model.function(place).word;
    const auto form = create_component<custom_dpi_fm_i>(component::custom_dpi);
    const auto run = [&] {
        const int dpi = now.code == own_lock_aim::code ? own_lock_aim::dpi_of(now) : usual;
        form->setup(highest, step, step, dpi, no_threshold, step);
        return form->exec();
    };
    ask(form.get(), &custom_dpi_fm_i::close, run,
        [&] { model.set_function(place, own_lock_aim::with_dpi(form->value())); });
}

void key_editor::ask_for_macro(function_place place)
{
    constexpr int text_too_long = 4900, text_kept_for_others = 4901;
    const auto recorder = create_component<macro_quick_recording_fm_i>(component::macro_quick_recorder);
    const int product = model.product.get_product_type();
    const auto run = [&] { return recorder->exec(get_common_macro_data(), product); };
    ask(recorder.get(), &macro_quick_recording_fm_i::close, run, [&] {
        const int group = recorder->saved_group_index(), index = recorder->saved_macro_index();
        const QVector<macro_group_t> *groups = get_common_macro_data();
        if (groups && !macro_fits_product(groups->value(group).macros.value(index), product))
            later([] { tell(get_ui_text(text_too_long), get_ui_text(text_kept_for_others)); });
        else
            assign_macro(place, group, index);
    });
}

void key_editor::ask_for_timer(function_place place)
{
    common_data_mgr_i *common = get_common_data_mgr();
    const auto form = create_component<create_timer_fm_i>(component::create_timer);
    if (!common)
        return;
    ask(
        form.get(), &create_timer_fm_i::close, [&] { return form->exec(); },
        [&] {
            const int id = new_timer_id(*common);
            common->add_timer(id, form->name(), form->seconds());
            assign_timer(place, id);
        });
}

void key_editor::ask_for_website(function_place place)
{
    const auto form = create_component<open_website_fm_i>(component::website);
    ask(
        form.get(), &open_website_fm_i::close_request, [&] { return form->run(); },
        [&] { assign_path(place, function_code::website, form->url()); });
}

void key_editor::ask_for_file(function_place place, quint16 code)
{
    const bool is_folder = code == function_code::folder;
    const int caption = is_folder ? 199 : code == function_code::program ? 195 : 197; // its filter follows
    file_dialog dialog(
        caption, is_folder ? 0 : caption + 1, is_folder ? QFileDialog::Directory : QFileDialog::AnyFile);
    ask(
        &dialog, &file_dialog::cancel, [&] { return dialog.exec(); },
        [&] { assign_path(place, code, dialog.selectedFiles().value(0)); });
}
