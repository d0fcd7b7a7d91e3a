#include "utility/macro/macro_recorder.h"

#include "contracts/ctrl_center_kernel.h"
#include "contracts/product_kernel.h"
#include "foundation/device_kind.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/info_panel.h"
#include "kit/message_box.h"
#include "persistence/macro_limits.h"
#include "ui_macro_recorder.h"
#include "utility/macro/macro_names.h"
#include "utility/macro/step_view.h"

namespace
{
constexpr struct {
    macro_type_e type;
    int text;
} ways_to_play[] = {{MT_EXECUTE_WHILE_PRESSING, 845}, {MT_EXECUTE_ON_PRESS, 846}, {MT_EXECUTE_INFINITE, 847}};

QList<int> find_macro_products(device_kind::id kind)
{
    ctrl_center_kernel_i *center = get_ctrl_center();
    QList<int> found;
    for (const int type : center ? center->get_product_types() : QList<int>()) {
        product_kernel_i *product = center->get_product_kernel(type);
        if (product && product->has_macros()
            && global_func_c::get_device_type(global_func_c::get_pid(type)) == kind)
            found.append(type);
    }
    return found;
}

// The picture of a kind of device is lit when one of them can take the macro. False when there is none.
bool show_fit(QWidget *picture, device_kind::id kind, const macro_record_t &macro)
{
    QStringList too_small;
    const QList<int> products = find_macro_products(kind);
    for (const int type : products)
        if (!macro_fits_product(macro, type))
            too_small.append(global_func_c::get_disp_name(type));
    picture->setVisible(!products.isEmpty());
    picture->setEnabled(too_small.size() < products.size());
    picture->setToolTip(too_small.isEmpty() ? QString() : get_ui_text(3457).arg(too_small.join(", ")));
    return !products.isEmpty();
}
} // namespace

macro_recording_fm_c::macro_recording_fm_c(macro_recording_fm_client_i &client)
    : m_client(client)
    , m_form(std::make_unique<Ui::macro_recording_fm_c>())
    , m_info(new info_fm_c)
{
    m_form->setupUi(this);
    m_form->wg_quick_macro_recording->hide();
    m_info->attach_to(m_form->wg_info);
    m_views = {new step_view(m_steps, step_view::arrangement::list, m_form->sa_list),
        new step_view(m_steps, step_view::arrangement::tiles, m_form->sa_tile)};
    m_types.init(m_form->btn_action_list, this);
    for (const auto &way : ways_to_play)
        m_types.add_item({}, {}, {}, way.type, 0);
    m_types.set_current_item(MT_EXECUTE_ON_PRESS);
    connect_controls();
    show_state();
    attach_to_host(this);
}

macro_recording_fm_c::~macro_recording_fm_c()
{
    qDeleteAll(m_views); // before the steps that they show
}

void macro_recording_fm_c::connect_controls()
{
    const auto value_changed = qOverload<int>(&QSpinBox::valueChanged);
    connect(m_form->btn_record, &QPushButton::clicked, this, &macro_recording_fm_c::on_record_clicked);
    connect(m_form->cb_delay_enable, &QCheckBox::clicked, this, [this] {
        m_form->cb_fixed_delay->setChecked(false);
        show_state();
    });
    connect(m_form->cb_fixed_delay, &QCheckBox::clicked, this, &macro_recording_fm_c::apply_fixed_delay);
    connect(m_form->edit_delay_time, value_changed, this, &macro_recording_fm_c::apply_fixed_delay);
    connect(m_form->edit_repeat, value_changed, this, &macro_recording_fm_c::commit_macro);
    connect(
        m_form->edit_macro_name, &QLineEdit::editingFinished, this, [this] { set_macro_name(macro_name()); });
    connect(m_form->btn_tile_view, &QPushButton::toggled, m_form->tab_wg, &QStackedWidget::setCurrentIndex);

    connect(&m_steps, &macro_steps::changed, this, &macro_recording_fm_c::commit_macro);
    connect(&m_menu, &step_menu::recording_wanted, this, &macro_recording_fm_c::start_recording);
    for (step_view *view : m_views)
        connect(view, &step_view::menu_wanted, this,
            [this](int step, QPoint place) { m_menu.open(step, m_form->edit_delay_time->value(), place); });
}

void macro_recording_fm_c::retranslate()
{
    m_info->set_title(get_ui_text(848));
    m_info->set_text(get_ui_text(699));
    for (const auto &way : ways_to_play)
        m_types.set_item_text(way.type, get_ui_text(way.text));
    show_state();
}

// --- the macro ---

