#pragma once

#include "../utility/product_stub.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "gui/shell/control_center.h"
#include "gui/shell/header_bar.h"
#include "gui/shell/main_window.h"
#include "gui/shell/page_host.h"
#include "gui/shell/product_list.h"
#include "gui/shell/product_strip.h"
#include "kit/host.h"
#include "kit/place.h"

#include <QLibrary>
#include <QPushButton>

// A product with a few pages, as the program sees it. Pages are as tall as told.
class made_up_product final : public product_stub
{
public:
    struct made_up_page final : product_stub {
        int id = 0;
        QString name;

        int get_id() override { return id; }
        QPushButton *get_tab_button() override { return new QPushButton(name); }
    };
    using fill_page = std::function<QWidget *(int page)>;

    made_up_product(int product_type, const QStringList &names, fill_page fill)
        : m_fill(std::move(fill))
    {
        type = product_type;
        for (const QString &name : names) {
            m_pages.push_back(std::make_unique<made_up_page>());
            m_pages.back()->id = int(m_pages.size()) + 3;
            m_pages.back()->name = name;
        }
    }
    ~made_up_product() { delete m_shown; }

    void release() override { delete this; }
    void init(ctrl_center_kernel_i *, QWidget *parent) override { m_parent = parent; }
    int get_page_count() override { return int(m_pages.size()); }
    product_function_page_i *get_page(int index) override { return m_pages[index].get(); }
    product_function_page_i *find_page(int id) override
    {
        return id >= 4 && id < 4 + get_page_count() ? get_page(id - 4) : nullptr;
    }
    void show_page(int id) override
    {
        hide_page();
        m_shown = m_fill(id);
        fill_place(m_parent, m_shown);
    }
    void hide_page() override { delete m_shown; }
    bool is_shown() const { return m_shown; }

private:
    fill_page m_fill;
    std::vector<std::unique_ptr<made_up_page>> m_pages;
    QWidget *m_parent = nullptr;
    QPointer<QWidget> m_shown;
};

// The window of the configuration program without a monitor: the test plugs in the devices.
class shell_desk
{
    const bool m_has_pictures = load_pictures(); // before anybody shows them

public:
    explicit shell_desk(int language = 0)
    {
        center.start();
        center.set_language(language);
        window.show();
    }

    void plug(
        const QList<int> &types, const QStringList &pages = {"SETTINGS"},
        const made_up_product::fill_page &fill = [](int) { return new QWidget; })
    {
        for (const int type : types) {
            if (!pages.isEmpty() && !center.get_product_kernel(type))
                center.add_product(
                    type, component_ptr<product_kernel_i>(new made_up_product(type, pages, fill)));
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
