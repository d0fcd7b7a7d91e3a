#include "dormant/gui/companion_kernel.h"
#include "foundation/product_registry.h"
#include "persistence/settings.h"
#include "tests/gui/shell_desk.h"
#include "tests/gui/simulated_monitor.h"

#include <QtTest>
#include <QtWidgets>

struct companion_desk {
    explicit companion_desk(const QByteArray &phones)
    {
        set_phones(phones);
        desk.center.add_product(product::mobile_app, component_ptr<product_kernel_i>(kernel));
        (void)QTest::qWaitFor([this] { return desk.center.has_monitor(); }, 20000);
    }

    static void set_phones(const QByteArray &phones)
    {
        save_file(global_func_c::get_setting_path() + "APP_Clients", phones);
    }

    QStringList replies() const
    {
        QStringList replies;
        for (const ipc_message &message : monitor.heard)
            if (const ipc_data_s record = message.record();
                record.product_type == 4 && record.command == 12) {
                qint32 action = 0;
                QString text;
                QDataStream(read_share_memory(record.text())) >> action >> text;
                replies += QString("%1 %2").arg(action).arg(text);
            }
        return replies;
    }

    QStringList rows() const
    {
        QStringList rows;
        for (const QWidget *row : desk.window.findChildren<QWidget *>("mobile_device_fm_c"))
            rows += row->findChild<QLabel *>("lb_slot")->text() + ' '
                + row->findChild<QLabel *>("lb_device")->text() + ", "
                + row->findChild<QCheckBox *>("cb_pair")->text();
        return rows;
    }

    simulated_monitor monitor;
    shell_desk desk;
    mobile_app_kernel_c *kernel = new mobile_app_kernel_c;
};

class companion_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { global_func_c::init(); }

    void the_page_lists_phones_and_passes_on_what_the_user_does()
    {
        companion_desk app(
            "[a]\nID=a\nName=Anna\nFriend=1\nCONNECTED=true\n[b]\nID=b\nFriend=2\n[c]\nID=c\nName=Carl");
        app.kernel->show_page(0);
        QCOMPARE(app.rows(), (QStringList{"1 Anna, paired", "3 Carl, not paired"}));

        auto *name = app.desk.find<QLineEdit>("edit_server_name");
        name->clear();
        QFocusEvent leaving(QEvent::FocusOut);
        QCoreApplication::sendEvent(name, &leaving);
        app.desk.find<QCheckBox>("cb_auto_pair")->click();
        for (QPushButton *remove : app.desk.window.findChildren<QPushButton *>("btn_remove"))
            remove->click();
        QTRY_COMPARE(app.replies(), (QStringList{"4 YOUR PLEXA", "2 a", "3 a", "3 c"}));
        QCOMPARE(app.rows(), {"1 N/A, not paired"});
    }

    void each_waiting_phone_is_asked_about()
    {
        const QByteArray phones = "[a]\nID=a\nName=<b>yes\nFriend=2\n[b]\nID=b\nFriend=2\nCONNECTED=false\n"
                                  "[c]\nID=c\nName=no\nFriend=2\n[d]\nID=d\nName=leaves\nFriend=2\n";
        companion_desk app(phones);
        QTimer user;
        connect(&user, &QTimer::timeout, [&] {
            QWidget *dialog = QApplication::activeModalWidget();
            const QLabel *name = dialog ? dialog->findChild<QLabel *>("lb_dev_name") : nullptr;
            if (!name)
                return;
            QCOMPARE(name->textFormat(), Qt::PlainText);
            if (name->text() != "leaves")
                return dialog->findChild<QPushButton *>(name->text() == "no" ? "btn_close" : "btn_yes")
                    ->click();
            app.set_phones(phones + "CONNECTED=false\n");
            app.kernel->withdraw_disconnected_request();
        });
        user.start(10);
        app.kernel->ask_pairing_requests();
        QTRY_COMPARE(app.replies().filter(QRegularExpression("^[^4]")), (QStringList{"1 a", "2 c", "5 d"}));
        QCOMPARE(app.rows(), (QStringList{"1 <b>yes, paired", "3 no, not paired"}));
    }
};

QTEST_MAIN(companion_test)
#include "companion_test.moc"
