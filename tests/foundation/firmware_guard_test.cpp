#include "foundation/firmware_guard.h"

#include <QtConcurrent>
#include <QtTest>

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

using products = QVector<int>;

// Another program that writes firmware until it crashes.
class other_writer
{
public:
    explicit other_writer(const products &types)
    {
        int ready[2];
        if (pipe(ready))
            qFatal("no pipe");
        m_process = fork();
        if (m_process == 0) {
            firmware_guard guard;
            const char answer = guard.take(types) ? 'y' : 'n';
            (void)!write(ready[1], &answer, 1);
            for (;;)
                pause();
        }
        char answer = 0;
        (void)!read(ready[0], &answer, 1);
        m_writes = answer == 'y';
        ::close(ready[0]);
        ::close(ready[1]);
    }
    ~other_writer() { crash(); }

    bool writes() const { return m_writes; }
    void crash()
    {
        if (const pid_t process = std::exchange(m_process, 0)) {
            kill(process, SIGKILL);
            waitpid(process, nullptr, 0);
        }
    }

private:
    pid_t m_process;
    bool m_writes = false;
};

class firmware_guard_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() // the folder is looked for once in a program
    {
        const QTemporaryDir folder;
        QVERIFY(QDir(folder.path()).mkdir("VexlorFirmwareUpdate.lock")); // which root cannot write to, either
        const pid_t program = fork();
        if (program == 0) {
            qputenv("XDG_RUNTIME_DIR", QFile::encodeName(folder.path()));
            _exit(firmware_guard().take({7}) ? 0 : 1);
        }
        int result = -1;
        waitpid(program, &result, 0);
        QVERIFY2(result == 0, "without a usable folder nobody is busy");
    }

    void one_program_writes_and_all_see_what()
    {
        QCOMPARE(products_being_written(), products());
        other_writer headset({31, 12, 13});
        QVERIFY(headset.writes());
        QCOMPARE(products_being_written(), products({12, 13, 31}));

        firmware_guard guard;
        QVERIFY(!guard.take({7}));
        QCOMPARE(products_being_written(), products({12, 13, 31}));
        headset.crash();
        QCOMPARE(products_being_written(), products());

        QVERIFY(guard.take({7}));
        QCOMPARE(products_being_written(), products({7}));
        QVERIFY(!other_writer({8}).writes());
        guard.release();
        QCOMPARE(products_being_written(), products());
    }

    void programs_are_ended_when_nobody_writes()
    {
        other_writer headset({12});
        firmware_guard installer, closer;
        QFuture<void> waiting = QtConcurrent::run([&] { installer.wait_and_keep_writers_out(); });
        QTest::qWait(100);
        QVERIFY(!waiting.isFinished());
        headset.crash();
        waiting.waitForFinished();

        closer.wait_and_keep_writers_out();
        QVERIFY(!other_writer({12}).writes());
        QCOMPARE(products_being_written(), products());
        installer.release();
        closer.release();
        QVERIFY(other_writer({12}).writes());
    }

    void an_updater_can_wait_for_the_last_word()
    {
        firmware_guard updater, mouse, keyboard;
        mouse.hold_off_update(7);
        keyboard.hold_off_update(8);
        QVERIFY(updater.take({7, 9}));
        QVERIFY(updater.is_held_off());
        mouse.release();
        QVERIFY(!updater.is_held_off());
        QCOMPARE(products_being_written(), products({7, 9}));
    }
};

QTEST_GUILESS_MAIN(firmware_guard_test)
#include "firmware_guard_test.moc"
