#include "contracts/key_assignment.h"
#include "contracts/popups.h"
#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/list_button.h"
#include "kit/style.h"
#include "modules/product_pages/key_provider.h"
#include "modules/product_pages/product_page.h"
#include "products/mice/button_plate.h"

#include <QGridLayout>
#include <QLabel>
#include <QTimer>

namespace
{
// The tab on which keys and buttons get their functions. Shown or not, it keeps them in step with the user's
// macros and timers.
class key_page final : public product_page,
                       public key_assignment_host_i,
                       public macro_listener_i,
                       public timer_listener_i
{
public:
    static constexpr int text_title = 67;

    key_page(const page_context &product, key_access &keys)
        : product_page(product, page_id::keys, text_title)
        , m_keys(keys)
        , m_provider(product.state, keys, [this](key_provider::refusal why) {
            m_refusal = why;
            m_warning.start();
        })
    {
        m_warning.setSingleShot(true);
        QObject::connect(&m_warning, &QTimer::timeout, [this] {
            m_refusal == key_provider::refusal::no_room ? warn_of_no_room() : warn_of_last_click();
        });
    }

    void *query_interface(const guid &id) override
    {
        if (id == product_kernel_i::iid) // the product that has to apply when its macros have changed
            return &kernel();
        return find_interface<product_function_page_i, macro_listener_i, timer_listener_i>(this, id);
    }
    void release() override { }
    product_kernel_i *product_kernel() override { return &kernel(); }
    interface_i *provider_root() override { return static_cast<key_data_provider_ex_i *>(&m_provider); }

    void refresh() override
    {
        if (!m_control)
            return;
        const key_layout layout = m_keys.layout();
        QVector<QRectF> places;
        for (const layout_key &key : layout.keys)
            places.append(key.place);
        if (std::exchange(m_drawn_keys, places) != places)
            query<key_assignment_drawing_i>(m_control.get())->set_drawn_layout(layout);
        query<key_assignment_ctrl_funcs_ex_i>(m_control.get())->reload(); // a device may have brought macros
        show_plates();
    }

    void reset_control(ctrl_funcs_i *) override
    {
        m_keys.restore_all(state().profile());
        refresh();
    }

    const void *key_parl_record(int profile, int slot) override
    {
        const auto found = state().m_parl_key_infos[profile].constFind(slot);
        return found == state().m_parl_key_infos[profile].constEnd() ? nullptr : &*found;
    }

    bool on_macros_changed(QList<macro_change_t> changes) override
    {
        bool is_affected = false;
        for (const macro_change_t &change : changes)
            is_affected |= m_keys.follow_macro(change);
        return is_affected;
    }
    void on_timer_renamed(int, const QString &) override { }
    void on_timer_added(int) override { }
    void on_timer_removed(int id) override { m_keys.forget_timer(id); }

private:
    QWidget *make_form() override
    {
        auto *form = new QWidget;
        auto *rows = new QGridLayout(form);
        rows->setContentsMargins(24, 16, 24, 16);
        if (m_plates)
            rows->addLayout(make_plate_choice(), 1, 0);
        m_control = create_component<ctrl_funcs_i>(component::key_assignment_control_ex);
        auto *control = query<key_assignment_ctrl_funcs_ex_i>(m_control.get());
        if (!control)
            return form;
        m_control->init(&kernel(), this);
        control->set_host(this);
        offer_functions(*control);
        m_drawn_keys.clear();
        refresh();
        m_control->create_panel(form);
        return form;
    }

    void leave_form() override { m_control.reset(); }

    void offer_functions(key_assignment_ctrl_funcs_ex_i &control) const
    {
        QByteArray groups;
        QMap<quint8, QVector<qint16>> catalogue;
        for (const function_row &row : function_rows()) {
            if (!m_keys.table().is_of_use(row.code))
                continue;
            if (!groups.contains(char(row.group)))
                groups += char(row.group);
            catalogue[row.group].append(qint16(row.code));
        }
        control.set_group_order(groups);
        control.set_function_catalogue(catalogue);
    }

    // The buttons at the side of some mice can be changed.
    QLayout *make_plate_choice()
    {
        constexpr int text_side_buttons = 3355;
        auto *caption = new QLabel;
        set_ui_text(caption, text_side_buttons);
        set_look(caption, "caption");
        m_plate = new list_button("btn_plate", {});
        m_plate->setFixedWidth(270);
        QObject::connect(m_plate, &list_button::chosen, [this](int plate) {
            m_plates->choose(state().profile(), plate);
            refresh();
        });
        auto *row = new QHBoxLayout;
        row->addWidget(caption);
        row->addWidget(m_plate);
        row->addStretch();
        return row;
    }

    void show_plates()
    {
        constexpr int text_buttons = 5462;
        QVector<list_button::entry> plates;
        for (int plate = 0; m_plates && plate < m_plates->count(); ++plate)
            if (const QString name = m_plates->name(plate); !name.isEmpty())
                plates.append({plate, 0, name});
            else
                plates.append({plate, text_buttons, QString::number(m_plates->count_buttons(plate))});
        if (!m_plate)
            return;
        m_plate->set_entries(plates);
        m_plate->show_entry(m_plates->chosen(state().profile()));
    }

    // The mouse may be unplugged, and this page gone, while the warning stands.
    void warn_of_last_click()
    {
        const auto warning = create_component<mosue_btn_warning_fm_i>(component::mouse_button_warning);
        if (!warning)
            return;
        const QObject while_open;
        QObject::connect(&m_warning, &QObject::destroyed, &while_open, [&warning] { warning->close(); });
        warning->show();
    }

    void warn_of_no_room()
    {
        constexpr int text_no_room = 4553, text_free_one = 4554;
        const auto notice = create_component<request_fm_i>(component::request);
        if (!notice)
            return;
        const QObject while_open;
        QObject::connect(
            &m_warning, &QObject::destroyed, &while_open, [&notice] { notice->close_request(); });
        notice->request(
            get_ui_text(text_title), {}, {}, get_ui_text(text_no_room), get_ui_text(text_free_one), true);
    }

    key_access &m_keys;
    key_provider m_provider;
    component_ptr<ctrl_funcs_i> m_control; // while the page is shown
    button_plate::library *const m_plates = state().ability<button_plate::library>();
    QPointer<list_button> m_plate;
    key_provider::refusal m_refusal = {};
    QVector<QRectF> m_drawn_keys;
    QTimer m_warning; // once for a change, and after it
};
} // namespace

std::unique_ptr<product_page> make_key_page(const page_context &product)
{
    key_access *keys = product.state.ability<key_access>();
    return keys ? std::make_unique<key_page>(product, *keys) : nullptr;
}
