#include "foundation/firmware_guard.h"
#include "foundation/log.h"
#include "gui/settings/settings_pages.h"
#include "gui/settings/support_form.h"
#include "kit/popup_browser.h"
#include "settings_desk.h"
#include "trial.h"
#include "updates/update_list.h"
#include "updates/update_options.h"

#include <QtWidgets>

// The one of this name that the user sees, or null.
template <class Widget = QAbstractButton> static Widget *shown(const QWidget &form, const char *name)
{
    for (Widget *widget : form.findChildren<Widget *>(name))
        if (widget->isVisibleTo(&form))
            return widget;
    return nullptr;
}

static void choose(QAbstractButton *button, int row)
{
    QTest::mouseClick(button, Qt::LeftButton);
    QTRY_VERIFY(QApplication::activePopupWidget());
    auto *list = QApplication::activePopupWidget()->findChild<QListWidget *>();
    emit list->itemClicked(list->item(row));
    QTRY_VERIFY(!QApplication::activePopupWidget());
}

// Reads and closes the message boxes that open.
struct message_reader {
    message_reader()
    {
        QObject::connect(&timer, &QTimer::timeout, [this] {
            QWidget *box = QApplication::activeModalWidget();
            if (auto *label = box ? box->findChild<QLabel *>("lb_message") : nullptr) {
                texts += label->text();
                box->close();
            }
        });
        timer.start(10);
    }
    QTimer timer;
    QStringList texts;
};

struct open_dialog : trial {
    explicit open_dialog(int row)
    {
        dialog.select_page_button(row);
        dialog.show();
    }

    void tell(settings_news news, const QByteArray &data = {}) { emit host.told(news, data); }
    void find_update()
    {
        record_latest_version(product::suite, 194);
        tell(settings_news::search_finished, QByteArray::fromHex("00000001 00000004 01000000"));
    }
    QString text(const char *label) const
    {
        const QLabel *found = shown<QLabel>(dialog, label);
        return found ? found->text() : "(hidden)";
    }

    played_host host;
    software_update update{host};
    CSetting dialog{host, update, nullptr};
    message_reader messages;
};

class settings_dialog_test : public QObject
{
    Q_OBJECT
private slots:
    void options_are_stored_before_the_monitor_hears()
    {
        open_dialog desk(CSetting::general);
        QCOMPARE(desk.text("lb_last_check_for_update"), QString("(hidden)"));
        shown(desk.dialog, "ck_automatic_start")->click();
        shown(desk.dialog, "ck_extend_log")->click();
        QCOMPARE(desk.host.commands, {CSC_UPDATE_SETTING_CHANGED});
        const QMap<QString, bool> expected = {{"AutoSearch", true}, {"AutoDownload", false},
            {"ShowNotify", true}, {"OffLineMode", false}, {"AutoStart", false}, {"Extend_LOG", true}};
        for (const QString &key : expected.keys()) {
            bool value = !expected[key];
            read_setting(global_func_c::get_setting_path() + "plexa", key, value);
            QCOMPARE(value, expected[key]);
        }
        const std::unique_ptr<QWidget> next_time(make_general_page(desk.host, desk.update));
        QVERIFY(!shown(*next_time, "ck_automatic_start")->isChecked());
    }

    void another_language_keeps_the_state()
    {
        open_dialog desk(CSetting::general);
        desk.find_update();
        choose(shown(desk.dialog, "bt_language"), 1);
        QCOMPARE(desk.host.language(), 4);
        QCOMPARE(desk.text("lb_language"), QString("SPRACHE"));
        QCOMPARE(desk.text("lb_update_description"), get_ui_text(3572));
    }

