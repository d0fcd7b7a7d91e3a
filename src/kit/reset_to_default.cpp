#include "kit/reset_to_default.h"

#include "kit/host.h"
#include "kit/windows.h"
#include "ui_reset_to_default.h"

static constexpr int arrow_distance = 41;

reset_to_default_fm_c::reset_to_default_fm_c()
    : callout(top, arrow_distance)
{
    Ui::reset_to_default_fm_c form;
    form.setupUi(this);
    make_frameless(this, Qt::Popup);
    connect(form.btn_ok, &QPushButton::clicked, this, [this] { answer(1); });
    connect(form.btn_cancel, &QPushButton::clicked, this, [this] { answer(0); });
    attach_to_host(this);
}

void reset_to_default_fm_c::show_reset_panel(QWidget *anchor, reset_to_default_fm_client_i *client)
{
    m_answer = 0;
    m_client = client;
    adjustSize();
    if (anchor)
        point_at(anchor->mapToGlobal({anchor->width() / 2, anchor->height() + 2}), anchor->height() + 4);
    findChild<QWidget *>("btn_ok")->setFocus();
    show();
}

void reset_to_default_fm_c::answer(int answer)
{
    m_answer = answer;
    close();
}

void reset_to_default_fm_c::closeEvent(QCloseEvent *)
{
    // A window can be closed twice; the client hears of it once.
    if (auto *client = std::exchange(m_client, nullptr))
        client->on_reset_answer(m_answer);
}
