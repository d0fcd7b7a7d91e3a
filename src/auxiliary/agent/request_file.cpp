#include "auxiliary/agent/request_file.h"

#include "foundation/product_registry.h"

#include <QFileInfo>
#include <QScopeGuard>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

QVector<int> received_request::modules() const
{
    QVector<int> types;
    for (int i = 0; i < qMin(values.value("uninstall_device_count"), values.size()); ++i) {
        const int type = values.value(QString("uninstall_device_type%1").arg(i));
        if (!global_func_c::get_dll_name(type).isEmpty() && !global_func_c::get_alias_name(type).isEmpty())
            types += type;
    }
    return types;
}

static bool is_private(int file, uid_t owner, mode_t kind)
{
    struct stat about = {};
    return fstat(file, &about) == 0 && (about.st_mode & S_IFMT) == kind && about.st_uid == owner
        && !(about.st_mode & (S_IRWXG | S_IRWXO));
}

// Read by hand: QSettings would open the file a second time, and unpack whatever objects stand in it.
std::optional<received_request> read_request(const QString &path, uid_t owner)
{
    constexpr int flags = O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC;
    const QFileInfo place(path);
    const int folder = open(QFile::encodeName(place.path()), flags | O_DIRECTORY);
    const int file = openat(folder, QFile::encodeName(place.fileName()), flags | O_NOCTTY);
    const auto closing = qScopeGuard([=] {
        close(file);
        close(folder);
    });
    if (!is_private(folder, owner, S_IFDIR) || !is_private(file, owner, S_IFREG))
        return {};

    QByteArray text(0x10000, 0);
    text.resize(int(qMax<ssize_t>(0, read(file, text.data(), size_t(text.size())))));
    received_request request;
    for (const QString &line : QString::fromUtf8(text).split('\n')) {
        bool is_number = false;
        const int value = line.section('=', 1).toInt(&is_number);
        if (is_number)
            request.values[line.section('=', 0, 0).trimmed()] = value;
    }
    return request;
}
