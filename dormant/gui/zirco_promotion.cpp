#include "dormant/gui/zirco_promotion.h"

#include "foundation/product_registry.h"
#include "foundation/ui_text.h"
#include "gui/lighting/page_parts.h"
#include "kit/host.h"
#include "kit/popup_frame.h"
#include "kit/style.h"
#include "persistence/settings.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QDesktopServices>
#include <QLabel>
#include <QPushButton>
#include <QUrl>

void promote_zirco()
{
    constexpr int text_ok = 0, text_title = 887, text_new_device = 888, text_dismiss = 889,
                  text_download = 890;

    popup_frame frame;
    frame.set_buttons(false, false);
    auto *form =
        new picture_ground("zirco_fm_c", {{"Zirco/ZIRCO_Background.png", Qt::AlignRight | Qt::AlignTop}});
    form->setParent(&frame);
    form->resize(971, 439);
    auto *layout = new QVBoxLayout(form);
    layout->setContentsMargins(140, 64, 140, 48);
    layout->setSpacing(16);
    const auto add = [layout]<class Widget>(Widget *widget, const char *name, int text) {
        widget->setObjectName(name);
        widget->setProperty("text_id", text);
        widget->setProperty("font_role", "EurostileBla 14");
        layout->addWidget(widget, 0, Qt::AlignHCenter);
        return widget;
    };
    add(new QLabel, "wg_logo", -1)->setPixmap(QString(":/graphics/Zirco/ZIRCO_Logo.png"));
    QLabel *message = make_text("lb_text", text_new_device, 18);
    message->setWordWrap(true);
    layout->addWidget(message);
    QPushButton *download = add(new QPushButton, "btn_download_zirco", text_download);
    set_look(download, "action");
    layout->addStretch();
    QCheckBox *dismiss = add(new QCheckBox, "ck_dismiss", text_dismiss);

    const auto finish = [&frame](bool is_dismissed) {
        settings_file(global_func_c::get_setting_path() + "zirco.ini")
            .set_plain_value("Setting/DISMISS", int(is_dismissed));
        frame.reject();
    };
    QObject::connect(add(new QPushButton, "btn_ok", text_ok), &QPushButton::clicked,
        [&] { finish(dismiss->isChecked()); });
    QObject::connect(download, &QPushButton::clicked, [&] {
        finish(true);
        QDesktopServices::openUrl(QUrl(shop_address("/pages/zirco"), QUrl::StrictMode));
    });
    attach_to_host(&frame);
    frame.run(form, get_ui_text(text_title));
}
