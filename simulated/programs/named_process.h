#pragma once

#include <QProcess>
#include <QTemporaryDir>

// A process that does nothing but run under the name of the program that a stand-in plays.
class named_process
{
public:
    explicit named_process(const QString &name)
    {
        QFile::copy("/bin/cat", m_folder.filePath(name));
        m_process.start(m_folder.filePath(name), QStringList());
        m_process.waitForStarted();
    }

    ~named_process()
    {
        m_process.closeWriteChannel();
        m_process.waitForFinished();
    }

private:
    QTemporaryDir m_folder;
    QProcess m_process;
};
