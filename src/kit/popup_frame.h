#pragma once

#include "foundation/form_base.h"

#include <QDialog>

#include <functional>
#include <memory>

namespace Ui
{
class popup_frame;
}
class info_fm_c;

// The modal frame of the suite: a title, a place for any form, and the buttons. Programs use it
// directly, modules through the components of popups.h.
class popup_frame : public QDialog, public form_base_c
{
public:
    popup_frame();
    ~popup_frame();

    void set_info(const QString &title, const QString &text); // behind an "i"; without texts there is none
    void set_buttons(bool ok, bool cancel);
    void set_buttons_enabled(bool enabled); // the corner button too
    void set_popup_size(int width, int height); // otherwise the frame follows its content

    // 1 after OK, 0 after anything else, -1 without content. OK asks first, when there is someone to ask.
    // The content stays in the frame until the caller takes it back.
    int run(QWidget *content, const QString &title, std::function<bool()> may_accept = {});

protected:
    void take_content(QWidget *content, const QString &title); // for a frame that shows itself

private:
    void fit_screen();

    std::unique_ptr<Ui::popup_frame> m_form;
    info_fm_c *m_info;
    std::function<bool()> m_may_accept;
    bool m_has_size = false;
};
