#include "keydeck/services/setup_page.h"

#include "foundation/ui_text.h"
#include "keydeck/services/app_client.h"
#include "kit/host.h"
#include "kit/message_box.h"
#include "kit/popup_frame.h"
#include "kit/style.h"
#include "kit/windows.h"
#include "platform/desktop.h"
#include "platform/processes.h"

#include <QCheckBox>
#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

namespace
{
enum text : int {
    cancel = 1,
    connect_text = 358,
    warning = 732,
    next = 764,
    save = 941,
    back = 1043,
    disconnect_text = 1044,
    refused = 1053,
    not_running = 1056,
    not_kept = 5523
};

QLabel *make_label(const QString &name, int text)
{
    auto *label = new QLabel;
    label->setObjectName(name);
    label->setProperty("font_role", "EurostileHea 13");
    if (text)
        label->setProperty("text_id", text);
    return label;
}

QLineEdit *make_line(const QString &name, int length)
{
    auto *field = new QLineEdit;
    field->setObjectName(name);
    field->setMaxLength(length);
    field->setAlignment(Qt::AlignCenter);
    field->setContextMenuPolicy(Qt::NoContextMenu);
    return field;
}

QFormLayout *add_form(QBoxLayout *column)
{
    constexpr int side = 88;
    auto *form = new QFormLayout;
    form->setContentsMargins(side, 9, side, 9);
    form->setSpacing(12);
    column->addLayout(form);
    return form;
}
} // namespace

setup_page::setup_page(third_party_app_base_c &client, bool is_linked)
    : m_client(client)
    , m_row(*client.row().setup)
{
    setObjectName(m_row.name);
    resize(658, 444);
    add_introduction();
    add_entries();
    add_result();
    if (m_row.code_request)
        add_second_factor();
    connect(&client, &third_party_app_base_c::state_reported, this, &setup_page::show_result);
    connect(&client, &third_party_app_base_c::saved, this, &setup_page::conclude_saving);
    connect(this, &QStackedWidget::currentChanged, this, [this] { currentWidget()->setFocus(); });
    attach_to_host(this);
    allow_connecting();
    setCurrentIndex(is_linked ? linked : introduction);
}

void setup_page::keyPressEvent(QKeyEvent *event)
{
    if (!press_button_by_key(*window(), *event))
        QStackedWidget::keyPressEvent(event);
}

QPushButton *setup_page::make_button(const button &row)
{
    auto *made = new QPushButton;
    made->setObjectName(row.name);
    made->setProperty("text_id", row.text);
    made->setProperty("font_role", "EurostileBla 13");
    made->setMinimumSize(91, 30);
    made->setAutoDefault(false);
    connect(made, &QPushButton::clicked, this, row.act);
    return made;
}

// Name and file hold the client's name in the place of %1.
void setup_page::add_picture(QBoxLayout *column, const QString &name, const QString &file)
{
    QLabel *picture = make_label(name.arg(m_client.get_name().toLower()), 0);
    picture->setPixmap(
        QPixmap(QString(":/graphics/%1/%2.png").arg(m_row.pictures, file.arg(m_client.get_name()))));
    column->addWidget(picture, 0, Qt::AlignHCenter);
    column->addSpacing(12);
}

// Gives the column between the description and the buttons at the bottom.
QBoxLayout *setup_page::add_step(int description, const button &back, const std::vector<button> &onwards)
{
    QLabel *text = make_label(QString("lb_description%1").arg(count() + 1), description);
    text->setWordWrap(true);
    text->setAlignment(Qt::AlignHCenter);
    auto *middle = new QVBoxLayout;
    middle->setSpacing(12);
    auto *bottom = new QHBoxLayout;
    bottom->addWidget(make_button(back));
    bottom->addStretch();
    auto *page = new QWidget;
    for (const button &row : onwards) {
        QPushButton *made = make_button(row);
        set_look(made, "action");
        bottom->addWidget(made);
        page->setFocusProxy(made);
    }

    auto *column = new QVBoxLayout(page);
    column->setContentsMargins(30, 18, 30, 16);
    column->setSpacing(18);
    column->addWidget(make_label(QString("lb_title%1").arg(count() + 1), m_row.title), 0, Qt::AlignHCenter);
    column->addWidget(text);
    column->addStretch();
    column->addLayout(middle);
    column->addStretch();
    column->addLayout(bottom);
    addWidget(page);
    return middle;
}

