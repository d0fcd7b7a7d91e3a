#include "gui/lighting/supported_products_form.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "gui/lighting/lighting_preview.h"
#include "kit/clickable_label.h"
#include "kit/host.h"
#include "persistence/settings.h"

#include <QBoxLayout>
#include <QCoreApplication>
#include <QDesktopServices>
#include <QPushButton>
#include <QSettings>
#include <QUrl>
#include <QXmlStreamReader>

namespace
{
QList<int> read_released_types()
{
    const QList<int> always_shown = {product::qir_max_air, product::qir_pro_air};
    QByteArray packed;
    if (!load_file(QCoreApplication::applicationDirPath() + "/settings.xml", packed))
        return {};
    QList<int> types;
    for (QXmlStreamReader xml(qUncompress(packed)); !xml.atEnd();)
        if (xml.readNext() == QXmlStreamReader::StartElement && xml.name() == "PRODUCT"
            && xml.attributes().value("release").toInt())
            types.append(xml.attributes().value("type").toInt());
    return types + always_shown;
}

QList<QWidget *> make_links(device_kind::id kind)
{
    QList<QWidget *> links;
    for (const auto &[name, type] : list_lighting_products(kind).toStdMap()) {
        auto *link = new clickable_label_c;
        link->setObjectName(name);
        link->setText(name);
        link->setProperty("ProductType", type);
        QObject::connect(link, &clickable_label_c::clicked,
            [type = type] { QDesktopServices::openUrl(QUrl(find_support_page(type), QUrl::StrictMode)); });
        links.append(link);
    }
    return links;
}

// At most one is on.
QLayout *make_scene_buttons(lighting_preview *preview)
{
    constexpr int text_preview_effects = 3266; // those of the scenes follow
    const char *const names[] = {"btn_basic_theme", "btn_typing_with_kb", "btn_click_with_mouse",
        "btn_moving_mouse", "btn_adjust_vol"};

    auto *row = new QHBoxLayout;
    row->setSpacing(8);
    row->addWidget(make_text("lb_preview", text_preview_effects, 14, "hint"));
    QList<QPushButton *> buttons;
    for (const char *name : names) {
        auto *button = new QPushButton;
        button->setObjectName(name);
        button->setProperty("text_id", text_preview_effects + 1 + buttons.size());
        button->setProperty("font_role", "EurostileHea 12");
        button->setCheckable(true);
        button->setFocusPolicy(Qt::TabFocus);
        button->setFixedHeight(30);
        row->addWidget(button, 1);
        buttons.append(button);
    }
    for (QPushButton *button : buttons)
        QObject::connect(button, &QPushButton::clicked, preview, [=](bool is_on) {
            for (QPushButton *other : buttons)
                other->setChecked(is_on && other == button);
            preview->play(is_on ? lighting_preview::scene(buttons.indexOf(button)) : lighting_preview::none);
        });
    return row;
}
} // namespace

QString find_support_page(int type)
{
    const QMap<int, QString> languages = {{4, "de"}, {5, "fr"}};
    const QSettings pages(
        global_func_c::get_product_data_path(product::suite) + "support_pages.ini", QSettings::IniFormat);
    const QString id = QString::number(global_func_c::get_pid(type), 16).toUpper();
    return support_address(pages.value(id, pages.value("start")).toString())
        + "?language=" + languages.value(get_host_language(), "en_US");
}

QMap<QString, int> list_lighting_products(device_kind::id kind)
{
    constexpr quint16 remastered = 0x2E2C;
    QMap<QString, int> products;
    QStringList taken;
    for (const int type : read_released_types()) {
        const quint16 id = global_func_c::get_pid(type);
        const QString name = global_func_c::get_disp_name(type) + (id == remastered ? " Remastered" : "");
        if (!global_func_c::is_orva_product(type) || taken.contains(name, Qt::CaseInsensitive))
            continue;
        taken.append(name);
        if (global_func_c::get_device_type(id) == kind)
            products[name] = type;
    }
    return products;
}

supported_products_form::supported_products_form()
    : card_form("supported_products_fm_c", 3261)
{
    constexpr int text_supported_devices = 3262, text_keyboards = 3263, text_mice = 3264,
                  text_headsets = 3265;

    auto *preview = new lighting_preview;
    m_rows->addLayout(make_scene_buttons(preview));
    m_rows->addWidget(preview);
    m_rows->addWidget(make_product_list(text_supported_devices,
        {{"lb_kbs", text_keyboards, make_links(device_kind::keyboard)},
            {"lb_mices", text_mice, make_links(device_kind::mouse)},
            {"lb_headsets", text_headsets, make_links(device_kind::headset)}}));
    attach_to_host(this);
}
