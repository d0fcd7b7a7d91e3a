#include "monitor/updates/package_download.h"
#include "platform/clock.h"
#include "trial.h"
#include "updates/update_list.h"
#include "updates/web_service.h"

static constexpr int noise = 300000;

struct download_trial : trial {
    download_trial() { offer(product::suite, "plexa"); }

    void offer(int type, const QString &key)
    {
        const QString package =
            suite.make_package(global_func_c::get_alias_name(type), 194, {{"noise", make_noise(noise)}});
        service.offers[key] = {.version = "1.94", .package = package};
        items.append({type, service.address() + "/pages/" + key, 193, 194, QFileInfo(package).size()});
        record_latest_version(type, 194);
    }

    // How it ended: the signal's name, or the number of the failure.
    QString download(const std::function<void(package_download &)> &on_progress = {})
    {
        QString end;
        package_download download(*web, suite.folder(), items, false);
        QObject::connect(&download, &package_download::finished, [&] { end += "finished"; });
        QObject::connect(&download, &package_download::cancelled, [&] { end += "cancelled"; });
        QObject::connect(&download, &package_download::host_failed, [&] { end += "host_failed"; });
        QObject::connect(
            &download, &package_download::failed, [&](update_failure why) { end += name_of(why); });
        QObject::connect(&download, &package_download::progressed, [&](qint64 received, qint64 total) {
            progress = {received, total};
            if (on_progress)
                on_progress(download);
        });
        download.start();
        (void)QTest::qWaitFor([&] { return !end.isEmpty(); }, 60000);
        return end;
    }

    static QString name_of(update_failure failure) { return QString("failure %1").arg(int(failure)); }
    QString stored() const { return global_func_c::get_update_path() + "plexa_194.7z"; }
    QVector<played_service::request> transfers() const { return service.requests_for("/packages/"); }

    web_access web;
    QVector<update_item_t> items;
    std::pair<qint64, qint64> progress;
};

class download_test : public QObject
{
    Q_OBJECT
private slots:
    void packages_come_one_after_the_other()
    {
        download_trial trial;
        trial.offer(product::pesk, "2C20");
        QCOMPARE(trial.download(), QString("finished"));
        const qint64 total = trial.items[0].size + trial.items[1].size;
        QCOMPARE(trial.progress, std::pair(total, total));
        const QSettings list(get_update_list_path(), QSettings::IniFormat);
        QCOMPARE(list.value("plexa/file").toString(), QString("plexa_194.7z"));
        QCOMPARE(list.value("PESK/file_version").toInt(), 194);
        QCOMPARE(read_file(trial.stored()), read_file(trial.service.offers["plexa"].package));
    }

    void a_cut_connection_is_continued_data()
    {
        QTest::addColumn<bool>("ignores_ranges");
        QTest::addRow("from where it was cut") << false;
        QTest::addRow("by a server that starts anew") << true;
    }
    void a_cut_connection_is_continued()
    {
        QFETCH(bool, ignores_ranges);
        download_trial trial;
        trial.service.ignores_ranges = ignores_ranges;
        trial.service.stop_at = 1000;
        QCOMPARE(trial.download(), trial.name_of(update_failure::incomplete));
        QVERIFY(!read_update_entry(product::suite).is_downloaded());
        QCOMPARE(trial.download(), QString("finished"));
        QCOMPARE(trial.transfers().size(), 2);
        QCOMPARE(trial.transfers().last().range, QByteArray("bytes=1000-"));
    }

    void a_silent_server_is_asked_again()
    {
        download_trial trial;
        trial.service.stop_at = 1000;
        trial.service.stops_silently = true;
        QTimer::singleShot(0, [] { set_clock_speed(10); }); // for the package only, not for its page
        const auto end = qScopeGuard([] { set_clock_speed(1); });
        QCOMPARE(trial.download([](package_download &) { set_clock_speed(1); }), QString("finished"));
        QCOMPARE(trial.transfers().last().range, QByteArray("bytes=1000-"));
    }

    void cancelling_leaves_no_file()
    {
        download_trial trial;
        trial.service.stop_at = 1000;
        trial.service.stops_silently = true;
        QCOMPARE(trial.download([](package_download &download) { download.cancel(); }), QString("cancelled"));
        QVERIFY(!QFile::exists(trial.stored()));
    }

    void what_an_earlier_download_left_is_judged_data()
    {
        QTest::addColumn<int>("kept");
        QTest::addColumn<bool>("is_spoilt");
        QTest::addColumn<int>("transfers");
        QTest::addRow("the whole package") << 2 * noise << false << 0;
        QTest::addRow("a spoilt beginning") << 1000 << true << 2;
    }
    void what_an_earlier_download_left_is_judged()
    {
        QFETCH(int, kept);
        QFETCH(bool, is_spoilt);
        download_trial trial;
        const QByteArray left =
            is_spoilt ? QByteArray(kept, 'x') : read_file(trial.service.offers["plexa"].package).left(kept);
        trial_installation::write_files({}, {{trial.stored(), left}});
        QCOMPARE(trial.download(), QString("finished"));
        QTEST(trial.transfers().size(), "transfers");
    }

    void bad_packages_end_the_download_and_go()
    {
        download_trial trial;
        const auto fails = [&](update_failure failure, int transfers) {
            trial.service.requests.clear();
            QCOMPARE(trial.download(), trial.name_of(failure));
            QCOMPARE(trial.transfers().size(), transfers);
            QVERIFY(!QFile::exists(trial.stored()));
            QVERIFY(read_update_entry(product::suite).file.isEmpty());
        };
        qint64 &size = trial.items[0].size;
        size += 1;
        fails(update_failure::incomplete, 1);
        size -= 2;
        fails(update_failure::incomplete, 1);
        size += 1;
        QFile::remove(trial.suite.key());
        trial.suite.trust({});
        fails(update_failure::forged, 1);
        const QString package = trial.service.offers["plexa"].package;
        trial_installation::write_files({}, {{package, QByteArray(int(size), 'x')}});
        fails(update_failure::damaged, 2);
        QFile::remove(package);
        fails(update_failure::incomplete, 21);
    }

    void a_download_begins_only_when_there_is_room_for_all()
    {
        download_trial trial;
        trial.offer(product::pesk, "2C20");
        trial.items[1].size = 1LL << 60;
        QCOMPARE(trial.download(), trial.name_of(update_failure::disk_full));
        QVERIFY(trial.transfers().isEmpty());
    }

    void a_bad_page_does_not_hold_up_the_others_data()
    {
        QTest::addColumn<QString>("link");
        QTest::addRow("unencrypted") << "http://download.example/plexa.7z";
        QTest::addRow("a local file") << "file:///etc/plexa.7z";
        QTest::addRow("the updater's own file") << "http://127.0.0.1/update.ini";
        QTest::addRow("a folder") << "http://127.0.0.1/a/..";
        QTest::addRow("empty") << " ";
    }
    void a_bad_page_does_not_hold_up_the_others()
    {
        QFETCH(QString, link);
        download_trial trial;
        trial.service.offers["plexa"].link = link;
        trial.offer(product::pesk, "2C20");
        QCOMPARE(trial.download(), QString("host_failed"));
        QVERIFY(read_update_entry(product::pesk).is_downloaded());
    }
};

QTEST_GUILESS_MAIN(download_test)
#include "download_test.moc"
