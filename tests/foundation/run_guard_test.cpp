#include "foundation/run_guard.h"

#include <QtTest>

#include <atomic>
#include <csignal>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

// Another program that holds the guard, until it is killed or ends in good order.
class other_program
{
public:
    explicit other_program(const QString &key)
    {
        int ready[2], end[2];
        if (pipe(ready) || pipe(end))
            qFatal("no pipes");
        m_process = fork();
        if (m_process == 0) {
            char answer;
            {
                RunGuard guard(key);
                answer = guard.acquire_instance() ? 'y' : 'n';
                (void)!write(ready[1], &answer, 1);
                ::close(end[1]);
                (void)!read(end[0], &answer, 1); // until the other side closes
            }
            _exit(0);
        }
        ::close(end[0]);
        m_end = end[1];
        char answer = 0;
        (void)!read(ready[0], &answer, 1);
        m_runs = answer == 'y';
        ::close(ready[0]);
        ::close(ready[1]);
    }

    bool runs() const { return m_runs; }
    void end()
    {
        ::close(m_end);
        waitpid(m_process, nullptr, 0);
    }
    void crash()
    {
        kill(m_process, SIGKILL);
        end();
    }

private:
    pid_t m_process;
    int m_end;
    bool m_runs = false;
};

class run_guard_test : public QObject
{
    Q_OBJECT
private slots:
    void only_one_instance_runs()
    {
        other_program first("Plexa");
        QVERIFY(first.runs());
        RunGuard guard("Plexa");
        QVERIFY(guard.another_instance_runs());
        QVERIFY(!guard.acquire_instance());
        QVERIFY(RunGuard("Monitor").acquire_instance());
        first.end();

        QVERIFY(guard.acquire_instance());
        QVERIFY(!guard.another_instance_runs());
        other_program second("Plexa");
        QVERIFY(!second.runs());
        second.end();
        guard.release_instance();
        other_program third("Plexa");
        QVERIFY(third.runs());
        third.end();
    }

    void a_look_never_turns_an_instance_away()
    {
        std::atomic<bool> is_done = false;
        std::thread looks([&] {
            while (!is_done)
                RunGuard("Plexa").another_instance_runs();
        });
        int turned_away = 0;
        for (int i = 0; i < 10000; ++i)
            turned_away += !RunGuard("Plexa").acquire_instance();
        is_done = true;
        looks.join();
        QCOMPARE(turned_away, 0);
    }

    void a_crashed_instance_does_not_lock_the_program_out()
    {
        other_program crashed("Plexa");
        QVERIFY(crashed.runs());
        crashed.crash();
        RunGuard guard("Plexa");
        QVERIFY(!guard.another_instance_runs());
        QVERIFY(guard.acquire_instance());
    }
};

QTEST_GUILESS_MAIN(run_guard_test)
#include "run_guard_test.moc"