void setup_page::add_introduction()
{
    QBoxLayout *column = add_step(m_row.introduction, {"btn_cancel", cancel, [this] { emit finished(); }},
        {{"btn_next", next, [this] { setCurrentIndex(entering); }}});
    add_picture(column, "wg_vexlor_%1", "Vexlor_X_%1");
    for (const setup_row::link &link : m_row.links) {
        QPushButton *button =
            make_button({link.name, link.text, [&link] { open_address(service_setting(link.address)); }});
        button->setMinimumWidth(280);
        button->setIcon(QIcon(":/graphics/Button_Icon_Extern-Website2.png"));
        button->setIconSize({28, 16});
        column->addWidget(button, 0, Qt::AlignHCenter);
    }
}

QLayout *setup_page::make_field(const setup_row::entry &entry)
{
    QLineEdit *field = make_line(QString("edit_") + entry.name, 64);
    field->setText(m_client.values()[entry.value]);
    field->setEchoMode(entry.is_secret ? QLineEdit::Password : QLineEdit::Normal);
    connect(field, &QLineEdit::textChanged, this, &setup_page::allow_connecting);
    connect(field, &QLineEdit::returnPressed, m_connect, &QPushButton::click);
    m_fields.append(field);

    auto *clear = new QPushButton;
    clear->setObjectName(QString("btn_del_") + entry.name);
    clear->setFixedSize(25, 25);
    clear->setFocusPolicy(Qt::NoFocus);
    set_look(clear, "trash");
    connect(clear, &QPushButton::clicked, field, [field] {
        field->clear();
        field->setFocus();
    });
    auto *line = new QHBoxLayout;
    line->setSpacing(4);
    line->addWidget(field);
    line->addWidget(clear);
    return line;
}

void setup_page::add_entries()
{
    QBoxLayout *column =
        add_step(m_row.request, {"btn_back", back, [this] { setCurrentIndex(introduction); }},
            {{"btn_connect", connect_text, [this] { connect_client(); }}});
    m_connect = findChild<QPushButton *>("btn_connect");
    add_picture(column, "wg_%1_disconnect", "%1_disconnected");
    QFormLayout *form = add_form(column);
    for (const setup_row::entry &entry : m_row.entries)
        form->addRow(make_label(QString("lb_") + entry.name, entry.text), make_field(entry));
    widget(entering)->setFocusProxy(m_fields.first());
    if (!m_row.policy)
        return;
    m_policy = new QCheckBox;
    m_policy->setObjectName("cb_policy");
    connect(m_policy, &QCheckBox::toggled, this, &setup_page::allow_connecting);
    QLabel *policy = make_label("lb_policy_description", 0);
    policy->setText(get_ui_text(m_row.policy).replace("%1", service_setting("Help/privacy")));
    policy->setWordWrap(true);
    policy->setOpenExternalLinks(true);
    form->addRow(m_policy, policy);
}

void setup_page::add_result()
{
    QBoxLayout *column = add_step(m_row.success, {"btn_back_2", back, [this] { setCurrentIndex(entering); }},
        {{"btn_save", save, [this] { m_client.save_settings(); }}});
    add_picture(column, "wg_%1_connect", "%1_connected");
    QFormLayout *form = add_form(column);
    for (int i = 0; i < int(m_row.entries.size()); ++i)
        if (const setup_row::entry &entry = m_row.entries[size_t(i)]; entry.is_repeated) {
            m_repeated[i] = make_label(QString("lb_%1_str").arg(entry.name), 0);
            m_repeated[i]->setTextFormat(Qt::PlainText);
            form->addRow(make_label(QString("lb_") + entry.name + '2', entry.text), m_repeated[i]);
        }
    QPushButton *button = make_button({"btn_disconnect", disconnect_text, [this] {
                                           m_client.reset_settings();
                                           emit finished();
                                       }});
    button->setMinimumWidth(234);
    column->addWidget(button, 0, Qt::AlignHCenter);
}

