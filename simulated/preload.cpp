// Loaded into every program of a simulated system, in front of libumockdev-preload, which shows it the
// made-up /sys and the announcements of devices. This part opens the device nodes below /dev: they answer
// requests and give whole reports, each open file its own.

#include "simulated/firmware/package/overlay.h"
#include "simulated/wire.h"

#include <dlfcn.h>
#include <errno.h>
#include <fcntl.h>
#include <linux/ioctl.h>
#include <linux/netlink.h>
#include <linux/usbdevice_fs.h>
#include <signal.h>
#include <stdarg.h>
#include <stdio.h>
#include <stdlib.h>
#include <string.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <unistd.h>

#include <atomic>

#define EXPORTED extern "C" __attribute__((visibility("default")))

namespace
{
template <class Function> Function next_function(const char *name)
{
    return reinterpret_cast<Function>(dlsym(RTLD_NEXT, name));
}

// The C library's own, past the other preloaded library.
template <class Function> Function plain_function(const char *name)
{
    static void *const library = dlopen("libc.so.6", RTLD_LAZY);
    return reinterpret_cast<Function>(dlsym(library, name));
}

std::atomic<int> readers[65536]; // by file; 0: not a node of ours

int reader_of(int file)
{
    return file >= 0 && file < 65536 ? readers[file].load() : 0;
}

void set_reader(int file, int reader)
{
    if (file >= 0 && file < 65536)
        readers[file] = reader;
}

int connect_to(const sockaddr_un &address)
{
    const int connection = socket(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0);
    if (connect(connection, reinterpret_cast<const sockaddr *>(&address), sizeof address) == 0)
        return connection;
    close(connection);
    errno = ENODEV;
    return -1;
}

// Sends a request with its data and waits for the answer, whose data replaces the caller's.
int ask(int connection, const node_request &request, void *data, size_t size)
{
    char message[longest_message];
    if (size > sizeof message - sizeof request) {
        errno = EINVAL;
        return -1;
    }
    memcpy(message, &request, sizeof request);
    memcpy(message + sizeof request, data, size);
    ssize_t received = send(connection, message, sizeof request + size, MSG_NOSIGNAL);
    if (received > 0)
        while ((received = recv(connection, message, sizeof message, 0)) < 0 && errno == EINTR) { }

    node_answer answer;
    if (received < ssize_t(sizeof answer)) { // unplugged meanwhile
        errno = ENODEV;
        return -1;
    }
    memcpy(&answer, message, sizeof answer);
    const size_t given = received - sizeof answer;
    if (given > 0)
        memcpy(data, message + sizeof answer, given < size ? given : size);
    errno = answer.error;
    return answer.result;
}

int ask_node(int file, node_request_kind kind, unsigned long command, void *data, size_t size)
{
    sockaddr_un address = {};
    socklen_t length = sizeof address;
    if (getpeername(file, reinterpret_cast<sockaddr *>(&address), &length) < 0) {
        errno = ENODEV;
        return -1;
    }
    const int connection = connect_to(address);
    if (connection < 0)
        return -1;
    const int result = ask(connection, {kind, reader_of(file), command}, data, size);
    const int error = errno;
    close(connection);
    errno = error;
    return result;
}

// Never a part of open_any: threads whose stacks have no room for a message open files, too.
[[gnu::noinline]] int open_node(const sockaddr_un &address, int flags)
{
    const int file = connect_to(address);
    if (file < 0)
        return -1;
    char nothing;
    const int reader = ask(file, {node_opened, 0, 0}, &nothing, 0);
    if (reader < 0) {
        const int error = errno;
        close(file);
        errno = error;
        return -1;
    }
    if (flags & O_NONBLOCK)
        fcntl(file, F_SETFL, O_NONBLOCK);
    if (!(flags & O_CLOEXEC))
        fcntl(file, F_SETFD, 0);
    set_reader(file, reader);
    return file;
}

using open_function = int (*)(const char *, int, ...);

int open_any(const char *name, const char *path, int flags, mode_t mode)
{
    if (strncmp(path, "/dev/", 5) != 0)
        return next_function<open_function>(name)(flags & O_ACCMODE ? path : overlaid(path), flags, mode);

    const char *root = getenv("UMOCKDEV_DIR");
    sockaddr_un address = {};
    address.sun_family = AF_UNIX;
    struct stat found;
    if (root
        && snprintf(address.sun_path, sizeof address.sun_path, "%s%s", root, path)
            < int(sizeof address.sun_path)
        && stat(address.sun_path, &found) == 0) {
        if (S_ISSOCK(found.st_mode))
            return open_node(address, flags);
        path = address.sun_path; // a serial port leads to a pseudo-terminal
    }
    return plain_function<open_function>(name)(path, flags, mode);
}

// The kernel wants these as numbers, though their codes speak of data.
bool takes_number(unsigned long command)
{
    const unsigned number = _IOC_NR(command);
    return _IOC_SIZE(command) == 0
        || (_IOC_TYPE(command) == 'U' && number >= 100 && number <= 110 && number != 108);
}
// This one holds a pointer to its data: they travel behind it.
int ask_control(int file, usbdevfs_ctrltransfer *request)
{
    char message[longest_message];
    const size_t size = sizeof *request + request->wLength;
    if (size > sizeof message) {
        errno = EINVAL;
        return -1;
    }
    memcpy(message, request, sizeof *request);
    memcpy(message + sizeof *request, request->data, request->wLength);
    const int result = ask_node(file, node_asked, USBDEVFS_CONTROL, message, size);
    if (result > 0)
        memcpy(request->data, message, result < request->wLength ? result : request->wLength);
    return result;
}
} // namespace

