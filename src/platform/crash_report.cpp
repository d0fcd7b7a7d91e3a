#include "platform/crash_report.h"

#include <QDir>
#include <QFile>

#include <array>
#include <atomic>
#include <charconv>
#include <chrono>
#include <csignal>
#include <cstring>
#include <ctime>

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

// What runs in the signal handler takes no memory and no locks: the crash may have happened in the middle of
// either.

namespace
{
constexpr int crashes[] = {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT, SIGSYS, SIGTRAP}; // GLib traps
constexpr int most_reports = 10;

struct sigaction previous_actions[std::size(crashes)];
QByteArray path_start;
std::chrono::seconds local_offset;
alignas(16) char spare_stack[64 * 1024]; // for a stack that has overflowed

class short_text
{
public:
    short_text &operator<<(const char *text)
    {
        for (; *text && m_size + 1 < m_bytes.size(); ++text)
            m_bytes[m_size++] = *text;
        return *this;
    }

    short_text &add(quint64 number, int digits = 1, int base = 10)
    {
        char text[24] = {};
        std::to_chars(text, text + sizeof text, number, base);
        for (int missing = digits - int(strlen(text)); missing > 0; --missing)
            *this << "0";
        return *this << text;
    }

    const char *bytes() const { return m_bytes.data(); }
    size_t size() const { return m_size; }

private:
    std::array<char, 4096> m_bytes{};
    size_t m_size = 0;
};

void add_time(short_text &text)
{
    using namespace std::chrono;
    const auto now = sys_seconds(seconds(time(nullptr)) + local_offset);
    const auto today = floor<days>(now);
    const year_month_day date(today);
    const hh_mm_ss clock(now - today);
    text.add(quint64(int(date.year())), 4) << "_";
    text.add(unsigned(date.month()), 2) << "_";
    text.add(unsigned(date.day()), 2) << "_";
    text.add(quint64(clock.hours().count()), 2) << "_";
    text.add(quint64(clock.minutes().count()), 2) << "_";
    text.add(quint64(clock.seconds().count()), 2);
}

void write_report(int signal, const void *address)
{
    short_text time;
    add_time(time);
    short_text path;
    path << path_start.constData() << time.bytes() << ".txt";
    const int file = open(path.bytes(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0)
        return;
    short_text head;
    head << "SIG" << sigabbrev_np(signal) << " at 0x";
    head.add(quint64(address), 1, 16) << ", " << time.bytes() << ", thread ";
    head.add(quint64(gettid())) << "\n\n";
    if (write(file, head.bytes(), head.size()) > 0) {
        void *frames[100];
        backtrace_symbols_fd(frames, backtrace(frames, std::size(frames)), file);
    }
    close(file);
}

void on_crash(int signal, siginfo_t *info, void *)
{
    constexpr int most_time = 10; // s; while it hangs in its crash no other can start
    ::signal(SIGALRM, SIG_DFL);
    alarm(most_time);
    static std::atomic_flag is_reported;
    if (!is_reported.test_and_set())
        write_report(signal, info->si_addr);
    for (size_t i = 0; i < std::size(crashes); ++i)
        sigaction(crashes[i], &previous_actions[i], nullptr);
    raise(signal); // arrives when this function has returned
}

void remove_old_reports(const QDir &folder, const QString &pattern)
{
    QStringList names = folder.entryList({pattern}, QDir::Files, QDir::Name); // by their time
    while (names.size() >= most_reports)
        QFile::remove(folder.filePath(names.takeFirst()));
}
} // namespace

void report_crashes(const QString &folder, const char *name)
{
    const QString start = QString("%1_Dump_").arg(name);
    QDir().mkpath(folder);
    remove_old_reports(folder, start + "*.txt");
    path_start = QFile::encodeName(QDir(folder).filePath(start));
    const time_t now = time(nullptr);
    tm local;
    localtime_r(&now, &local);
    local_offset = std::chrono::seconds(local.tm_gmtoff);
    void *frame = nullptr;
    backtrace(&frame, 1); // the first call loads a library

    stack_t stack = {};
    sigaltstack(nullptr, &stack);
    if (stack.ss_flags & SS_DISABLE) {
        stack = {spare_stack, 0, sizeof spare_stack};
        sigaltstack(&stack, nullptr);
    }
    struct sigaction action = {};
    action.sa_sigaction = on_crash;
    action.sa_flags = SA_SIGINFO | SA_ONSTACK;
    for (size_t i = 0; i < std::size(crashes); ++i)
        sigaction(crashes[i], &action, &previous_actions[i]);
}