    void a_download_goes_on_across_pages()
    {
        open_dialog desk(CSetting::general);
        shown(desk.dialog, "bt_search")->click();
        QVERIFY(!shown(desk.dialog, "bt_search")->isEnabled());
        desk.find_update();
        QVERIFY(!shown(desk.dialog, "bt_search"));
        QCOMPARE(desk.text("lb_plexa_version"), QString("V1.94"));
        QVERIFY(QDateTime::fromString(desk.text("lb_update_timer"), "dd.MM.yyyy - hh:mm").isValid());

        desk.tell(settings_news::download_progress, write_all(qint64(50), qint64(200)));
        desk.dialog.select_page_button(CSetting::update_center);
        QCOMPARE(desk.text("lb_progress_percent"), QString("25%"));
        QVERIFY(!shown(desk.dialog, "bt_download"));
        shown(desk.dialog, "bt_cancel")->click();
        QCOMPARE(desk.host.commands, (QVector{CSC_START_SEARCH_UPDATE, CSC_CANCEL_DOWNLOAD_UPDATE}));
        desk.tell(settings_news::download_cancelled);
        QVERIFY(shown(desk.dialog, "bt_download"));

        trial_installation::write_files(
            global_func_c::get_update_path(), {{"new.7z", "not what it should be"}});
        record_package(product::suite, 194, "new.7z");
        desk.tell(settings_news::download_finished);
        QCOMPARE(desk.text("lb_update_description"), QString("New update available. Install now."));

        // The installer would end the program that writes a device's firmware.
        firmware_guard updater;
        QVERIFY(updater.take({product::pesk}));
        shown(desk.dialog, "bt_install")->click();
        QCOMPARE(desk.messages.texts, QStringList("Please wait until the firmware update has finished."));
        desk.messages.timer.stop();
        QTimer::singleShot(0, [&updater] { updater.release(); }); // the message closes by itself
        shown(desk.dialog, "bt_install")->click();
        desk.messages.timer.start();
        desk.messages.texts.clear();

        // The dialog stays while it unpacks. This program has no key, so the package is refused.
        shown(desk.dialog, "bt_install")->click();
        desk.dialog.close();
        QVERIFY(desk.dialog.isVisible());
        QTRY_COMPARE(desk.messages.texts, QStringList(get_ui_text(3622)));
        QVERIFY(!QFile::exists(get_install_path()));
        QVERIFY(shown(desk.dialog, "bt_download"));
    }

    void each_failure_ends_the_download_with_its_message()
    {
        open_dialog desk(CSetting::update_center);
        desk.find_update();
        const std::tuple<int, QByteArray, int> failures[] = {{1010, {}, 446}, {1011, {}, 442},
            {1012, {}, 444}, {1013, {}, 445}, {1011, write_all(qint32(update_failure::disk_full)), 879},
            {1011, write_all(qint32(update_failure::forged)), 3621}};
        for (const auto &[news, data, text] : failures) {
            desk.tell(settings_news::download_progress, write_all(qint64(1), qint64(1000)));
            desk.tell(settings_news(news), data);
            QVERIFY(shown(desk.dialog, "bt_download"));
            const QStringList expected = {get_ui_text(text)};
            QTRY_COMPARE(desk.messages.texts, expected);
            desk.messages.texts.clear();
        }
    }

    void the_update_centre_follows_the_devices()
    {
        open_dialog desk(CSetting::update_center);
        QCOMPARE(desk.text("lb_update_description"), QString("Software is up-to-date."));
        desk.host.devices = {{.type = product::pesk, .is_connected = true, .can_be_updated = true},
            {.type = product::wicka_microphone}};
        emit desk.host.products_changed();
        const auto cards = desk.dialog.findChildren<QWidget *>("CDriver_Upgrade");
        QCOMPARE(cards.size(), 2);
        QCOMPARE(shown<QLabel>(*cards[0], "lb_driver_update")->text(), QString("PESK UPDATE"));
        QCOMPARE(shown<QLabel>(*cards[0], "lb_version")->text(), QString("V1.05"));
        QVERIFY(shown(*cards[0], "bt_update") && shown(*cards[0], "bt_recover_tool"));
        QVERIFY(!shown(*cards[1], "bt_update") && !shown(*cards[1], "bt_recover_tool"));

        firmware_guard updater;
        QVERIFY(updater.take({product::pesk}));
        const auto get_state = [&desk] {
            const auto *card = desk.dialog.findChild<QWidget *>("CDriver_Upgrade");
            return shown<QLabel>(*card, "lb_update_description")->text();
        };
        QTRY_VERIFY(get_state().startsWith("Your PESK is being updated right now."));
        updater.release();
        QTRY_COMPARE(get_state(), QString("New update available. Install now."));

        trial_installation::write_files(
            global_func_c::get_change_log_path(), {{"plexa/en.txt", "[1.94]\na\nb\nc\n"}});
        desk.find_update();
        auto *changes = static_cast<CPopup_Browser *>(desk.dialog.findChild<QWidget *>("CChange_log"));
        QCOMPARE(changes->browser().toPlainText(), QString("[1.94]\na\nb\nc"));
        changes->header().click();
        QTRY_VERIFY(changes->height() > 80 && changes->height() == 35 + changes->browser().height());
        changes->header().click();
        QTRY_COMPARE(changes->height(), 35);
    }

