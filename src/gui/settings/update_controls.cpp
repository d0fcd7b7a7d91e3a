#include "gui/settings/update_controls.h"

#include "gui/settings/settings_form.h"
#include "ui_update_controls.h"

namespace
{
class update_controls final : public settings_form<Ui::update_controls>
{
public:
    explicit update_controls(software_update &update)
        : m_update(update)
    {
        connect(m_form.bt_download, &QPushButton::clicked, &update, &software_update::download);
        connect(m_form.bt_cancel, &QPushButton::clicked, &update, &software_update::cancel);
        connect(m_form.bt_install, &QPushButton::clicked, &update, &software_update::install);
        connect(&update, &software_update::changed, this, &update_controls::show_state);
        show_state();
        attach_to_host(this);
    }

private:
    void show_state()
    {
        using enum software_update::state_e;
        const software_update::state_e state = m_update.state();
        m_form.bt_download->setVisible(state == download_offered);
        m_form.bt_cancel->setVisible(state == downloading || state == cancelling);
        m_form.bt_cancel->setEnabled(state == downloading);
        m_form.bt_install->setVisible(state == install_offered || state == installing);
        m_form.bt_install->setEnabled(state == install_offered);

        const bool has_bar = state != up_to_date && state != install_offered;
        m_form.wd_progress_bar->setVisible(has_bar);
        m_form.wd_progress_bar->set_total(m_update.total());
        m_form.wd_progress_bar->set_progress(m_update.done());
        m_form.lb_progress_percent->setVisible(has_bar);
        m_form.lb_progress_percent->setText(m_form.wd_progress_bar->percent_text());
    }

    software_update &m_update;
};
} // namespace

QWidget *make_update_controls(software_update &update)
{
    return new update_controls(update);
}

int get_status_text(const software_update &update)
{
    constexpr int is_up_to_date = 3571, download_now = 3572, install_now = 3573;
    return !update.has_offer()                              ? is_up_to_date
        : update.state() < software_update::install_offered ? download_now
                                                            : install_now;
}
