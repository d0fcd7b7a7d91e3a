#include "foundation/share_memory.h"
#include "foundation/system_helpers.h"
#include "platform/clock.h"

#include <QtTest>

#include <atomic>
#include <thread>

#include <sys/shm.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

// What the system says about this segment: another user has made it.
static int his_segment = -1;

extern "C" int shmctl(int segment, int command, shmid_ds *about) noexcept
{
    const int result = int(syscall(SYS_shmctl, segment, command, about));
    if (command == IPC_STAT && segment == his_segment)
        ++about->shm_perm.cuid;
    return result;
}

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
        QFile file(get_runtime_file("CRASH_0.memory"));
        QVERIFY(file.open(QFile::Append));
        QVERIFY(file.setFileTime(QDateTime::currentDateTime().addSecs(-5), QFile::FileModificationTime));
        share_memory_pool_c pool;
        QCOMPARE(pool.share("CRASH", "new"), QString("CRASH_0"));
        QCOMPARE(read_share_memory("CRASH_0"), QByteArray("new"));
    }

    void what_another_user_prepared_is_not_used()
    {
        // Everybody can put files into the common folder: none there may matter.
        const auto count_common_files = [] { return QDir::temp().entryList(QDir::Files).size(); };
        const int before = count_common_files();
        share_memory_pool_c pool;
        const QString planted = pool.share("PLANTED", "his");
        QCOMPARE(count_common_files(), before);

        // His segment under the number that our own file leads to.
        QCOMPARE(read_share_memory(planted), QByteArray("his"));
        his_segment = shmget(ftok(qPrintable(get_runtime_file(planted + ".memory")), 'Q'), 0, 0);
        QVERIFY(his_segment >= 0);
        QCOMPARE(read_share_memory(planted), QByteArray());
    }

    void no_room_ends_in_no_segment()
    {
        share_memory_pool_c pool;
        QCOMPARE(pool.share("no/such/folder", "x"), QString());
    }
};

QTEST_GUILESS_MAIN(share_memory_test)
#include "share_memory_test.moc"
