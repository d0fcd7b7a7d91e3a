#include "foundation/share_memory.h"
#include "foundation/system_helpers.h"
#include "platform/clock.h"

#include <QtTest>

#include <atomic>
#include <thread>

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

// What the system gives this program, for a while.
struct limit {
    limit(__rlimit_resource resource, rlim_t most)
        : resource(resource)
    {
        getrlimit(resource, &before);
        const rlimit less = {most, before.rlim_max};
        setrlimit(resource, &less);
    }
    ~limit() { setrlimit(resource, &before); }

    const __rlimit_resource resource;
    rlimit before = {};
};

class share_memory_test : public QObject
{
    Q_OBJECT
private slots:
    void a_block_arrives_whole()
    {
        share_memory_pool_c pool;
        const QByteArray block(3000001, 'x');
        const QString first = pool.share("MONITOR", block);
        const QString second = pool.share("MONITOR", "y");
        const QString empty = pool.share("MONITOR", "");
        QVERIFY(first.startsWith("MONITOR_") && second.startsWith("MONITOR_") && first != second);
        QCOMPARE(read_share_memory(first), block);
        QCOMPARE(read_share_memory(second), QByteArray("y"));
        QCOMPARE(read_share_memory(second), QByteArray("y")); // stays for the next reader
        QCOMPARE(read_share_memory(empty), QByteArray());
        QCOMPARE(read_share_memory("MONITOR_9999"), QByteArray());
        QCOMPARE(pool.share("", "z"), QString());
    }

    void segments_live_for_a_minute()
    {
        share_memory_pool_c pool;
        const QString key = pool.share("MINUTE", "x");
        pool.drop_expired(now_ms() + 59000);
        QCOMPARE(read_share_memory(key), QByteArray("x"));
        pool.drop_expired(now_ms() + 60001);
        QCOMPARE(read_share_memory(key), QByteArray());
    }

    void pools_side_by_side_do_not_disturb_each_other()
    {
        std::atomic<int> lost = 0;
        const auto share_blocks = [&lost](char content) {
            share_memory_pool_c pool;
            for (int i = 1; i <= 1000; ++i) {
                const QByteArray block(i, content);
                lost += read_share_memory(pool.share("SIDE", block)) != block;
            }
        };
        std::thread other(share_blocks, 'a');
        share_blocks('b');
        other.join();
        QCOMPARE(int(lost), 0);
    }

    void numbers_in_use_are_skipped_and_run_in_a_circle()
    {
        share_memory_pool_c other, pool;
        const int taken = other.share("CIRCLE", "x").section('_', 1).toInt();
        // Segments of other programs may rarely take a number away, hence no exact ones.
        const auto next = [&pool] { return pool.share("CIRCLE", {}).section('_', 1).toInt(); };
        int last = next();
        QVERIFY(last != taken);
        for (int number = next(); number > last; number = next()) {
            QVERIFY(number != taken);
            last = number;
        }
        QVERIFY(last > 9900);
    }

    void what_a_crashed_program_left_is_taken_over()
    {
        if (const pid_t crashing = fork()) {
            waitpid(crashing, nullptr, 0);
        } else {
            auto *pool = new share_memory_pool_c;
            _exit(pool->share("CRASH", "old news").isEmpty());
        }
        QCOMPARE(read_share_memory("CRASH_0"), QByteArray("old news"));
        share_memory_pool_c pool;
        QCOMPARE(pool.share("CRASH", "new"), QString("CRASH_0"));
        QCOMPARE(read_share_memory("CRASH_0"), QByteArray("new"));
    }

    void other_users_cannot_reach_a_block_or_its_lock()
    {
        const auto count_common_files = [] { return QDir::temp().entryList(QDir::Files).size(); };
        const int before = count_common_files();
        share_memory_pool_c pool;
        const QString key = pool.share("OWN", "secret");
        QCOMPARE(count_common_files(), before);
        for (const QString &name : {key + ".memory", QString("names.lock")}) {
            const QFileInfo file(get_runtime_file(name));
            QVERIFY(file.exists());
            QVERIFY(!(file.permissions() & (QFile::ReadGroup | QFile::ReadOther)));
        }
    }

    void a_program_has_more_blocks_than_open_files()
    {
        const limit files(RLIMIT_NOFILE, 50);
        share_memory_pool_c pool;
        QStringList keys;
        for (int i = 0; i < 100; ++i)
            keys += pool.share("MANY", QByteArray::number(i));
        for (int i = 0; i < 100; ++i)
            QCOMPARE(read_share_memory(keys[i]), QByteArray::number(i));
    }

    void without_room_it_gives_up_at_once_and_leaves_nothing()
    {
        share_memory_pool_c pool;
        QCOMPARE(pool.share("no/such/folder", "x"), QString());
        {
            signal(SIGXFSZ, SIG_IGN);
            const limit room(RLIMIT_FSIZE, 1000);
            QCOMPARE(pool.share("FULL", QByteArray(1001, 'x')), QString());
            QVERIFY(!QFile::exists(get_runtime_file("FULL_1.memory")));
            QCOMPARE(pool.share("FULL", "small"), QString("FULL_2"));
        }
        QCOMPARE(read_share_memory(pool.share("FULL", QByteArray(1001, 'x'))), QByteArray(1001, 'x'));
    }
};

QTEST_GUILESS_MAIN(share_memory_test)
#include "share_memory_test.moc"
