#include "foundation/ini_file.h"
#include "foundation/system_helpers.h"
#include "gui/settings/settings_form.h"
#include "gui/settings/settings_pages.h"
#include "gui/settings/support_form.h"
#include "kit/popup_browser.h"
#include "ui_faq_card.h"
#include "updates/update_list.h"
#include "updates/web_service.h"

#include <QTextBrowser>

namespace
{
// The questions about one product, as the monitor has last fetched them in the user's language.
class faq_card final : public settings_form<Ui::CFaq>
{
public:
    explicit faq_card(settings_host &host)
        : m_host(host)
    {
        list_button *chooser = make_product_chooser(host, m_product);
        m_form.product_row->insertWidget(1, chooser);
        connect(chooser, &list_button::chosen, this, &faq_card::show_questions);
        connect(&host, &settings_host::told, this, [this](settings_news news) {
            if (news == settings_news::faq_refreshed)
                show_questions();
        });
        attach_to_host(this);
    }

private:
    void on_language_applied() override { show_questions(); }

    void show_questions()
    {
        for (QWidget *question : std::exchange(m_questions, {})) {
            question->hide();
            question->deleteLater(); // it may be among those that hear of a new language just now
        }
        const auto file = open_ini(get_faq_file(m_product, m_host.language()));
        QStringList groups = file->childGroups();
        std::stable_sort(groups.begin(), groups.end(),
            [](const QString &one, const QString &other) { return one.toInt() < other.toInt(); });
        for (const QString &group : groups) {
            auto *question = new CPopup_Browser(34);
            question->setObjectName("CFaq_Item");
            question->header().setText(file->value(group + "/Title").toString());
            question->browser().setHtml(file->value(group + "/Answer").toString());
            m_form.questions->addWidget(question);
            m_questions += question;
        }
    }

    settings_host &m_host;
    int m_product = 0;
    QVector<QWidget *> m_questions;
};
} // namespace

QWidget *make_help_page(settings_host &host)
{
    auto *page = new QWidget;
    page->setObjectName("CHelp");
    auto *column = new QVBoxLayout(page);
    column->setContentsMargins(0, 0, 5, 0);
    column->setSpacing(14);
    column->addWidget(make_support_form(host, web_service::of_installation(get_app_dir()).address));
    column->addWidget(new faq_card(host));
    column->addStretch();
    return page;
}
