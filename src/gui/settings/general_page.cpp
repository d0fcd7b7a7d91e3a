#include "foundation/language.h"
#include "gui/settings/settings_form.h"
#include "gui/settings/settings_pages.h"
#include "gui/settings/update_controls.h"
#include "kit/drop_down.h"
#include "ui_general_page.h"
#include "updates/update_list.h"
#include "updates/update_options.h"

#include <QDateTime>

namespace
{
using enum language::id;

// In the order of the list. Each language names itself: data/products.xml.
constexpr struct {
    int language;
    const char *flag;
} languages[] = {{english, "uk"}, {german, "germany"}, {french, "france"}, {spanish, "spain"},
    {russian, "russian"}, {portuguese, "portuguese"}, {simplified_chinese, "china"},
    {traditional_chinese, "chinese"}, {danish, "danish"}, {finnish, "finnish"}, {italian, "italian"},
    {japanese, "japanese"}, {korean, "korean"}, {polish, "polish"}, {swedish, "swedish"}, {thai, "thai"},
    {vietnamese, "vietnamese"}};

class general_page final : public settings_form<Ui::CGeneral>, public combobox_fm_client_i
{
public:
    general_page(settings_host &host, software_update &update)
        : m_host(host)
        , m_update(update)
    {
        m_form.ck_offline_mode->hide();
        m_form.update_row->insertWidget(m_form.update_row->count() - 1, make_update_controls(update));
        connect(m_form.bt_search, &QPushButton::clicked, &update, &software_update::search);
        connect(&update, &software_update::changed, this, &general_page::show_update);
        connect(&update, &software_update::searched, this, &general_page::show_search);
        offer_options();
        offer_languages();
        show_search();
        attach_to_host(this);
    }

    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, language_listener_i, combobox_fm_client_i>(this, id);
    }
    void release() override { delete this; }

private:
    void offer_options()
    {
        const QVector<std::pair<QCheckBox *, suite_option>> for_monitor = {
            {m_form.ck_search_automatic_update, option::auto_search},
            {m_form.ck_update_automatic, option::auto_download},
            {m_form.ck_update_notification, option::show_notice},
            {m_form.ck_offline_mode, option::offline_mode},
            {m_form.ck_automatic_start, option::auto_start},
        };
        const auto store = [this, for_monitor] {
            {
                settings_file file(suite_option::file());
                for (const auto &[box, option] : for_monitor)
                    file.write(option.key, box->isChecked());
            }
            m_host.send_command(CSC_UPDATE_SETTING_CHANGED);
        };
        for (const auto &[box, option] : for_monitor) {
            box->setChecked(option.read());
            connect(box, &QCheckBox::clicked, this, store);
        }
        m_form.ck_extend_log->setChecked(option::extended_log.read());
        connect(
            m_form.ck_extend_log, &QCheckBox::clicked, this, [](bool on) { option::extended_log.write(on); });
    }

    void offer_languages()
    {
        const QString flag = ":/graphics/header/setting/general/country/%1/%2.png";
        m_languages.init(m_form.bt_language, this);
        m_languages.set_icon_size(18, 13);
        for (const auto &[language, country] : languages)
            m_languages.add_item(global_func_c::get_language_name(language), flag.arg("normal", country),
                flag.arg("over", country), language, 0);
        m_languages.set_current_item(m_host.language());
        m_form.bt_language->installEventFilter(this);
        show_language();
    }

    void on_selection_changed(combobox_fm_i *, int language) override
    {
        show_language();
        m_host.set_language(language);
    }

    void show_language()
    {
        const int language = m_languages.current_item();
        m_form.bt_language->setText(m_languages.item_text(language));
        show_flag(false);
    }

    void show_flag(bool is_lit)
    {
        const QString flag = m_languages.item_icon(m_languages.current_item());
        m_form.bt_language->setIcon(QIcon(is_lit ? QString(flag).replace("/normal/", "/over/") : flag));
    }

    bool eventFilter(QObject *, QEvent *event) override
    {
        if (event->type() == QEvent::Enter || event->type() == QEvent::Leave)
            show_flag(event->type() == QEvent::Enter);
        return false;
    }

    void show_search()
    {
        QDateTime time;
        read_setting(suite_option::file(), option::last_search, time);
        m_form.lb_update_timer->setText(time.toString("dd.MM.yyyy - hh:mm"));
        m_form.lb_last_check_for_update->setVisible(time.isValid());
        m_form.lb_plexa_version->setText(format_version(read_update_entry(product::suite).latest_version));
        show_update();
    }

    void show_update()
    {
        for (QLabel *label :
            {m_form.lb_plexa_version_description, m_form.lb_plexa_version, m_form.lb_update_description})
            label->setVisible(m_update.has_offer());
        set_ui_text(m_form.lb_update_description, get_status_text(m_update));
        m_form.bt_search->setVisible(!m_update.has_offer());
        m_form.bt_search->setEnabled(!m_update.is_searching());
    }

    settings_host &m_host;
    software_update &m_update;
    combobox_fm_c m_languages;
};
} // namespace

QWidget *make_general_page(settings_host &host, software_update &update)
{
    return new general_page(host, update);
}
