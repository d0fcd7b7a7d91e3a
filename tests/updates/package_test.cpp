#include "trial.h"
#include "updates/installation.h"
#include "updates/package.h"

#include <archive.h>
#include <archive_entry.h>
#include <csignal>
#include <fcntl.h>
#include <linux/capability.h>
#include <sys/file.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

using files = trial_installation::files;
Q_DECLARE_METATYPE(update_failure)

// An archive as anybody could make it. Every file in it asks to be run with its owner's rights.
static void pack_by_hand(const QString &path, const files &content)
{
    archive *package = archive_write_new();
    archive_write_set_format_7zip(package);
    archive_write_open_filename(package, path.toUtf8());
    for (const QString &name : content.keys()) {
        const QByteArray bytes = content[name];
        archive_entry *member = archive_entry_new();
        archive_entry_set_pathname(member, name.toUtf8());
        archive_entry_set_mode(member, bytes.startsWith("-> ") ? AE_IFLNK | 0777 : AE_IFREG | 04777);
        if (bytes.startsWith("-> "))
            archive_entry_set_symlink(member, bytes.mid(3));
        else
            archive_entry_set_size(member, bytes.size());
        archive_write_header(package, member);
        if (!bytes.startsWith("-> "))
            archive_write_data(package, bytes.data(), size_t(bytes.size()));
        archive_entry_free(member);
    }
    archive_write_free(package);
}

static int mode_of(const QString &path)
{
    struct stat about = {};
    return lstat(path.toUtf8(), &about) == 0 ? int(about.st_mode & 07777) : -1;
}

struct package_trial : trial {
    const QString unpacked = place.filePath("install/");

    update_failure unpack(const QString &package, int version = 194, const QString &alias = "plexa") const
    {
        return unpack_package({package, alias, version, suite.folder()}, unpacked);
    }
    update_failure install() const { return install_packages(unpacked, suite.folder()); }

    // Bound by the modes of files and folders, also when the administrator runs the test.
    update_failure install_as_user() const
    {
        const pid_t child = fork();
        if (child == 0) {
            __user_cap_header_struct header = {_LINUX_CAPABILITY_VERSION_3, 0};
            __user_cap_data_struct no_rights[2] = {};
            syscall(SYS_capset, &header, no_rights);
            _exit(int(install()));
        }
        int status = 0;
        waitpid(child, &status, 0);
        return update_failure(WEXITSTATUS(status));
    }

    // The signed files of a true package, changed as told.
    QString repack(const files &changes) const
    {
        const QString package = suite.make_package("plexa", 194, {{"program", "#!new"}});
        files content = {{"program", "#!new"}};
        for (const char *name : {"manifests/plexa", "data/plexa/version.ini"})
            content[name] = read_file(package.chopped(3) + '/' + name);
        for (const QString &name : changes.keys())
            if ((content[name] = changes[name]).isNull())
                content.remove(name);
        pack_by_hand(package, content);
        return package;
    }
};

class package_test : public QObject
{
    Q_OBJECT
private slots:
    void packages_renew_their_files_and_leave_the_others()
    {
        package_trial trial;
        trial.suite.put(
            {{"program", "#!old"}, {"data/own/stays", "as it is"}, {"link", "-> data/own/stays"}});
        const files suite = {{"program", "#!new"}, {"wave/größer.wav", "sound"}, {"empty", ""}};
        const files module = {{"data/PESK/libpesk.so", "-> ../../program"}};
        QCOMPARE(trial.unpack(trial.suite.make_package("plexa", 194, suite)), update_failure::none);
        QCOMPARE(
            trial.unpack(trial.suite.make_package("PESK", 200, module), 200, "PESK"), update_failure::none);
        trial_installation::write_files(trial.unpacked, {{"patchrunner", "#!named by no manifest"}});
        QCOMPARE(trial.install(), update_failure::none);

        const QString folder = trial.suite.folder();
        QCOMPARE(trial.installed_version(), 194);
        QCOMPARE(trial.installed_version("PESK"), 200);
        QCOMPARE(read_file(folder + "data/PESK/libpesk.so"), QByteArray("#!new"));
        QCOMPARE(read_file(folder + "link"), QByteArray("as it is"));
        QVERIFY(QFileInfo(folder + "link").isSymLink());
        QCOMPARE(mode_of(folder + "program"), 0755);
        QCOMPARE(mode_of(folder + "wave/größer.wav"), 0644);
        QCOMPARE(mode_of(folder + "patchrunner"), -1);
        QVERIFY(QDir(trial.place.path()).entryList({".*new*"}, QDir::Dirs | QDir::Hidden).isEmpty());
    }

