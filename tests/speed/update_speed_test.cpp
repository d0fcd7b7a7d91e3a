#include "../monitor/running_monitor.h"
#include "../updates/settings_desk.h"
#include "../updates/trial.h"
#include "kit/style.h"
#include "kit/windows.h"
#include "monitor/updates/package_download.h"
#include "process_status.h"
#include "ratio.h"
#include "updates/package.h"
#include "updates/web_service.h"

#include <QWindow>

// Runs a program while the played service goes on answering.
static void run(const QString &program, const QStringList &arguments)
{
    QProcess process;
    QEventLoop waiting;
    QObject::connect(&process, &QProcess::stateChanged, [&](int state) {
        if (state == QProcess::NotRunning)
            waiting.quit();
    });
    QProcessEnvironment plain = QProcessEnvironment::systemEnvironment();
    plain.remove("LD_PRELOAD");
    process.setProcessEnvironment(plain);
    process.start(program, arguments);
    waiting.exec();
    QVERIFY2(process.error() != QProcess::FailedToStart, qPrintable(program));
}

class update_speed_test : public QObject
{
    Q_OBJECT
private slots:
    void a_download_keeps_up_with_curl()
    {
        constexpr qint64 size = 50 << 20;
        trial trial;
        QFile package(trial.place.filePath("large.7z"));
        QVERIFY(package.open(QFile::WriteOnly) && package.resize(size));
        trial.service.offers["plexa"] = {.package = package.fileName()};
        const QString address = trial.service.address();
        const double limit = fastest(3, [&] {
            QFile::remove(trial.place.filePath("copy"));
            run("curl",
                {"-sf", "--noproxy", "*", "-o", trial.place.filePath("copy"),
                    address + "/packages/plexa/large.7z"});
        });

        QCOMPARE(QFileInfo(trial.place.filePath("copy")).size(), size);

        web_access web;
        const qint64 memory_before = read_status("self", "VmHWM");
        const double own = fastest(3, [&] { // until the last byte; the check is measured below
            QEventLoop waiting;
            QFile::remove(global_func_c::get_update_path() + "large.7z");
            package_download download(
                *web, trial.suite.folder(), {{1, address + "/pages/plexa", 193, 194, size}}, false);
            connect(&download, &package_download::progressed, [&](qint64 received) {
                if (received == size)
                    waiting.quit();
            });
            download.start();
            waiting.exec();
        });
        compare_with_limit("downloading 50 MB", own, limit, 1.1);
        qInfo("it took %lld MB more memory", (read_status("self", "VmHWM") - memory_before) / 1024);
    }

    // Also the proof that a package of the archive program is accepted.
    void unpacking_keeps_up_with_the_archive_program()
    {
        const trial trial(true), user;
        const QString package = trial.place.filePath("suite.7z"), target = trial.place.filePath("unpacked/");
        trial_installation::run_tool({"sign", user.suite.key(), "plexa", "194", trial.suite.folder()});
        run("7zz", {"a", "-snl", "-mx1", "-mmt1", package, trial.suite.folder() + "*"});
        const double limit = fastest(2, [&] { run("7zz", {"x", "-y", "-snl", "-o" + target, package}); });
        const double own = fastest(2, [&] {
            QCOMPARE(
                unpack_package({package, "plexa", 194, user.suite.folder()}, target), update_failure::none);
        });
        compare_with_limit("checking and unpacking the suite", own, limit, 1.3);
    }

    void the_dialog_opens_like_an_empty_one()
    {
        load_style();
        played_host host;
        software_update update(host);
        const auto open = [](QDialog &dialog) {
            dialog.show();
            while (!dialog.windowHandle()->isExposed())
                QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
            dialog.repaint();
        };
        const double limit = fastest(10, [&] {
            QDialog empty;
            make_frameless(&empty, Qt::Dialog, 8);
            empty.resize(1010, 660);
            open(empty);
        });
        const double own = fastest(10, [&] {
            CSetting dialog(host, update, nullptr);
            dialog.select_page_button(CSetting::general);
            open(dialog);
        });
        compare_with_limit("opening the settings", own, limit, 2);
    }

    void between_searches_the_monitor_sleeps()
    {
        trial trial(true);
        const running_monitor monitor(1, {}, trial.suite.folder());
        QTRY_VERIFY_WITH_TIMEOUT(read_log("Auto_Update").contains("update.ini content"), 30000);
        QTest::qWait(2000);
        const qint64 before = count_switches(monitor.process.processId());
        constexpr int seconds = 6;
        QTest::qWait(seconds * 1000);
        qInfo("after a search: %.1f context switches a second (aim 0)",
            double(count_switches(monitor.process.processId()) - before) / seconds);
    }
};

QTEST_MAIN(update_speed_test)
#include "update_speed_test.moc"
