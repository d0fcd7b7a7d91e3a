#include "foundation/firmware_guard.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "gui/settings/settings_form.h"
#include "gui/settings/settings_pages.h"
#include "gui/settings/update_controls.h"
#include "kit/popup_browser.h"
#include "platform/clock.h"
#include "ui_driver_upgrade.h"
#include "ui_software_upgrade.h"
#include "updates/update_list.h"

#include <QFileInfo>
#include <QTimer>

namespace
{
// A card of the update centre. What has changed in its product unfolds in it.
template <class Form> class update_card : public settings_form<Form>
{
protected:
    update_card(settings_host &host, software_update &update, int type)
        : m_host(host)
        , m_type(type)
    {
        constexpr int changelog = 3574;
        m_changes->setObjectName("CChange_log");
        set_ui_text(&m_changes->header(), changelog);
        this->m_form.change_log_place->addWidget(m_changes);
        QObject::connect(&update, &software_update::searched, this, [this] { load_changes(); });
    }

    void on_language_applied() override { load_changes(); }

    settings_host &m_host;
    const int m_type;

private:
    void load_changes() { m_changes->load_file(get_change_log_file(m_type, m_host.language())); }

    CPopup_Browser *const m_changes = new CPopup_Browser(35);
};

class software_card final : public update_card<Ui::CSoftware_Upgrade>
{
public:
    software_card(settings_host &host, software_update &update)
        : update_card(host, update, product::suite)
    {
        const auto show_status = [this, &update] {
            set_ui_text(m_form.lb_update_description, get_status_text(update));
        };
        m_form.lb_version->setText('V' + global_func_c::get_product_version_text(product::suite));
        m_form.update_row->addWidget(make_update_controls(update));
        connect(&update, &software_update::changed, this, show_status);
        show_status();
        attach_to_host(this);
    }
};

class driver_card final : public update_card<Ui::CDriver_Upgrade>
{
public:
    driver_card(
        settings_host &host, software_update &update, const listed_product &product, bool is_being_updated)
        : update_card(host, update, product.type)
    {
        constexpr int title = 3575, is_up_to_date = 3577, install_now = 3573, being_updated = 5380;
        const int version = global_func_c::get_firmware_ini_version(m_type);
        const QString name = global_func_c::get_disp_name(m_type);
        set_ui_text(m_form.lb_driver_update, title, {name});
        if (is_being_updated)
            set_ui_text(m_form.lb_update_description, being_updated, {name});
        else
            set_ui_text(m_form.lb_update_description, product.can_be_updated ? install_now : is_up_to_date);
        m_form.lb_logo->setPixmap(product.picture);
        m_form.lb_version->setText(format_version(version));
        for (QLabel *label : {m_form.lb_version, m_form.lb_version_descr, m_form.lb_update_description})
            label->setVisible(version != 0);
        m_form.bt_update->setVisible(product.can_be_updated && !is_being_updated);
        m_form.CRecover_Tool->setVisible(
            !is_like(m_type, {product::vask_xp_air_dock, product::wicka_microphone}));

        const QStringList device = {
            QString::number(product.vendor_id), QString::number(product.product_id), QString::number(m_type)};
        for (QPushButton *button : {m_form.bt_update, m_form.bt_recover_tool})
            connect(
                button, &QPushButton::clicked, [device] { start_program("Vexlor_Recover_Tool", device); });
        attach_to_host(this);
    }
};

// The software first, then a card for each device.
class update_center final : public QWidget
{
public:
    update_center(settings_host &host, software_update &update)
        : m_host(host)
        , m_update(update)
        , m_column(new QVBoxLayout(this))
    {
        setObjectName("CUpdate_Center");
        m_column->setContentsMargins(0, 0, 5, 0);
        m_column->setSpacing(14);
        m_column->addWidget(new software_card(host, update));
        m_column->addStretch();
        connect(&host, &settings_host::products_changed, this, &update_center::refresh);
        refresh();
        auto *look = new QTimer(this); // any program may update a device
        look->callOnTimeout(this, [this] {
            if (products_being_written() != m_being_updated)
                refresh();
        });
        look->start(real_ms(500));
    }

private:
    void refresh()
    {
        qDeleteAll(std::exchange(m_devices, {}));
        m_being_updated = products_being_written();
        for (const listed_product &product : m_host.products())
            if (product.is_connected
                || QFileInfo(global_func_c::get_product_data_path(product.type)).isDir()) {
                m_devices +=
                    new driver_card(m_host, m_update, product, m_being_updated.contains(product.type));
                m_column->insertWidget(m_column->count() - 1, m_devices.last());
            }
    }

    settings_host &m_host;
    software_update &m_update;
    QVBoxLayout *m_column;
    QVector<QWidget *> m_devices;
    QVector<int> m_being_updated;
};
} // namespace

QWidget *make_update_center(settings_host &host, software_update &update)
{
    return new update_center(host, update);
}