    void where_the_folder_cannot_be_exchanged_a_failure_brings_the_old_files_back()
    {
        package_trial trial;
        trial.suite.put({{"program", "#!old"}, {"sealed/file", "old"}});
        const files suite = {{"added", "new"}, {"program", "#!new"}, {"sealed/file", "new"}};
        QCOMPARE(trial.unpack(trial.suite.make_package("plexa", 194, suite)), update_failure::none);
        const QString folder = trial.suite.folder();
        const QByteArray parent = (folder + "..").toUtf8(), sealed = (folder + "sealed").toUtf8();
        chmod(parent, 0500);
        const auto opening = qScopeGuard([&] { chmod(parent, 0700); });

        chmod(sealed, 0500);
        const update_failure failure = trial.install_as_user();
        chmod(sealed, 0700);
        QCOMPARE(failure, update_failure::not_writable);
        QCOMPARE(read_file(folder + "program"), QByteArray("#!old"));
        QVERIFY(!QFile::exists(folder + "added") && trial.installed_version() != 194);

        QCOMPARE(trial.install_as_user(), update_failure::none);
        QCOMPARE(read_file(folder + "sealed/file"), QByteArray("new"));
        QCOMPARE(trial.installed_version(), 194);
    }

    void modes_come_from_the_manifest()
    {
        package_trial trial;
        QCOMPARE(trial.unpack(trial.repack({})), update_failure::none);
        QCOMPARE(mode_of(trial.unpacked + "program"), 0755);
    }

    void a_changed_package_is_refused_data()
    {
        QTest::addColumn<files>("changes");
        QTest::newRow("another content") << files{{"program", "#!bad"}};
        QTest::newRow("a file more") << files{{"patchrunner", "#!bad"}};
        QTest::newRow("a file less") << files{{"program", {}}};
        QTest::newRow("no manifest") << files{{"manifests/plexa", {}}};
        QTest::newRow("no signature") << files{{"manifests/plexa", R"({"product":"plexa","version":194})"}};
        QTest::newRow("a link for a file") << files{{"program", "-> /bin/sh"}};
        QTest::newRow("upwards") << files{{"../outside", "bad"}};
        QTest::newRow("through a link") << files{{"a", "-> .."}, {"a/outside", "bad"}};
        QTest::newRow("absolute") << files{{QDir::temp().filePath("outside"), "bad"}};
    }
    void a_changed_package_is_refused()
    {
        QFETCH(files, changes);
        package_trial trial;
        const QString package = trial.repack(changes);
        QCOMPARE(check_package({package, "plexa", 194, trial.suite.folder()}), update_failure::forged);
        QCOMPARE(trial.unpack(package), update_failure::forged);
        QVERIFY(!QFile::exists(trial.place.filePath("outside")));
        QVERIFY(!QDir::temp().exists("outside"));
        QVERIFY(QDir(trial.unpacked).entryList(QDir::Files | QDir::Executable).isEmpty());
    }

    void what_is_signed_may_still_be_wrong()
    {
        package_trial trial;
        for (const char *link : {"-> /etc/passwd", "-> ../../outside", "-> inner/../../../outside"})
            QCOMPARE(trial.unpack(trial.suite.make_package("plexa", 194, {{"data/link", link}})),
                update_failure::forged);
        QCOMPARE(trial.unpack(trial.suite.make_package("plexa", 192), 192), update_failure::outdated);

        const QString package = trial.suite.make_package("plexa", 194, {{"noise", make_noise(100000)}});
        QCOMPARE(trial.unpack(package, 195), update_failure::forged);
        QCOMPARE(trial.unpack(package, 194, "PESK"), update_failure::forged);
        QFile::remove(trial.suite.key());
        trial.suite.trust({}); // another key
        QCOMPARE(trial.unpack(package), update_failure::forged);
        QFile::resize(package, 50000);
        QCOMPARE(trial.unpack(package), update_failure::damaged);
        trial.suite.put({{"web_service.ini", "public_key="}});
        QCOMPARE(trial.unpack(package), update_failure::no_key);
    }

    void files_are_checked_again_while_they_are_installed_data()
    {
        QTest::addColumn<files>("changes");
        QTest::addColumn<update_failure>("failure");
        QTest::newRow("swapped") << files{{"program", "#!bad"}} << update_failure::forged;
        QTest::newRow("a link") << files{{"program", "-> /dev/zero"}} << update_failure::damaged;
        QTest::newRow("a manifest more") << files{{"manifests/x", "00\n{}"}} << update_failure::forged;
    }
    void files_are_checked_again_while_they_are_installed()
    {
        QFETCH(files, changes);
        package_trial trial;
        trial.suite.put({{"program", "#!old"}});
        QCOMPARE(trial.unpack(trial.repack({})), update_failure::none);
        trial_installation::write_files(trial.unpacked, changes);
        QTEST(trial.install(), "failure");
        QCOMPARE(trial.installed_version(), 193);
        QCOMPARE(read_file(trial.suite.folder() + "program"), QByteArray("#!old"));
    }

