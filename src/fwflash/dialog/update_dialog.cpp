#include "fwflash/dialog/update_dialog.h"

#include "foundation/siblings.h"
#include "foundation/ui_text.h"
#include "fwflash/dialog/module_texts.h"
#include "fwflash/dialog/update_message.h"
#include "kit/info_panel.h"
#include "kit/place.h"
#include "kit/progress.h"
#include "kit/sharp_pictures.h"
#include "kit/style.h"
#include "ui_update_dialog.h"

namespace
{
using namespace product;

struct hint_row {
    QSet<int> types;
    text::id hint;
    const char *name = nullptr;
};
const hint_row hints[] = {
    {{ostra}, text::hint_ostra},
    {{melo_200}, text::hint_dongle_first, "MELO 200"},
    {{ixu_air_headset, ixu_air_dongle}, text::hint_both_units, "Ixu Air"},
    {{vask_pro_air}, text::hint_dongle_first, "Vask Ror Avo"},
    {{zinth_pro_air, vask_xp_air, nuvo_air}, text::hint_mouse_and_dongle},
    {{qir_max_air}, text::hint_moment},
};

QString version_of(int number)
{
    return in_accent("V" + QString::number(number).insert(1, '.'));
}
} // namespace

CUpdateProgressDialog::CUpdateProgressDialog()
    : m_form(std::make_unique<Ui::CUpdateProgressDialog>())
    , m_progress(new CProgress)
    , m_info(new info_fm_c)
{
    m_form->setupUi(this);
    fill_place(m_form->wd_progress_bar, m_progress);
    m_info->attach_to(m_form->lb_info);
    connect(m_form->bt_update, &QPushButton::clicked, this, &CUpdateProgressDialog::update_wanted);
    connect(m_form->bt_reset, &QPushButton::clicked, this, &CUpdateProgressDialog::reset_wanted);
    connect(m_form->bt_cancel, &QPushButton::clicked, this, &CUpdateProgressDialog::close_wanted);
    connect(m_form->btn_close, &QPushButton::clicked, this, &CUpdateProgressDialog::close_wanted);
    connect(m_form->cb_product, qOverload<int>(&QComboBox::currentIndexChanged), this,
        &CUpdateProgressDialog::product_chosen);
    set_mode(FWFLASH_IN_GUI);
    show_device({});
}

CUpdateProgressDialog::~CUpdateProgressDialog() = default;

void CUpdateProgressDialog::set_mode(fwflash_mode mode)
{
    m_mode = mode;
    for (QWidget *widget : std::initializer_list<QWidget *>{
             m_form->bt_cancel, m_form->btn_close, m_form->lb_info, m_form->cb_product})
        widget->setVisible(mode == FWFLASH_RECOVERY);
    retranslate();
}

void CUpdateProgressDialog::show_device(const inspection &device)
{
    m_device = device;
    const QString folder =
        m_mode == FWFLASH_RECOVERY ? ":/graphics/device_back/" : ":/graphics/control/device_back/";
    const QPixmap picture(folder + global_func_c::get_alias_name(device.target.type) + ".png");
    m_form->wd_back->setPixmap(scale_to_width(picture, get_shown_size(picture).width()));
    m_form->wd_back->setVisible(device.target.type);
    if (!m_is_locked) // the device may be back while the result still shows
        set_progress(0);
    show_factory_values();
    retranslate();
    enable_controls();
}

void CUpdateProgressDialog::set_locked(bool locked)
{
    m_is_locked = locked;
    m_cable_news.reset();
    retranslate();
    enable_controls();
}

void CUpdateProgressDialog::show_cable(text::id news, int type)
{
    m_cable_news = news;
    m_cable_of = type;
    retranslate();
}

void CUpdateProgressDialog::set_waiting(bool waiting)
{
    m_is_waiting = waiting;
    enable_controls();
}

void CUpdateProgressDialog::enable_controls()
{
    const bool is_free = !m_is_locked && !m_is_waiting;
    m_form->bt_update->setEnabled(is_free && m_device.verdict == inspection::updatable);
    m_form->bt_reset->setEnabled(is_free && m_device.verdict >= inspection::files_missing);
    m_form->bt_cancel->setEnabled(!m_is_locked);
    m_form->btn_close->setEnabled(!m_is_locked);
    m_form->cb_product->setEnabled(!m_is_locked && m_form->cb_product->count());
}

