#include "dormant/gui/companion_page.h"

#include "kit/host.h"
#include "ui_companion_page.h"
#include "ui_phone_row.h"

namespace
{
const phone no_phone = {.name = "N/A", .model = "N/A"};

struct phone_row final : QWidget, form_base_c, Ui::mobile_device_fm_c {
    phone_row(int index, const phone &shown)
    {
        constexpr int paired = 3667, not_paired = 3668;
        const bool is_paired = shown.standing == phone::paired && shown.is_connected == true;
        setupUi(this);
        setAttribute(Qt::WA_StyledBackground);
        lb_slot->setNum(index + 1);
        lb_device->setText(shown.name);
        lb_model->setText(shown.model);
        cb_pair->setChecked(is_paired);
        set_ui_text(cb_pair, is_paired ? paired : not_paired);
        cb_auto_pair->setChecked(shown.standing == phone::paired);
        cb_auto_pair->setEnabled(!shown.id.isEmpty());
        btn_remove->setEnabled(!shown.id.isEmpty());
        attach_to_host(this);
    }

    // A tool tip would take a phone's words for markup.
    void on_language_applied() override
    {
        for (QLabel *label : {lb_device, lb_model})
            label->setToolTip("<p>" + label->text().toHtmlEscaped() + "</p>");
    }
};
} // namespace

mobile_app_fm_c::mobile_app_fm_c()
    : m_form(std::make_unique<Ui::mobile_app_fm_c>())
{
    m_form->setupUi(this);
    QLineEdit *name = m_form->edit_server_name;
    name->setText(read_computer_name());
    name->installEventFilter(this);
    connect(name, &QLineEdit::returnPressed, name, &QWidget::clearFocus);

    show_row(0, no_phone);
    const QVector<phone> phones = read_phones();
    for (int i = 0; i < phones.size(); ++i)
        if (phones[i].standing != phone::asks_to_pair)
            show_row(i, phones[i]);
    attach_to_host(this);
}

mobile_app_fm_c::~mobile_app_fm_c() = default;

bool mobile_app_fm_c::eventFilter(QObject *, QEvent *event)
{
    QLineEdit *name = m_form->edit_server_name;
    if (event->type() != QEvent::FocusOut)
        return false;
    if (name->text().isEmpty())
        name->setText(default_computer_name);
    emit replied(APP_CLIENT_SET_SERVER_NAME, name->text());
    return false;
}

void mobile_app_fm_c::add_client_entry(const QString &id, bool is_paired)
{
    const QVector<phone> phones = read_phones();
    for (int i = 0; i < phones.size(); ++i)
        if (phones[i].id == id)
            show_row(
                i, {id, phones[i].name, phones[i].model, is_paired ? phone::paired : phone::known, true});
}

void mobile_app_fm_c::show_row(int index, const phone &shown)
{
    delete m_rows.take({});
    delete m_rows.take(shown.id);
    auto *row = new phone_row(index, shown);
    m_rows[shown.id] = row;
    m_form->wg_dev_list->addWidget(row);
    connect(row->cb_auto_pair, &QCheckBox::clicked, this,
        [this, id = shown.id](bool on) { emit replied(on ? APP_CLIENT_ACCEPT : APP_CLIENT_REFUSE, id); });
    connect(
        row->btn_remove, &QPushButton::clicked, this, [this, id = shown.id] { remove_row(id); },
        Qt::QueuedConnection);
}

void mobile_app_fm_c::remove_row(const QString &id)
{
    emit replied(APP_CLIENT_REMOVE, id);
    delete m_rows.take(id);
    if (m_rows.isEmpty())
        show_row(0, no_phone);
}
