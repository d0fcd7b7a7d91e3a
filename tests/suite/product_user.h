#pragma once

#include "foundation/product_pairs.h"
#include "key_view/keyboard_view.h"
#include "kit/groove_slider.h"
#include "persistence/settings.h"
#include "simulated/wireless_twin.h"
#include "tests/program/profile_user.h"
#include "tests/program/test_share.h"

#include <QBuffer>
#include <QCheckBox>
#include <QPushButton>
#include <QRadioButton>

// Somebody who has one product on the desk, whichever it is, and the suite in front of him.

constexpr int patience = 60000; // ms

// One twin of every product that the monitor serves, as far as it is in this test's share. Firmware comes to
// the Ixu Air through its transmitter, so its cable is only wanted where its pages are.
inline QVector<const simulated_model *> served_models(bool with_ixu_air_cable = false)
{
    QVector<const simulated_model *> models;
    QSet<int> types = {product::none, product::kaldor2_tkl}; // that one only takes firmware
    if (!with_ixu_air_cable)
        types += product::ixu_air_headset;
    for (const simulated_model &model : simulated_models()) {
        if (types.contains(model.type))
            continue;
        types += model.type;
        if (is_in_share(types.size()))
            models += &model;
    }
    return models;
}

class product_user
{
public:
    explicit product_user(simulated_device &device, int speed = 25)
        : monitor(std::make_unique<running_monitor>(speed))
        , m_device(device)
    {
        write_setting(
            global_func_c::get_product_setting_name(product::suite), "MigrationEnable", true); // no offer
        window.show();
        monitor->wait_until_it_holds_its_lock();
        center.start();
    }

    product_kernel_i *product() // one half of a pair may stand for the other
    {
        product_kernel_i *shown = center.get_current_product_kernel();
        const int type = m_device.model().type;
        return shown && (shown->get_product_type() == type || shown->get_product_type() == get_partner(type))
            ? shown
            : nullptr;
    }

    bool is_ready()
    {
        return QTest::qWaitFor(
            [this] {
                return product() && product()->is_finished() && product()->profile_count() > 0
                    && !center.is_main_form_dark() && !center.is_applying();
            },
            patience);
    }

    QVector<int> pages()
    {
        QVector<int> ids;
        for (int index = 0; index < product()->get_page_count(); ++index)
            ids += product()->get_page(index)->get_id();
        return ids;
    }

    void open(int page)
    {
        const std::unique_ptr<QPushButton> wanted(product()->find_page(page)->get_tab_button());
        const auto click_tab = [&] {
            for (QPushButton *tab : shown<QPushButton>(window))
                if (tab->property("look") == "tab" && tab->text() == wanted->text()) {
                    tab->click();
                    return true;
                }
            return false;
        };
        QVERIFY(QTest::qWaitFor(click_tab, patience)); // a quick product is ready before its tabs are shown
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QCoreApplication::processEvents();
    }

    QWidget &page() { return *window.findChild<QWidget *>("scrollAreaWidgetContents_7"); }

    bool apply()
    {
        QCoreApplication::sendPostedEvents();
        click("bt_apply");
        return is_ready() && !product()->has_changes();
    }

    QByteArray profile()
    {
        QBuffer bytes;
        bytes.open(QIODevice::WriteOnly);
        product()->export_profile(&bytes, quint8(product()->current_profile()));
        return bytes.data();
    }

    // Classes of a module are known by their names only.
    template <class Widget>
    static QList<Widget *> shown(const QWidget &parent, const char *class_name = nullptr)
    {
        QList<Widget *> found;
        for (QWidget *widget : parent.findChildren<QWidget *>())
            if (widget->isVisible() && widget->inherits(class_name ?: Widget::staticMetaObject.className()))
                found += static_cast<Widget *>(widget);
        return found;
    }

    std::unique_ptr<running_monitor> monitor;
    control_center center;
    main_window window{center};

private:
    simulated_device &m_device;
};
