#pragma once

#include "foundation/language.h"

#include <QWidget>

// Base of every form, beside QWidget or QDialog: texts and fonts follow the language of the host.
//
// A form says in its .ui file what a widget shows, as dynamic properties:
//     text_id         number of its text               text_suffix     what follows it, such as " :"
//     tip_id          number of its tool tip           placeholder_id  number of a line edit's hint
//     font_role       see fonts.h                      capitals        true: in capital letters
// and its constructor ends with attach_host(host). Only what depends on more than the language is left
// for retranslate and on_language_applied.
class form_base_c : public listener_i, public language_listener_i
{
public:
    virtual ~form_base_c();
    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    void on_mgr_released(listener_mgr_i *manager) override;

    virtual void retranslate() { }
    virtual void on_language_applied() { }

    void on_language_changed(language_listener_mgr_i *manager, int previous) override;

    void attach_host(interface_i *host); // shows the form in the host's language at once
    void apply_language(int language);

protected:
    // Builds a designer form on the widget. Texts written out in the .ui file follow the translator.
    template <class Ui, class Widget> void set_up_form(Ui &ui, Widget *widget)
    {
        ui.setupUi(widget);
        m_retranslate_ui = [&ui, widget] { ui.retranslateUi(widget); };
    }

private:
    listener_mgr_i *m_manager = nullptr;
    std::function<void()> m_retranslate_ui;
};

// Gives a widget another text for good: it follows the language from then on. Arguments replace %1, %2.
void set_ui_text(QWidget *widget, int text_id, const QStringList &arguments = {});