    void only_another_installer_keeps_an_update_out()
    {
        package_trial trial;
        QCOMPARE(trial.unpack(trial.suite.make_package("plexa", 194, {{"program", "#!new"}})),
            update_failure::none);
        const QString lock = trial.suite.folder() + ".installing";
        const auto install_while_locked = [&](const QString &path) {
            const int file = open(path.toUtf8(), O_RDONLY | O_CLOEXEC);
            const bool is_locked = flock(file, LOCK_EX | LOCK_NB) == 0;
            const update_failure result = trial.install();
            close(file);
            return is_locked ? result : update_failure::missing;
        };
        trial_installation::write_files({}, {{lock, {}}}); // as one that was cut off leaves it
        QCOMPARE(install_while_locked(lock), update_failure::not_writable);
        QCOMPARE(trial.installed_version(), 193);
        QCOMPARE(install_while_locked(trial.suite.folder()), update_failure::none); // as any user can
        QCOMPARE(trial.installed_version(), 194);
        QVERIFY(!QFile::exists(lock));
    }

    void what_another_users_installer_has_left_keeps_nobody_out()
    {
        package_trial trial;
        QCOMPARE(trial.unpack(trial.suite.make_package("plexa", 194, {{"noise", make_noise(100000)}})),
            update_failure::none);
        chmod(trial.suite.folder().toUtf8(), 0777);
        const pid_t other = fork();
        if (other == 0) {
            const rlimit little = {50000, 50000};
            setrlimit(RLIMIT_FSIZE, &little);
            signal(SIGXFSZ, [](int) { _exit(0); });
            _exit(int(trial.install()));
        }
        waitpid(other, nullptr, 0);
        const QDir place(trial.place.path());
        const QStringList copies = place.entryList({".*.new*"}, QDir::Dirs | QDir::Hidden);
        QCOMPARE(copies.size(), 1);
        for (const QString &left : {place.filePath(copies[0]), trial.suite.folder() + ".installing"}) {
            constexpr uid_t nobody = 65534;
            QVERIFY(chown(left.toUtf8(), nobody, nobody) == 0 || getuid() != 0);
        }
        QCOMPARE(trial.install_as_user(), update_failure::none);
        QCOMPARE(trial.installed_version(), 194);
    }

    void a_full_disk_changes_nothing()
    {
        package_trial trial;
        const QString package = trial.suite.make_package("plexa", 194, {{"noise", make_noise(100000)}});
        QCOMPARE(trial.unpack(package), update_failure::none);
        rlimit before = {};
        getrlimit(RLIMIT_FSIZE, &before);
        const rlimit little = {50000, before.rlim_max};
        signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &little);
        const update_failure installing = trial.install(), unpacking = trial.unpack(package);
        setrlimit(RLIMIT_FSIZE, &before);
        QCOMPARE(installing, update_failure::disk_full);
        QCOMPARE(unpacking, update_failure::disk_full);
        QCOMPARE(trial.installed_version(), 193);
    }

    // Each installer is killed later than the one before, until one gets through.
    void a_killed_installer_leaves_the_old_or_the_new()
    {
        package_trial trial;
        files old_ones, new_ones;
        for (int i = 0; i < 20; ++i) {
            old_ones[QString("part%1/file").arg(i)] = "193";
            new_ones[QString("part%1/file").arg(i)] = "194";
        }
        trial.suite.put(old_ones);
        QCOMPARE(trial.unpack(trial.suite.make_package("plexa", 194, new_ones)), update_failure::none);
        for (int microseconds = 500; trial.installed_version() != 194; microseconds += microseconds / 8) {
            QVERIFY(microseconds < 20'000'000);
            const pid_t installer = fork();
            if (installer == 0)
                _exit(int(trial.install()));
            usleep(useconds_t(microseconds));
            kill(installer, SIGKILL);
            waitpid(installer, nullptr, 0);
            for (const QString &name : old_ones.keys())
                QCOMPARE(read_file(trial.suite.folder() + name).toInt(), trial.installed_version());
        }
    }
};

QTEST_GUILESS_MAIN(package_test)
#include "package_test.moc"
