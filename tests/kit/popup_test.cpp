#include "kit/popups.h"
#include "kit/requests.h"
#include "kit/reset_to_default.h"

#include <QtTest>
#include <QtWidgets>

namespace
{
struct client_c final : generic_popup_fm_client_i, reset_to_default_fm_client_i {
    void *query_interface(const guid &id) override
    {
        return find_interface<generic_popup_fm_client_i, reset_to_default_fm_client_i>(this, id);
    }
    void release() override { }
    bool on_popup_ok() override { return ++asked > 1; } // no at first
    void on_reset_answer(int answer) override { answers << answer; }

    int asked = 0;
    QList<int> answers;
};

QWidget *get_dialog()
{
    return QApplication::activeModalWidget();
}

void press(const char *button)
{
    get_dialog()->findChild<QPushButton *>(button)->click();
}

// Does something to the dialog that opens next.
void when_open(const std::function<void()> &action)
{
    QTimer::singleShot(100, action);
}
} // namespace

class popup_test : public QObject
{
    Q_OBJECT
private slots:
    void ok_asks_the_client_and_everything_else_closes()
    {
        QWidget content;
        client_c client;
        generic_popup_fm_c popup;
        when_open([] {
            press("btn_ok");
            QVERIFY(get_dialog());
            press("btn_ok");
        });
        QCOMPARE(popup.show_popup(&content, &client, "Title", {}, {}, false, false), 1);
        QCOMPARE(client.asked, 2);

        for (const auto &close : std::initializer_list<std::function<void()>>{[] { press("btn_cancel"); },
                 [] { press("btn_close"); }, [] { QTest::keyClick(get_dialog(), Qt::Key_Escape); },
                 [&] { popup.close_popup(); }}) {
            when_open(close);
            QCOMPARE(popup.show_popup(&content, &client, "Title", {}, {}, false, false), 0);
        }
        QCOMPARE(client.asked, 2);
        QCOMPARE(popup.show_popup(nullptr, &client, "Title", {}, {}, false, false), -1);
        content.setParent(nullptr);
    }

    void buttons_and_info_follow_each_showing()
    {
        QWidget content;
        generic_popup_fm_c popup;
        for (const bool hidden : {true, false}) {
            when_open([hidden] {
                QCOMPARE(get_dialog()->findChild<QWidget *>("btn_cancel")->isVisible(), !hidden);
                QCOMPARE(get_dialog()->findChild<QWidget *>("wg_info")->isVisible(), !hidden);
                get_dialog()->close();
            });
            popup.show_popup(&content, nullptr, "Title", {}, hidden ? "" : "Info", hidden, false);
        }
        content.setParent(nullptr);
    }

    void a_popup_has_the_size_of_its_content_or_the_wanted_one()
    {
        QWidget content;
        content.resize(645, 391);
        generic_popup_fm_c popup;
        when_open([&] {
            QCOMPARE(content.size(), QSize(645, 391));
            get_dialog()->close();
        });
        popup.show_popup(&content, nullptr, "Title", {}, {}, false, false);

        generic_resizable_popup_fm_c resizable;
        resizable.set_popup_size(400, 300);
        when_open([] {
            QCOMPARE(get_dialog()->size(), QSize(400, 300));
            get_dialog()->close();
        });
        resizable.show_popup(&content, nullptr, "Title", {}, {}, false, false);
        content.setParent(nullptr);
    }

    void a_dialog_stays_on_the_screen_when_the_main_window_does_not()
    {
        QMainWindow main_window;
        main_window.setWindowFlag(Qt::FramelessWindowHint);
        main_window.setGeometry(200, 800, 900, 600);
        main_window.show();
        QVERIFY(QTest::qWaitForWindowExposed(&main_window));
        QTRY_VERIFY(main_window.geometry().bottom() > main_window.screen()->geometry().bottom());
        bool is_whole = false;
        when_open([&] {
            is_whole = QTest::qWaitFor(
                [&] { return main_window.screen()->geometry().contains(get_dialog()->geometry()); });
            get_dialog()->close();
        });
        request_fm_c().request("Title", {}, {}, "Sure?", {}, false);
        QVERIFY(is_whole);
    }

    void the_buttons_of_a_large_dialog_stay_on_the_screen()
    {
        popup_frame frame;
        QWidget form;
        form.resize(400, 3000);
        bool are_there = false;
        when_open([&] {
            const auto *ok = frame.findChild<QPushButton *>("btn_ok");
            are_there = QTest::qWaitFor([&] {
                return frame.screen()->availableGeometry().contains(
                    QRect(ok->mapToGlobal({0, 0}), ok->size()));
            });
            frame.reject();
        });
        frame.run(&form, "Title");
        form.setParent(nullptr);
        QVERIFY(are_there);
    }

    void a_website_needs_an_address()
    {
        website_fm_c dialog;
        when_open([] {
            press("btn_ok");
            QVERIFY(get_dialog());
            QTest::keyClicks(get_dialog()->findChild<QLineEdit *>("edit_web"), "example.org");
            press("btn_ok");
        });
        QCOMPARE(dialog.run(), 1);
        QCOMPARE(dialog.url(), QString("example.org"));
    }

    void the_chosen_player_is_kept()
    {
        MediaSelectDialog dialog;
        when_open([] {
            auto *chooser = get_dialog()->findChild<QPushButton *>("pushButton");
            QCOMPARE(chooser->text(), QString("VLC Media player"));
            QTest::keyClick(chooser, Qt::Key_Down);
            QWidget *list = QApplication::activePopupWidget()->findChild<QListWidget *>();
            QTest::keyClick(list, Qt::Key_Down);
            QTest::keyClick(list, Qt::Key_Return);
            QTRY_COMPARE(chooser->text(), QString("Winamp"));
            QTRY_VERIFY(!QApplication::activePopupWidget());
            press("btn_ok");
        });
        QCOMPARE(dialog.select_player(2), 1);
        QCOMPARE(dialog.selected_player(), 3);
        when_open([] { get_dialog()->close(); });
        dialog.select_player(7);
        QCOMPARE(dialog.selected_player(), 7);
    }

    void a_reset_needs_a_clear_yes()
    {
        QPushButton anchor("Reset");
        anchor.setGeometry(400, 300, 80, 30);
        anchor.show();
        client_c client;
        reset_to_default_fm_c question;
        question.show_reset_panel(&anchor, &client);
        question.findChild<QPushButton *>("btn_ok")->click();
        QCOMPARE(client.answers, QList<int>{1});

        question.show_reset_panel(&anchor, &client);
        QTest::mouseClick(&question, Qt::LeftButton, {}, QPoint(-50, -50)); // elsewhere
        QVERIFY(!question.isVisible());
        QCOMPARE(client.answers, (QList<int>{1, 0}));
        question.close_reset_panel();
        QCOMPARE(client.answers.size(), 2);
    }
};

QTEST_MAIN(popup_test)
#include "popup_test.moc"