#define WRAP_OPEN(name)                                                                                      \
    EXPORTED int name(const char *path, int flags, ...)                                                      \
    {                                                                                                        \
        va_list arguments;                                                                                   \
        va_start(arguments, flags);                                                                          \
        const mode_t mode = flags & (O_CREAT | __O_TMPFILE) ? va_arg(arguments, mode_t) : 0;                 \
        va_end(arguments);                                                                                   \
        return open_any(#name, path, flags, mode);                                                           \
    }
WRAP_OPEN(open)
WRAP_OPEN(open64)
#undef WRAP_OPEN

EXPORTED int __open_2(const char *path, int flags)
{
    return open_any("open", path, flags, 0);
}

EXPORTED int __open64_2(const char *path, int flags)
{
    return open_any("open64", path, flags, 0);
}

EXPORTED int close(int file)
{
    static const auto next = next_function<int (*)(int)>("close");
    set_reader(file, 0);
    return next(file);
}

EXPORTED ssize_t read(int file, void *data, size_t size)
{
    static const auto next = next_function<ssize_t (*)(int, void *, size_t)>("read");
    static const auto plain = plain_function<ssize_t (*)(int, void *, size_t)>("read");
    if (!reader_of(file))
        return next(file, data, size);
    const ssize_t received = plain(file, data, size);
    if (received != 0)
        return received;
    errno = EIO; // unplugged
    return -1;
}

EXPORTED ssize_t write(int file, const void *data, size_t size)
{
    static const auto next = next_function<ssize_t (*)(int, const void *, size_t)>("write");
    return reader_of(file) ? ask_node(file, node_written, 0, const_cast<void *>(data), size)
                           : next(file, data, size);
}

EXPORTED int ioctl(int file, unsigned long command, ...)
{
    static const auto next = next_function<int (*)(int, unsigned long, void *)>("ioctl");
    va_list arguments;
    va_start(arguments, command);
    void *argument = va_arg(arguments, void *);
    va_end(arguments);
    if (!reader_of(file))
        return next(file, command, argument);
    if (command == USBDEVFS_CONTROL)
        return ask_control(file, static_cast<usbdevfs_ctrltransfer *>(argument));
    if (takes_number(command))
        return ask_node(file, node_asked, command, &argument, sizeof argument);
    return ask_node(file, node_asked, command, argument, _IOC_SIZE(command));
}

// A program hears of devices on a socket that the other library has put in the place of the kernel's. It
// would name it after the file's number alone, and take away the one of another program with the same number.
EXPORTED int bind(int file, const struct sockaddr *address, socklen_t size)
{
    static const auto next = next_function<int (*)(int, const struct sockaddr *, socklen_t)>("bind");
    static const auto plain = plain_function<int (*)(int, const struct sockaddr *, socklen_t)>("bind");
    const char *root = getenv("UMOCKDEV_DIR");
    int domain = 0;
    socklen_t length = sizeof domain;
    if (!root || address->sa_family != AF_NETLINK
        || getsockopt(file, SOL_SOCKET, SO_DOMAIN, &domain, &length) != 0 || domain != AF_UNIX)
        return next(file, address, size);
    sockaddr_un own = {};
    own.sun_family = AF_UNIX;
    snprintf(own.sun_path, sizeof own.sun_path, "%s/event%d_%d", root, file, getpid());
    unlink(own.sun_path); // left by an earlier socket
    return plain(file, reinterpret_cast<const sockaddr *>(&own), sizeof own);
}

// The other library holds all signals back while it looks at a path. It keeps the mask to return to in one
// place for all threads, so that a thread could stay deaf for good. Its calls are known by that place:
// who is calling does not show when a sanitizer stands between.
EXPORTED int pthread_sigmask(int how, const sigset_t *wanted, sigset_t *previous) noexcept
{
    const auto is_its_place = [](const sigset_t *mask) {
        Dl_info owner;
        return dladdr(mask, &owner) && strstr(owner.dli_fname, "libumockdev-preload");
    };
    if (is_its_place(wanted) || is_its_place(previous))
        return 0;
    static const auto plain = plain_function<decltype(&pthread_sigmask)>("pthread_sigmask");
    return plain(how, wanted, previous);
}