void macro_recording_fm_c::set_macro(const macro_record_t &macro, int product_type)
{
    m_macro.reset(); // showing a macro is no edit
    for (const auto &way : ways_to_play)
        m_types.set_item_visible(way.type,
            product_type == product::suite || way.type == MT_EXECUTE_ON_PRESS
                || product_plays_type(way.type, product_type));
    m_types.set_current_item(m_types.is_item_visible(macro.type) ? macro.type : MT_EXECUTE_ON_PRESS);
    m_form->edit_repeat->setValue(macro.loop_count);
    m_steps.load(macro.keys);
    m_views[m_form->tab_wg->currentIndex()]->scroll_to(0);
    m_macro = macro;
    m_macro->set_name({});
    show_state();
}

void macro_recording_fm_c::detach_macro()
{
    m_macro.reset();
    m_steps.load({});
    show_state();
}

void macro_recording_fm_c::set_macro_name(const QString &name)
{
    m_form->edit_macro_name->setText(name);
    m_form->wg_quick_macro_recording->show();
}

QString macro_recording_fm_c::macro_name() const
{
    return shorten_name(m_form->edit_macro_name->text(), macro_naming);
}

void macro_recording_fm_c::on_selection_changed(combobox_fm_i *, int type)
{
    m_types.set_current_item(type);
    if (type != MT_EXECUTE_ON_PRESS)
        m_form->edit_repeat->setValue(1);
    commit_macro();
    show_state();
}

void macro_recording_fm_c::apply_fixed_delay()
{
    if (m_form->cb_fixed_delay->isChecked()) {
        m_form->cb_delay_enable->setChecked(true);
        m_steps.set_all_delays(m_form->edit_delay_time->value());
    }
    show_state();
}

void macro_recording_fm_c::commit_macro()
{
    if (!m_macro)
        return;
    m_macro->type = qint16(m_types.current_item());
    m_macro->loop_count = qint16(m_form->edit_repeat->value());
    m_macro->keys = m_steps.keys();
    m_client.on_macro_member_saved(*m_macro);
    show_compatibility();
}

// --- recording ---

void macro_recording_fm_c::on_record_clicked()
{
    if (m_recording) {
        write_log("Macro record: User press stop record button", false);
        return stop_recording();
    }
    write_log("Macro record: User press start record button", false);
    m_steps.load({});
    write_log("Macro record: Clear macro key widgets", false);
    start_recording(0);
}

void macro_recording_fm_c::start_recording(int index)
{
    const key_recording::delays delays = {m_form->cb_delay_enable->isChecked(),
        m_form->cb_fixed_delay->isChecked() ? m_form->edit_delay_time->value() : 0};
    m_recording = std::make_unique<key_recording>(m_steps, index, delays, window()->windowHandle());
    connect(m_recording.get(), &key_recording::filled, this, &macro_recording_fm_c::stop_recording,
        Qt::QueuedConnection);
    const auto give_up = [this] {
        stop_recording();
        show_message(get_ui_text(848), get_ui_text(3456));
    };
    connect(m_recording.get(), &key_recording::failed, this, give_up, Qt::QueuedConnection);
    show_state();
    m_client.on_recording_state_changed(true);
}

void macro_recording_fm_c::stop_recording()
{
    if (!m_recording)
        return;
    m_recording.reset();
    show_state();
    m_client.on_recording_state_changed(false);
}

// --- what is shown ---

void macro_recording_fm_c::show_state()
{
    const bool may_edit = m_macro && !m_recording;
    m_form->wg_cbs->setEnabled(may_edit);
    m_form->edit_macro_name->setEnabled(may_edit);
    m_form->edit_delay_time->setEnabled(m_form->cb_delay_enable->isChecked());
    m_form->edit_repeat->setEnabled(m_types.current_item() == MT_EXECUTE_ON_PRESS);
    m_form->btn_action_list->setText(m_types.item_text(m_types.current_item()));
    m_form->btn_record->setEnabled(m_macro.has_value());
    m_form->btn_record->setChecked(m_recording != nullptr);
    set_ui_text(m_form->btn_record, m_recording ? 698 : 697);
    for (step_view *view : m_views) {
        view->setEnabled(may_edit);
        view->set_hint(get_ui_text(m_recording ? 3458 : m_macro ? 3453 : 3452));
    }
    show_compatibility();
}

void macro_recording_fm_c::show_compatibility()
{
    const macro_record_t macro = m_macro.value_or(macro_record_t());
    const bool has_mouse = show_fit(m_form->wg_mouse, device_kind::mouse, macro);
    const bool has_keyboard = show_fit(m_form->wg_kb, device_kind::keyboard, macro);
    m_form->wg_compatible_bar->setVisible(has_mouse && has_keyboard);
    m_form->lb_compatible_with->setVisible(has_mouse || has_keyboard);
}
