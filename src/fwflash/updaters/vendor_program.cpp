#include "fwflash/updaters/vendor_program.h"

#include "fwflash/updaters/vendor_library.h"
#include "platform/clock.h"

#include <QFileInfo>
#include <QProcess>

vendor_program::vendor_program(const QString &path, const QString &if_missing)
    : m_path(native_file_name(path))
{
    require(QFileInfo(m_path).isFile() && QFileInfo(m_path).isExecutable(), if_missing);
}

// A message that reaches the end of what has come may go on, unless the program has ended.
static void take_messages(QString &output, const vendor_program::listener &hears, bool has_ended)
{
    for (;;) {
        const QRegularExpressionMatch match = hears.message.match(output);
        if (!match.hasMatch() || (match.capturedEnd() == output.size() && !has_ended))
            return;
        hears.on_message(match.captured());
        output.remove(0, match.capturedEnd());
    }
}

int vendor_program::run(
    const QStringList &arguments, const listener &hears, const QString &if_not_started) const
{
    QProcess process;
    process.setProcessChannelMode(QProcess::MergedChannels);
    process.start(m_path, arguments);
    require(process.waitForStarted(-1), if_not_started);

    QString output;
    qint64 last_heard = now_ms();
    while (process.state() != QProcess::NotRunning) {
        if (process.waitForReadyRead(real_ms(500)))
            last_heard = now_ms();
        output += QString::fromLatin1(process.readAll());
        take_messages(output, hears, false);
        if (process.state() != QProcess::NotRunning
            && (!hears.goes_on() || now_ms() - last_heard > longest_silence)) {
            process.kill();
            process.waitForFinished(-1);
        }
    }
    output += QString::fromLatin1(process.readAll());
    take_messages(output, hears, true);
    return process.exitStatus() == QProcess::NormalExit ? process.exitCode() : -1;
}
