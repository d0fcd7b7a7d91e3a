#pragma once

#include "foundation/form_base.h"
#include "fwflash/dialog/inspection.h"
#include "fwflash/dialog/module_texts.h"

namespace Ui
{
class CUpdateProgressDialog;
}
class CProgress;
class info_fm_c;

// What the user sees of the module. It shows what it is told and tells what is clicked.
class CUpdateProgressDialog final : public QWidget, public form_base_c
{
    Q_OBJECT
public:
    CUpdateProgressDialog();
    ~CUpdateProgressDialog() override;

    void set_mode(fwflash_mode mode);
    void show_device(const inspection &device);
    void set_locked(bool locked); // while an update runs
    void show_cable(text::id news, int type); // until the update goes on or ends
    void set_waiting(bool waiting); // for a device: nothing can be asked of it meanwhile

    void show_products(const QStringList &names); // the chosen one stays chosen
    void hide_product_list();
    QString chosen_product() const;

    CProgress *get_progress_bar() const { return m_progress; }
    void set_progress_maximum(int maximum);
    void set_progress(int value);

signals:
    void update_wanted();
    void reset_wanted();
    void close_wanted();
    void product_chosen();

private:
    void retranslate() override;
    void show_factory_values();
    void enable_controls();
    QString get_hint() const;

    const std::unique_ptr<Ui::CUpdateProgressDialog> m_form;
    CProgress *m_progress;
    info_fm_c *m_info;
    fwflash_mode m_mode = FWFLASH_IN_GUI;
    inspection m_device;
    bool m_is_locked = false;
    std::optional<text::id> m_cable_news;
    int m_cable_of = 0; // product type
    bool m_is_waiting = false;
};
