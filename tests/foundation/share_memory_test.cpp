#include "foundation/share_memory.h"
#include "platform/clock.h"

#include <QtTest>

#include <atomic>
#include <thread>

#include <fcntl.h>
#include <sys/shm.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

// What the system says about this file and this segment: another user has made them.
static QByteArray his_file;
static int his_segment = -1;

extern "C" int lstat(const char *path, struct stat *about) noexcept
{
    const int result = fstatat(AT_FDCWD, path, about, AT_SYMLINK_NOFOLLOW);
    about->st_uid += path == his_file;
    return result;
}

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
        QSharedMemory other("CIRCLE_1");
        QVERIFY(other.create(1));
        share_memory_pool_c pool;
        // Segments of other programs may rarely take a number away, hence no exact ones.
        const auto next = [&pool] { return pool.share("CIRCLE", {}).section('_', 1).toInt(); };
        int last = next();
        QVERIFY(last != 1);
        for (int number = next(); number > last; number = next()) {
            QVERIFY(number != 1);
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
        QSharedMemory left("CRASH_0");
        QVERIFY(!left.create(1)); // it is still there
        QFile file(left.nativeKey());
        QVERIFY(file.open(QFile::Append));
        QVERIFY(file.setFileTime(QDateTime::currentDateTime().addSecs(-5), QFile::FileModificationTime));
        share_memory_pool_c pool;
        QCOMPARE(pool.share("CRASH", "new"), QString("CRASH_0"));
        QCOMPARE(read_share_memory("CRASH_0"), QByteArray("new"));
    }

    void what_another_user_prepared_is_not_used()
    {
        share_memory_pool_c pool;
        QFile file(QSharedMemory("FOREIGN_0").nativeKey());
        QVERIFY(file.open(QFile::WriteOnly));
        his_file = QFile::encodeName(file.fileName());
        const QString key = pool.share("FOREIGN", "mine");
        QVERIFY(key != "FOREIGN_0");
        QCOMPARE(read_share_memory(key), QByteArray("mine"));

        // His segment under the number that our own file leads to.
        const QString planted = pool.share("PLANTED", "his");
        QCOMPARE(read_share_memory(planted), QByteArray("his"));
        his_segment = shmget(ftok(qPrintable(QSharedMemory(planted).nativeKey()), 'Q'), 0, 0);
        QVERIFY(his_segment >= 0);
        QCOMPARE(read_share_memory(planted), QByteArray());
    }

    void no_room_ends_in_no_segment()
    {
        const QByteArray folder = qgetenv("TMPDIR");
        qputenv("TMPDIR", "/proc"); // where nobody can create a file
        share_memory_pool_c pool;
        const QString key = pool.share("FULL", "x");
        qputenv("TMPDIR", folder);
        QCOMPARE(key, QString());
    }
};

QTEST_GUILESS_MAIN(share_memory_test)
#include "share_memory_test.moc"
