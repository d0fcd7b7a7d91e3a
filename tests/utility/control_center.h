#pragma once

#include "contracts/ctrl_center_kernel.h"
#include "foundation/component_registry.h"
#include "foundation/language.h"
#include "foundation/ui_text.h"
#include "kit/host.h"

#include <QLibrary>

// The program around a component, as far as components ask for it: a language, texts and pictures.
class control_center final : public ctrl_center_kernel_i,
                             public listener_mgr_i,
                             public language_listener_mgr_i
{
public:
    control_center()
    {
        m_registry.set_host(static_cast<ctrl_center_kernel_i *>(this));
        set_component_registry(&m_registry);
        QLibrary(SUITE_FOLDER "/libresource.so").load();
        QLibrary translator(SUITE_FOLDER "/libtranslator.so");
        if (const auto start =
                reinterpret_cast<void (*)(comp_creator_i *)>(translator.resolve("init_module")))
            start(&m_registry);
        m_texts = create_component<text_provider_i>(component::text_table);
    }
    ~control_center()
    {
        m_listeners.release(this);
        set_component_registry(nullptr);
    }
    Q_DISABLE_COPY(control_center)

    product_kernel_i *partners = nullptr; // the devices that other programs share

    comp_creator_c &registry() { return m_registry; }
    void set_language(int language)
    {
        const int previous = std::exchange(m_language, language);
        m_listeners.notify(&language_listener_i::on_language_changed, this, previous);
    }

    void *query_interface(const guid &id) override
    {
        return find_interface<ctrl_center_kernel_i, listener_mgr_i, language_listener_mgr_i>(this, id);
    }
    void release() override { }
    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }
    int get_language() override { return m_language; }
    text_provider_i *get_text_table() override { return m_texts.get(); }

    void send_to_monitor(product_kernel_i *, quint32, const QString &) override { }
    void send_to_monitor(quint16, quint32, const QString &) override { }
    bool apply_all() override { return false; }
    common_data_mgr_i *get_common_data_mgr() override { return nullptr; }
    orva_effect_controller_i *get_effect_controller() override { return nullptr; }
    product_kernel_i *get_product_kernel(int type) override { return type == 6 ? partners : nullptr; }
    product_kernel_i *get_current_product_kernel() override { return nullptr; }
    QList<int> get_product_types() override { return {}; }
    int get_current_profile() override { return 0; }
    QWidget *get_profile_slot_widget(quint8) override { return nullptr; }
    bool is_main_form_dark() override { return false; }
    void select_product(product_kernel_i *) override { }
    void set_current_profile(quint8) override { }
    void set_main_form_dark(bool, bool, bool) override { }
    void set_dark_text(const QString &) override { }
    void set_wheel_enabled(bool enabled) override { wheel_enabled = enabled; }

    bool wheel_enabled = true;

private:
    comp_creator_c m_registry;
    component_ptr<text_provider_i> m_texts;
    listener_list m_listeners;
    int m_language = 0;
};
