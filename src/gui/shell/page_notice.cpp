#include "gui/shell/page_notice.h"

#include "contracts/firmware_upgrade.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "foundation/save_ini.h"
#include "foundation/siblings.h"
#include "foundation/ui_text.h"
#include "gui/settings/settings_dialog.h"
#include "gui/settings/settings_form.h"
#include "gui/shell/control_center.h"
#include "gui/shell/main_window.h"
#include "kit/host.h"
#include "persistence/product_notes.h"
#include "platform/hid_bus.h"
#include "ui_device_download_notify.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QPainter>

// Some modules work with files that a package of its own brings.
static bool has_required_data(int type)
{
    return !is_like(type, {product::qir_max_air})
        || QDir(global_func_c::get_product_data_path(product::audio_driver)).exists();
}

static bool is_forbidden(int type)
{
    const QVector<hid_collection> collections =
        hid_collections(maker_vendor_id, global_func_c::get_pid(type));
    return !collections.isEmpty()
        && std::none_of(collections.begin(), collections.end(), std::mem_fn(&hid_collection::accessible));
}

page_obstacle find_obstacle(control_center &center, int type)
{
    if (is_builtin_product(type) || type == product::audio_driver)
        return page_obstacle::none;
    const firmware_update_result result = product_notes(type).get(notes::firmware_update_result);
    if (result == FIRMWARE_UPDATED && !global_func_c::is_auto_unplug_plugin(type))
        return page_obstacle::firmware_updated;
    if (!QFile::exists(global_func_c::get_product_data_path(type))) // uninstalled, and its firmware with it
        return page_obstacle::no_module;
    if (!center.devices().ready.contains(type)) // else its firmware is whole, however an update has ended
        return is_forbidden(type)              ? page_obstacle::forbidden
            : result == FIRMWARE_UPDATE_FAILED ? page_obstacle::firmware_failed
                                               : page_obstacle::old_firmware;
    if (center.get_product_kernel(type))
        return has_required_data(type) ? page_obstacle::none : page_obstacle::other_module;
    const QString module =
        global_func_c::get_dll_path(global_func_c::get_dll_name(type, true).toLower(), type);
    if (!QFile::exists(module))
        return page_obstacle::no_module;
    return is_module_compatible(type) ? page_obstacle::no_pages : page_obstacle::other_module;
}

page_notice::page_notice(main_window &window, QWidget *parent)
    : QWidget(parent)
    , m_form(std::make_unique<Ui::CDevice_Download_Notify>())
{
    set_up_form(*m_form, this);
    setAttribute(Qt::WA_OpaquePaintEvent); // spares the window the gradient behind it
    connect(m_form->lb_text, &QLabel::linkActivated, this, [&window](const QString &link) {
        if (link == "Auto-updater")
            window.open_settings(CSetting::update_center);
    });
    attach_to_host(this);
}

page_notice::~page_notice() = default;

static QVector<std::pair<QPoint, QPixmap>> get_pictures(int type)
{
    const QString folder = ":/graphics/control/";
    if (!type)
        return {{{-560, -10}, QPixmap(folder + "no_device/keyboard.png")},
            {{-320, -200}, QPixmap(folder + "no_device/headset.png")},
            {{-160, 0}, QPixmap(folder + "no_device/mouse.png")}};
    const QPixmap picture(folder + "device_back/" + global_func_c::get_alias_name(type) + ".png");
    return {{{-picture.width(), -picture.height() / 2}, picture}};
}

void page_notice::show_obstacle(page_obstacle obstacle, int type)
{
    m_obstacle = obstacle;
    if (std::exchange(m_type, type) != type || m_pictures.isEmpty())
        m_pictures = get_pictures(type);
    update();
    retranslate();
}

void page_notice::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.fillRect(rect(), QColor(7, 7, 7)); // the pictures end in this colour
    for (const auto &[place, picture] : m_pictures)
        painter.drawPixmap(QPoint(width(), height() / 2) + place, picture);
}

void page_notice::retranslate()
{
    const QString name = global_func_c::get_disp_name(m_type);
    const auto show = [this](const QString &caption, const QString &head, const QString &text) {
        m_form->lb_caption->setText(caption);
        m_form->lb_head->setText(head);
        m_form->lb_text->setText(text);
    };
    const auto get_numbered = [&name](
                                  int id) { return get_ui_text(id).replace("%1", name).replace("%2", name); };
    const auto show_result = [&](int id, const QString &advice = {}) {
        const QString version = format_version(global_func_c::get_firmware_ini_version(m_type));
        show(name, get_ui_text(id), get_ui_text_by_key("FIRMWARE VERSION:") + ' ' + version + advice);
    };
    switch (m_obstacle) {
    case page_obstacle::firmware_updated: // the last line of the advice is about the OK of a message box
        show_result(825, "\n\n" + get_ui_text(3719).section('\n', 0, -2));
        break;
    case page_obstacle::firmware_failed:
        show_result(826, "<br><br>" + get_ui_text(5402));
        break;
    case page_obstacle::no_module:
        show(get_numbered(1012), get_numbered(1013), get_numbered(1014));
        break;
    case page_obstacle::other_module:
        show(get_numbered(1015), get_numbered(1013), get_numbered(1016));
        break;
    case page_obstacle::old_firmware:
        show(name, get_ui_text_by_key("This device needs newer firmware"),
            get_ui_text_by_key("Its settings are back as soon as its firmware is up to date.") + ' '
                + get_ui_text(5402));
        break;
    case page_obstacle::no_pages:
        show(name, get_ui_text_by_key("Nothing to set up here yet"),
            get_ui_text_by_key("This version of PLEXA has no settings for this device. It works as it is."));
        break;
    case page_obstacle::searching:
        show({}, get_ui_text_by_key("Looking for your devices"), {});
        break;
    case page_obstacle::forbidden:
        show(name, get_ui_text(4403),
            get_ui_text(4404).arg(QCoreApplication::applicationDirPath() + "/70-vexlor-plexa.rules"));
        break;
    case page_obstacle::no_monitor:
        if (const QString reason = why_not_writable(global_func_c::get_setting_path()); !reason.isEmpty())
            show({}, get_ui_text(4401), get_ui_text(4402).arg(global_func_c::get_maker_data_root(), reason));
        else
            show({}, get_ui_text_by_key("The background service does not answer"),
                get_ui_text_by_key("It looks after your devices. Please close PLEXA and start it again."));
        break;
    default:
        show({}, get_ui_text_by_key("No device connected"),
            get_ui_text_by_key("Plug in your mouse, keyboard or headset. It appears here by itself."));
    }
    m_form->lb_caption->setVisible(!m_form->lb_caption->text().isEmpty());
}