    void questions_follow_product_and_language()
    {
        open_dialog desk(CSetting::general);
        desk.host.devices = {{.type = product::pesk}};
        desk.dialog.select_page_button(CSetting::help);
        const QWidget &card = *desk.dialog.findChild<QWidget *>("CFaq");
        const auto titles = [&card] {
            QStringList titles;
            for (QWidget *question : card.findChildren<QWidget *>("CFaq_Item"))
                if (question->isVisible())
                    titles += question->findChild<QPushButton *>()->text();
            return titles.join('|');
        };
        trial_installation::write_files(global_func_c::get_faq_path(),
            {{"plexa/en.ini", "[100]\nTitle=last\n[11]\nTitle=first"}, {"PESK/en.ini", "[00]\nTitle=mouse"},
                {"PESK/de.ini", "[00]\nTitle=Maus"}});
        desk.tell(settings_news::faq_refreshed);
        QTRY_COMPARE(titles(), QString("first|last"));
        choose(shown(card, "bt_product"), 1);
        QTRY_COMPARE(titles(), QString("mouse"));
        desk.host.set_language(4);
        QTRY_COMPARE(titles(), QString("Maus"));
    }

    // Someone asks about a device that keeps failing: it goes while he writes.
    void the_lists_of_products_follow_the_devices()
    {
        open_dialog desk(CSetting::general);
        const std::unique_ptr<QWidget> form(make_support_form(desk.host, desk.service.address()));
        form->show();
        QAbstractButton *chooser = shown(*form, "bt_product");
        const auto plug = [&](const QVector<listed_product> &devices) {
            desk.host.devices = devices;
            emit desk.host.products_changed();
        };
        const auto read_open_list = [] {
            QStringList names;
            auto *list = QApplication::activePopupWidget()->findChild<QListWidget *>();
            for (int row = 0; row < list->count(); ++row)
                names += list->item(row)->text();
            return names;
        };
        QTest::mouseClick(chooser, Qt::LeftButton);
        QCOMPARE(read_open_list(), QStringList("PLEXA"));
        plug({{.type = product::pesk}, {.type = product::vambo}});
        QCOMPARE(read_open_list(), QStringList({"PLEXA", "PESK", "VAMBO"}));
        QApplication::activePopupWidget()->close();
        choose(chooser, 1);

        plug({{.type = product::vambo}});
        QCOMPARE(chooser->text(), QString("PESK"));
        shown(*form, "bt_send")->click();
        QTRY_VERIFY(!desk.service.requests.isEmpty());
        const QByteArray id = QByteArray::number(global_func_c::get_pid(product::pesk), 16).toUpper();
        QVERIFY(desk.service.requests.last().body.startsWith("Product=" + id + '&'));

        choose(chooser, 0);
        plug({{.type = product::vambo}});
        QTest::mouseClick(chooser, Qt::LeftButton);
        QCOMPARE(read_open_list(), QStringList({"PLEXA", "VAMBO"}));
        QApplication::activePopupWidget()->close();
    }

    void the_support_form_posts_and_tells_the_answer()
    {
        open_dialog desk(CSetting::general);
        process_log().init_log(global_func_c::get_user_data_path(), "plexa");
        const std::unique_ptr<QWidget> form(make_support_form(desk.host, desk.service.address()));
        auto *name = shown<QLineEdit>(*form, "ed_name"), *mail = shown<QLineEdit>(*form, "ed_email");
        auto *message = shown<QPlainTextEdit>(*form, "ed_message");
        message->setPlainText(QString(5001, 'x'));
        QCOMPARE(message->toPlainText().size(), 5000);
        name->setText("Zoë & Co");
        mail->setText("nowhere");
        message->setPlainText("1+1=%2");
        shown(*form, "bt_send")->click();
        QTRY_COMPARE(desk.messages.texts, QStringList("Invalid E-mail"));
        QCOMPARE(desk.service.requests.last().path, QString("/plexa1/form/en"));
        QCOMPARE(desk.service.requests.last().body,
            QByteArray("Product=2711&Name=Zo%C3%AB%20%26%20Co&Email=nowhere&Message=1%2B1%3D%252"));

        mail->setText("zoe@home.example");
        shown(*form, "bt_send")->click();
        QTRY_COMPARE(desk.messages.texts.last(), QString("Successful"));
        QVERIFY(name->text().isEmpty());
        QVERIFY(read_log("plexa").contains("Send the support URL")
            && !read_log("plexa").contains("home.example"));

        const std::unique_ptr<QWidget> unsafe(make_support_form(desk.host, "http://support.example"));
        shown(*unsafe, "bt_send")->click();
        QTRY_COMPARE(desk.messages.texts.last(), QString("Send Fail"));
    }
};

QTEST_MAIN(settings_dialog_test)
#include "settings_dialog_test.moc"
