#include "dormant/gui/tracking_consent.h"

#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/popup_frame.h"
#include "persistence/settings.h"
#include "persistence/suite_settings.h"
#include "ui_tracking_dialog.h"

static QString get_privacy_address(int language)
{
    constexpr int english = 0, german = 4;
    const char *country = language == english ? "en" : language == german ? "de" : "int";
    return QString("https://www.vexlor.example/%1/privacy").arg(country);
}

class tracking_dialog final : public popup_frame
{
public:
    tracking_dialog()
        : m_content(new QWidget(this))
    {
        m_content->hide();
        m_form.setupUi(m_content);
        set_buttons(false, false);
        connect(m_form.btn_yes, &QPushButton::clicked, this, &QDialog::accept);
        connect(m_form.btn_no, &QPushButton::clicked, this, &QDialog::reject);
        attach_to_host(this);
    }

    bool ask()
    {
        constexpr int title = 874;
        return run(m_content, get_ui_text(title)) == Accepted;
    }

    void retranslate() override
    {
        constexpr int learn_more = 876, privacy_policy = 877;
        const QString address = get_privacy_address(get_host_language());
        m_form.btn_no->setText(get_ui_text_by_key("NO"));
        m_form.lb_privacy->setText(QString("%1 <a href=\"%2\">%3</a>")
                                       .arg(get_ui_text(learn_more), address, get_ui_text(privacy_policy)));
    }

private:
    QWidget *m_content;
    Ui::CTracking_Dialog m_form;
};

bool ask_for_tracking_consent()
{
    const bool answer = tracking_dialog().ask();
    write_setting_later(suite_settings_path(), "Plexa1Tracking", true);
    return answer;
}
