#include "kit/message_box.h"

#include "kit/host.h"
#include "kit/windows.h"
#include "platform/clock.h"
#include "ui_message_box.h"

#include <QApplication>
#include <QTimer>

message_box::message_box(const QString &title, const QString &message)
{
    Ui::CMessage_Box form;
    form.setupUi(this);
    make_frameless(this, Qt::Dialog, 8);
    new window_mover(this);
    form.lb_title->setText(title);
    form.lb_message->setText(message);
    connect(form.bt_ok, &QPushButton::clicked, this, &QDialog::reject);
    attach_to_host(this);
}

void show_message(const QString &title, const QString &message, const std::function<bool()> &is_outdated)
{
    message_box box(title, message);
    QTimer look;
    if (is_outdated) {
        look.callOnTimeout(&box, [&] {
            if (is_outdated())
                box.reject();
        });
        look.start(real_ms(500));
    }
    box.adjustSize();
    place_over_main_window(&box);
    box.exec();
}

void show_message_above_all(const QString &title, const QString &message)
{
    auto *box = new message_box(title, message);
    box->setAttribute(Qt::WA_DeleteOnClose);
    QObject::connect(qApp, &QCoreApplication::aboutToQuit, box, &QObject::deleteLater);
    keep_above(box);
    box->adjustSize();
    place_over_main_window(box);
    box->show();
}
