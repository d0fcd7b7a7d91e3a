#include "simulated/web_service/trial_installation.h"

#include <QDirIterator>
#include <QProcess>
#include <QRandomGenerator>
#include <QRegularExpression>

trial_installation::trial_installation(const QString &place)
    : m_place(QDir(place).absolutePath())
{
    QDir(folder()).removeRecursively();
    QDir().mkpath(folder());
}

void trial_installation::copy_suite() const
{
    QProcess::execute("cp", {"-a", "--reflink=auto", SUITE_FOLDER "/.", folder()});
}

void trial_installation::trust(const QString &service_address) const
{
    put({{"web_service.ini",
        "address=" + service_address.toUtf8() + "\npublic_key=" + run_tool({"key", key()})}});
}

QString trial_installation::make_package(const QString &alias, int version, files content) const
{
    const QString name = QString("%1/%2_%3").arg(m_place, alias).arg(version),
                  about = "data/" + alias + "/version.ini";
    QFile built(SUITE_FOLDER "/" + about);
    built.open(QFile::ReadOnly);
    content[about] = QString(built.readAll())
                         .replace(QRegularExpression("version=\\d+"), QString("version=%1").arg(version))
                         .toUtf8();
    QDir(name).removeRecursively();
    write_files(name + '/', content);
    run_tool({"key", key()});
    run_tool({"sign", key(), alias, QString::number(version), name, name + ".7z"});
    return name + ".7z";
}

trial_installation::files trial_installation::built_module(const QString &alias)
{
    files content;
    const QDir suite(SUITE_FOLDER);
    QDirIterator entry(suite.filePath("data/" + alias), QDir::Files, QDirIterator::Subdirectories);
    while (entry.hasNext()) {
        QFile file(entry.next());
        file.open(QFile::ReadOnly);
        const QFileInfo about = entry.fileInfo();
        content[suite.relativeFilePath(file.fileName())] = about.isSymLink()
            ? "-> " + about.dir().relativeFilePath(about.symLinkTarget()).toUtf8()
            : file.readAll();
    }
    return content;
}

void trial_installation::write_files(const QString &folder, const files &content)
{
    for (auto entry = content.begin(); entry != content.end(); ++entry) {
        QFile file(folder + entry.key());
        QDir().mkpath(QFileInfo(file).path());
        file.remove();
        if (entry->startsWith("-> "))
            QFile::link(entry->mid(3), file.fileName());
        else if (file.open(QFile::WriteOnly) && file.write(*entry) && entry->startsWith("#!"))
            file.setPermissions(file.permissions() | QFile::ExeOwner);
    }
}

QByteArray trial_installation::run_tool(const QStringList &arguments)
{
    QProcess tool;
    tool.start(MAKE_PACKAGE, arguments);
    if (!tool.waitForFinished(-1) || tool.exitCode() != 0)
        qFatal("make_package failed: %s", tool.readAllStandardError().constData());
    return tool.readAllStandardOutput();
}

QByteArray make_noise(int size)
{
    QByteArray noise(size, 0);
    QRandomGenerator(size).fillRange(reinterpret_cast<quint32 *>(noise.data()), size / 4);
    return noise;
}