void CUpdateProgressDialog::show_products(const QStringList &names)
{
    const QSignalBlocker silence(m_form->cb_product);
    const QString chosen = chosen_product();
    m_form->cb_product->clear();
    m_form->cb_product->addItems(names);
    m_form->cb_product->setCurrentText(chosen);
    enable_controls();
}

void CUpdateProgressDialog::hide_product_list()
{
    m_form->cb_product->hide();
}

QString CUpdateProgressDialog::chosen_product() const
{
    return m_form->cb_product->currentText();
}

void CUpdateProgressDialog::set_progress_maximum(int maximum)
{
    m_progress->set_total(qMax(maximum, 0));
}

void CUpdateProgressDialog::set_progress(int value)
{
    m_progress->set_progress(qMax(value, 0));
    m_form->lb_progress_percent->setText(m_progress->percent_text());
    if (m_cable_news == text::plugged_again) {
        m_cable_news.reset();
        retranslate();
    }
}

void CUpdateProgressDialog::retranslate()
{
    m_form->bt_update->setText(get_ui_text(m_mode == FWFLASH_RECOVERY ? text::recover : text::update));
    m_info->set_title(get_ui_text(text::firmware_update));
    m_info->set_text(get_ui_text(text::update_firmware));

    const QString name = global_func_c::get_disp_name(m_device.target.type).toUpper();
    const QString version = m_device.files.version_text();
    m_form->lb_firmware_version->setText(version.isEmpty()
            ? "VEXLOR™ " + name
            : get_ui_text(text::firmware_version).arg(name).replace('\n', "<br>") + ' '
                + in_accent("V" + version.toHtmlEscaped()));

    const bool is_trouble = m_cable_news || m_device.verdict == inspection::files_missing
        || m_device.verdict == inspection::device_closed;
    m_form->lb_descrption->setText(get_hint().replace('\n', ' ')); // it is wrapped beside the picture
    set_look(m_form->lb_descrption,
        is_trouble || is_like(m_device.target.type, {ixu_air_headset, ixu_air_dongle}) ? "error" : "hint");
}

QString CUpdateProgressDialog::get_hint() const
{
    if (m_cable_news)
        return get_ui_text(*m_cable_news).arg(global_func_c::get_disp_name(m_cable_of));
    if (m_device.verdict == inspection::files_missing)
        return get_ui_text(text::files_missing);
    if (m_device.verdict == inspection::device_closed)
        return get_ui_text(text::device_closed);
    if (m_device.verdict == inspection::being_updated)
        return get_ui_text(text::being_updated).arg(global_func_c::get_disp_name(m_device.target.type));
    if (const hint_row *row = find_row(hints, &hint_row::types, m_device.target.type))
        return get_ui_text(row->hint).replace("%1", row->name);
    if (m_device.verdict == inspection::no_device)
        return m_mode == FWFLASH_RECOVERY ? get_ui_text(text::no_device) : QString();
    return get_ui_text(m_mode == FWFLASH_RECOVERY ? text::hint_recovery : text::hint_minute);
}

// For the production line, in its own words.
void CUpdateProgressDialog::show_factory_values()
{
    const QString number = m_device.factory_number().toHtmlEscaped();
    const QString material = m_device.factory_material().toHtmlEscaped();
    m_form->wd_factory->setVisible(m_device.is_factory());
    m_form->bt_reset->setVisible(m_device.is_factory());
    m_form->lb_version->setText("ver " + (number.isEmpty() ? "1.15" : number));
    m_form->lb_mcu_version->setText("mcu version: " + version_of(m_device.version.mcu_ver));
    m_form->lb_dfu_version->setText("dfu version: " + version_of(m_device.version.dfu_ver));
    m_form->lb_factory_version->setText("料號: " + in_accent(material));
    m_form->lb_factory_version->setVisible(!material.isEmpty());
}
