#pragma once

#include "foundation/form_base.h"
#include "kit/callout.h"

class third_party_app_function_i;

// Lists the outside services that wait until the user has let the smart keys use them, each with a link that
// starts this. Closes when the user turns to something else.
class keydeck_authorize_fm_c final : public callout, public form_base_c
{
    Q_OBJECT
public:
    explicit keydeck_authorize_fm_c(QWidget *parent = nullptr);

    static bool has_apps_to_authorize();
    void show_popup(int x, int y); // below the point
    void close_popup() { close(); }
    bool is_popup_shown() const { return isVisible(); }

protected:
    bool event(QEvent *event) override;

private:
    void build_rows();
    void add_row(third_party_app_function_i *app);
};
