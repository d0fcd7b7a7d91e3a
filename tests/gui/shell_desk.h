#pragma once

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "gui/shell/control_center.h"
#include "gui/shell/header_bar.h"
#include "gui/shell/main_window.h"
#include "gui/shell/page_host.h"
#include "gui/shell/product_list.h"
#include "gui/shell/product_strip.h"
#include "kit/host.h"
#include "kit/local_kernel.h"
#include "persistence/settings.h"

#include <QDir>
#include <QLibrary>
#include <QPushButton>

// A product with a page for each title, the number of a text.
class made_up_product final : public local_kernel
{
public:
    made_up_product(int type, const QVector<int> &titles, const std::function<QWidget *()> &make_page)
        : local_kernel(type)
    {
        for (const int title : titles)
            add_page(get_page_count() + 4, title, make_page);
    }
};

// For the next case: what the window of the last one still saves would come back.
inline void forget_settings()
{
    wait_for_savings();
    QDir(global_func_c::get_setting_path()).removeRecursively();
}

// The window of the configuration program without a monitor: the test plugs in the devices.
class shell_desk
{
    const bool m_has_pictures = load_pictures(); // before anybody shows them

public:
    static constexpr int settings = 27, favorites = 140; // titles of pages

    explicit shell_desk(int language = 0)
    {
        center.start();
        center.set_language(language);
        window.show();
    }

    void plug(
        const QList<int> &types, const QVector<int> &pages = {settings},
        const std::function<QWidget *()> &make_page = [] { return new QWidget; })
    {
        for (const int type : types) {
            if (!pages.isEmpty() && !center.get_product_kernel(type))
                center.add_product(
                    type, component_ptr<product_kernel_i>(new made_up_product(type, pages, make_page)));
            m_devices.connected += type;
            m_devices.ready += type;
            m_devices.versions[type] = 105;
        }
        center.set_devices(m_devices);
    }
    void unplug(const QList<int> &types)
    {
        for (const int type : types)
            m_devices.connected -= type;
        center.set_devices(m_devices);
    }
    // A device whose firmware is too old for its pages.
    void plug_outdated(int type)
    {
        m_devices.connected += type;
        m_devices.ids[type] = {maker_vendor_id, global_func_c::get_pid(type)};
        center.set_devices(m_devices);
    }

    template <class Widget> Widget *find(const char *name) const { return window.findChild<Widget *>(name); }
    product_strip &strip() const { return *find<product_strip>("wd_product_show"); }
    QPoint place(int type) const { return strip().get_place(type).center(); }

    control_center center;
    main_window window{center};

private:
    static bool load_pictures()
    {
        bool all = true;
        for (const char *name : {"resource", "plexa_resource", "plexa_resource2"})
            all &= QLibrary(QString(SUITE_FOLDER "/lib%1.so").arg(name)).load();
        return all;
    }

    device_list m_devices;
};
