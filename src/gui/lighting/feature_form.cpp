#include "gui/lighting/feature_form.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/ui_text.h"
#include "kit/host.h"

#include <QBoxLayout>
#include <QLabel>

using namespace product;

const feature_row sync_feature = {
    .type = parl,
    .form = "parl_fx_fm_c",
    .title = 3273,
    .headline = 3274,
    .paragraph = 514,
    .switch_text = 3275,
    .article = sync_article,
    .logo = "FX/Parl_FX/Parl-FX_Logo.png",
    .ground = {{"FX/Parl_FX/Graphic_BG_top_left.png", Qt::AlignLeft | Qt::AlignTop},
        {"FX/Parl_FX/PARL-FX_Graphic_BG_bottom-right.png", Qt::AlignRight | Qt::AlignBottom}},
    .keyboards = {fenk_mk_fx, marqen, vambo, tavo_plus, tavo_plus_force, lidu_membrane, lidu_mechanical},
    .mice = {brel_black, halm_black, vask_nuvo_vizor, vask_emp, ostra},
};

const feature_row alien_fx_feature = {
    .type = alien_fx,
    .form = "alien_fx_fm_c",
    .title = 3276,
    .headline = 3277,
    .paragraph = 513,
    .switch_text = 3278,
    .article = [] { return support_address("/s/article/alienfx"); },
    .logo = "FX/Alien_FX/ALIEN-FX_Logo.png",
    .ground = {{"FX/Alien_FX/BG_top_right.png", Qt::AlignRight | Qt::AlignTop},
        {"FX/Alien_FX/ALIEN-FX_Graphic_BG.png", Qt::AlignLeft | Qt::AlignTop}},
    .keyboards = {fenk_mk_fx, marqen, tavo_plus_force},
    .mice = {brel_black, halm_black, pesk, vask_orva, vask_nuvo_vizor, vask_emp, ostra},
};

static QList<QWidget *> make_names(const QList<int> &types)
{
    QList<QWidget *> names;
    for (const int type : types) {
        names.append(new QLabel(global_func_c::get_disp_name(type)));
        names.last()->setObjectName(global_func_c::get_disp_name(type));
    }
    return names;
}

feature_form::feature_form(const feature_row &row, feature_switches &switches)
    : card_form(row.form, row.title)
    , m_row(row)
    , m_paragraph(make_text("lb_text", 0, 14))
{
    constexpr int text_keyboards = 3263, text_mice = 3264, text_compatible_products = 3272;

    auto *logo = new QLabel;
    logo->setPixmap(QString(":/graphics/") + row.logo);
    auto *ground = new picture_ground("wg_bg", row.ground);
    auto *layout = new QVBoxLayout(ground);
    layout->setContentsMargins(120, 48, 120, 72);
    layout->setSpacing(20);
    for (QLabel *label : {logo, make_text("lb_head", row.headline, 18, "caption"), m_paragraph}) {
        label->setAlignment(Qt::AlignCenter);
        label->setWordWrap(true);
        layout->addWidget(label);
    }
    layout->addWidget(
        make_feature_switch("cb_enable", row.switch_text, switches, row.type), 0, Qt::AlignHCenter);
    m_rows->addWidget(ground);
    m_rows->addWidget(make_product_list(text_compatible_products,
        {{"lb_kbs", text_keyboards, make_names(row.keyboards)},
            {"lb_mices", text_mice, make_names(row.mice)}}));
    attach_to_host(this);
}

void feature_form::retranslate()
{
    m_paragraph->setText("<p>" + get_ui_text(m_row.paragraph).toHtmlEscaped() + "<br/>"
        + more_information(m_row.article()) + "</p>");
}
