#include "fwflash/dialog/update_message.h"

#include "fwflash/dialog/module_texts.h"
#include "kit/colours.h"
#include "kit/windows.h"
#include "ui_update_message.h"

namespace
{
struct box_row {
    const char *name;
    QSize least;
    Qt::Alignment alignment;
};
const box_row rows[] = {
    {"warning_fm_c", {306, 171}, Qt::AlignCenter},
    {"prerequisite_fm_c", {492, 299}, Qt::AlignLeft | Qt::AlignVCenter},
    {"CUpdateResultDialog", {306, 163}, Qt::AlignCenter},
};
} // namespace

update_message::update_message(kind shown, QWidget *owner)
    : QDialog(owner)
    , m_form(std::make_unique<Ui::update_message>())
{
    m_form->setupUi(this);
    setObjectName(rows[shown].name);
    m_form->wd_update_result->setMinimumSize(rows[shown].least);
    m_form->lb_result->setAlignment(rows[shown].alignment);
    make_frameless(this, Qt::Dialog, 8);
    new window_mover(this);
    setModal(true);
    connect(m_form->bt_ok, &QPushButton::clicked, this, &QDialog::accept);
    connect(m_form->bt_cancel, &QPushButton::clicked, this, &QDialog::reject);
}

update_message::~update_message() = default;

void update_message::open_message(const QString &title, const QString &words, bool with_cancel)
{
    apply_language(get_module_language());
    m_form->lb_caption->setText(title);
    m_form->lb_result->setText(QString(words).replace('\n', "<br>"));
    m_form->bt_cancel->setVisible(with_cancel);
    m_form->wd_update_result->layout()->activate(); // hidden, it has not the size of its words
    adjustSize();
    move(parentWidget()->window()->geometry().center() - rect().center());
    show();
}

bool update_message::show_message(const QString &title, const QString &words, bool with_cancel)
{
    open_message(title, words, with_cancel);
    return exec() == Accepted;
}

QString in_accent(const QString &words)
{
    return QString("<span style=\"color:%1;\">%2</span>").arg(colour::accent.name(), words);
}