void setup_page::add_second_factor()
{
    constexpr int code_name = 1082, code_length = 5;
    QVector<QLineEdit *> digits;
    for (int place = 1; place <= code_length; ++place)
        digits.append(make_line(QString("edit_%1").arg(place), 1));
    const auto send_code = [this, digits] {
        QStringList values = m_client.values();
        values.last().clear();
        for (const QLineEdit *digit : digits)
            values.last() += digit->text();
        m_client.set_values(values);
        setCurrentIndex(entering);
        connect_client();
    };
    QBoxLayout *column =
        add_step(m_row.code_request, {"btn_2factor_back", back, [this] { setCurrentIndex(entering); }},
            {{"btn_2factor_save", save, send_code}});
    column->addWidget(make_label("lb_2factor", code_name), 0, Qt::AlignHCenter);
    auto *line = new QHBoxLayout;
    line->setAlignment(Qt::AlignHCenter);
    column->addLayout(line);
    widget(second_factor)->setFocusProxy(digits.first());
    for (int place = 0; QLineEdit * digit : std::as_const(digits)) {
        QWidget *following = ++place < code_length ? digits[place] : findChild<QWidget *>("btn_2factor_save");
        connect(digit, &QLineEdit::textChanged, following, [following](const QString &text) {
            if (!text.isEmpty())
                following->setFocus();
        });
        digit->setFixedSize(38, 52);
        line->addWidget(digit);
    }
}

void setup_page::allow_connecting()
{
    bool is_complete = !m_policy || m_policy->isChecked();
    for (int i = 0; i < m_fields.size(); ++i) {
        is_complete &= m_row.entries[size_t(i)].complaint || !text_of(i).isEmpty();
        if (QLabel *label = m_repeated.value(i))
            label->setText(m_fields[i]->displayText());
    }
    m_connect->setEnabled(is_complete && m_tried.isEmpty());
    m_connect->setText(get_ui_text(connect_text) + (m_tried.isEmpty() ? "" : "..."));
}

// Copied from a web page, an address or id often brings a space along.
QString setup_page::text_of(int field) const
{
    const QString text = m_fields[field]->text();
    return m_row.entries[size_t(field)].is_secret ? text : text.trimmed();
}

// A missing text is named before a wrong port.
int setup_page::find_complaint() const
{
    int about_port = 0;
    for (int i = 0; const setup_row::entry &entry : m_row.entries) {
        const QString text = text_of(i++);
        if (entry.is_port && !text.toUShort())
            about_port = entry.complaint;
        else if (text.isEmpty())
            return entry.complaint;
    }
    return about_port;
}

void setup_page::connect_client()
{
    if (!is_process_running(m_client.row().program))
        return show_message(
            get_ui_text(warning), get_ui_text(not_running).replace("%1", m_client.get_name()));
    if (const int complaint = find_complaint())
        return show_message(get_ui_text(warning), get_ui_text(complaint));
    QStringList values = m_client.values();
    for (int i = 0; const setup_row::entry &entry : m_row.entries) {
        const QString text = text_of(i++);
        values[entry.value] = entry.is_port ? QString::number(text.toUShort()) : text;
    }
    m_tried = values;
    allow_connecting();
    m_client.set_values(values);
    m_client.start_authorize_procedure();
}

void setup_page::show_result()
{
    const int state = m_client.get_state();
    if (m_tried.isEmpty() || (state == app_linked && m_client.values() != m_tried))
        return; // the former link is back after an earlier refusal
    m_tried.clear();
    allow_connecting();
    if (state == app_linked)
        setCurrentIndex(linked);
    else if (state == app_wants_code && m_row.code_request)
        setCurrentIndex(second_factor);
    else if (const int reason = m_row.failures.value(state))
        complain(state == app_silent ? warning : refused, reason);
}

void setup_page::conclude_saving(bool is_kept)
{
    is_kept ? emit finished() : complain(warning, not_kept);
}

// Later: the client's report is still being read.
void setup_page::complain(int title, int reason)
{
    QTimer::singleShot(0, this, [=] { show_message(get_ui_text(title), get_ui_text(reason)); });
}

void run_setup(third_party_app_base_c &client, bool is_linked)
{
    popup_frame frame;
    frame.setObjectName("app_setup_fm_c");
    frame.set_buttons(false, false);
    if (const int info = client.row().setup->info)
        frame.set_info(client.get_name().toUpper(), get_ui_text(info));
    const QPointer page = new setup_page(client, is_linked);
    QObject::connect(page, &setup_page::finished, &frame, &QDialog::accept);
    QObject::connect(&client, &third_party_app_base_c::ending, &frame, [&] {
        delete page;
        frame.reject();
    });
    frame.run(page, client.get_name().toUpper());
    delete page;
}
