#include "simulated/system.h"

#include <QtTest>

#include <csignal>
#include <thread>

#include <sys/stat.h>

// Whoever is deaf passes it on to the programs that he starts, and these cannot be asked to end.
class signals_test : public QObject
{
    Q_OBJECT

private slots:
    void threads_that_look_at_paths_together_keep_their_own_masks()
    {
        simulated_system::instance();
        std::atomic<int> changed = 0;
        const auto look = [&changed](bool is_deaf) {
            sigset_t mask;
            sigemptyset(&mask);
            sigaddset(&mask, SIGTERM);
            pthread_sigmask(is_deaf ? SIG_BLOCK : SIG_UNBLOCK, &mask, nullptr);
            for (int round = 0; round < 20000; ++round) {
                struct stat found;
                stat("/sys/class", &found);
            }
            pthread_sigmask(SIG_BLOCK, nullptr, &mask);
            changed += bool(sigismember(&mask, SIGTERM)) != is_deaf;
        };
        std::vector<std::thread> threads;
        for (int thread = 0; thread < 4; ++thread)
            threads.emplace_back(look, thread % 2);
        for (std::thread &thread : threads)
            thread.join();
        QCOMPARE(changed.load(), 0);
    }
};

QTEST_GUILESS_MAIN(signals_test)
#include "signals_test.moc"
