#pragma once

#include "foundation/form_base.h"

#include <memory>

class QAbstractButton;
class QLabel;
class keydeck_authorize_fm_c;
class product_kernel_i;

// The slanted buttons beside the title of the profile bar. They open the managers of profiles, macros and
// smart keys, as far as the product has these.
class manager_buttons final : public QWidget, public form_base_c
{
public:
    manager_buttons();
    ~manager_buttons() override;

    bool show_product(product_kernel_i *product); // false when it has none of them

    QSize sizeHint() const override;
    void on_language_applied() override { arrange(); }

protected:
    void resizeEvent(QResizeEvent *) override { arrange(); }
    bool eventFilter(QObject *warning, QEvent *event) override;

private:
    void arrange();

    QAbstractButton *m_profiles;
    QAbstractButton *m_macros;
    QAbstractButton *m_smart_keys;
    QLabel *m_warning; // an outside service of the smart keys waits for the user's consent
    std::unique_ptr<keydeck_authorize_fm_c> m_authorization;
};
