#include "dormant/keydeck/further_forms.h"

#include "keydeck/core/interfaces.h"
#include "kit/host.h"

#include <QBoxLayout>
#include <QRadioButton>

namespace
{
struct choices final : QWidget, form_base_c {
    choices() { setLayout(new QHBoxLayout); }

    QRadioButton *add(const char *name, int text, bool is_chosen)
    {
        auto *choice = new QRadioButton;
        choice->setObjectName(name);
        choice->setProperty("text_id", text);
        choice->setChecked(is_chosen);
        layout()->addWidget(choice);
        return choice;
    }
};

std::unique_ptr<function_form> with_head(std::unique_ptr<function_form> form, choices *head)
{
    static_cast<QBoxLayout *>(form->layout())->insertWidget(0, head);
    attach_to_host(head);
    return form;
}

choices *make_system_default(smart_function &function)
{
    auto *head = new choices;
    QRadioButton *choice = head->add("rb_default", 3856, function.settings().app == app_id::none);
    QObject::connect(choice, &QRadioButton::clicked, head, [&function, choice] {
        choice->setChecked(true);
        function.edit({function.settings().levels, app_id::none});
    });
    return head;
}
} // namespace

std::unique_ptr<function_form> make_play_and_pause_form(keydeck_mgr_i &manager, smart_function &function)
{
    const form_row form = {.name = "media_play_fm_c", .levels = {{"play", 3851}, {"pause", 3852}}};
    return with_head(std::make_unique<function_form>(manager, function, form), make_system_default(function));
}

std::unique_ptr<function_form> make_track_form(keydeck_mgr_i &manager, smart_function &function)
{
    const form_row form = {.name = "keydeck_app_fm_type1_c", .levels = {{"play"}}};
    return with_head(std::make_unique<function_form>(manager, function, form), make_system_default(function));
}

std::unique_ptr<function_form> make_load_form(keydeck_mgr_i &manager, smart_function &function)
{
    auto *head = new choices;
    for (const int reading : {function_settings::temperature, function_settings::load}) {
        QRadioButton *choice = head->add(reading == function_settings::load ? "rb_usage" : "rb_temp",
            4930 + reading, function.settings().reading == reading);
        QObject::connect(choice, &QRadioButton::clicked, head, [&function, reading] {
            function.edit({function.settings().levels, function.settings().app, reading});
        });
    }
    return with_head(std::make_unique<function_form>(manager, function, form_of(function.row())), head);
}
