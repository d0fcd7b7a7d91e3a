#include "tests/fuzz/readers.h"

#include <QApplication>

// libFuzzer's way in. READER names the reader, and its samples are put into the folder CORPUS.
static const reader *chosen;

extern "C" int LLVMFuzzerInitialize(int *count, char ***arguments)
{
    new QApplication(*count, *arguments);
    qInstallMessageHandler([](QtMsgType kind, const QMessageLogContext &, const QString &text) {
        if (kind == QtFatalMsg)
            fprintf(stderr, "%s\n", qPrintable(text));
    });
    for (const reader &one : readers())
        if (one.name == qgetenv("READER"))
            chosen = &one;
    if (!chosen) {
        for (const reader &one : readers())
            puts(one.name);
        exit(0);
    }
    int number = 0;
    for (const QByteArray &sample : chosen->samples())
        if (QFile file(qEnvironmentVariable("CORPUS") + QString("/sample_%1").arg(++number));
            file.open(QFile::WriteOnly))
            file.write(sample);
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const char *data, size_t size)
{
    chosen->read(QByteArray(data, int(size)));
    return 0;
}
