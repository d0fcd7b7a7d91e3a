// Made-up firmware must never meet real hardware, so none of it lies in the application folder. Programs of a
// simulated system find it there all the same: where a file below "data/" or a library beside the programs is
// missing, this part of the preloaded library gives them the one of that name in the folder of made-up
// firmware. SIMULATED_FIRMWARE in the environment names another such folder, whose files also hide those that
// exist.

#include "simulated/firmware/package/overlay.h"

#include <dlfcn.h>
#include <errno.h>
#include <fcntl.h>
#include <spawn.h>
#include <stdio.h>
#include <stdlib.h>
#include <string.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

#define EXPORTED extern "C" __attribute__((visibility("default")))
#define NEXT(name) static const auto next = reinterpret_cast<decltype(&name)>(dlsym(RTLD_NEXT, #name))

static bool is_file(const char *path)
{
    struct stat found;
    return syscall(SYS_newfstatat, AT_FDCWD, path, &found, 0) == 0 && S_ISREG(found.st_mode);
}

const char *overlaid(const char *path)
{
    const char *rest = nullptr;
    for (const char *at = path; at && (at = strstr(at, "/data/")); ++at)
        rest = at;
    if (!rest && path && strstr(path, ".so"))
        rest = strrchr(path, '/');
    if (!rest)
        return path;

    static thread_local char other[1024];
    const int error = errno;
    const char *own = getenv("SIMULATED_FIRMWARE");
    const bool is_there =
        snprintf(other, sizeof other, "%s%s", own ?: FIRMWARE_FOLDER, rest) < int(sizeof other)
        && is_file(other) && (own || !is_file(path));
    errno = error;
    return is_there ? other : path;
}

EXPORTED int statx(int folder, const char *path, int flags, unsigned mask, struct statx *result) noexcept
{
    NEXT(statx);
    return next(folder, overlaid(path), flags, mask, result);
}

EXPORTED int stat64(const char *path, struct stat64 *result) noexcept
{
    NEXT(stat64);
    return next(overlaid(path), result);
}

EXPORTED int lstat64(const char *path, struct stat64 *result) noexcept
{
    NEXT(lstat64);
    return next(overlaid(path), result);
}

EXPORTED int access(const char *path, int mode) noexcept
{
    NEXT(access);
    return next(overlaid(path), mode);
}

EXPORTED void *dlopen(const char *path, int flags) noexcept
{
    NEXT(dlopen);
    return next(overlaid(path), flags);
}

EXPORTED int posix_spawnp(pid_t *pid, const char *path, const posix_spawn_file_actions_t *actions,
    const posix_spawnattr_t *attributes, char *const arguments[], char *const environment[])
{
    NEXT(posix_spawnp);
    return next(pid, overlaid(path), actions, attributes, arguments, environment);
}

// A simulated system leaves the kernel of the real one alone, also when it runs as the administrator.
static bool is_kernel_tool(const char *path)
{
    const char *slash = strrchr(path, '/');
    const char *name = slash ? slash + 1 : path;
    return strcmp(name, "modprobe") == 0 || strcmp(name, "udevadm") == 0;
}

// These run between fork and exec, where nothing may be looked up.
EXPORTED int execve(const char *path, char *const arguments[], char *const environment[]) noexcept
{
    if (is_kernel_tool(path)) {
        errno = EPERM;
        return -1;
    }
    return int(syscall(SYS_execve, overlaid(path), arguments, environment));
}

EXPORTED int execv(const char *path, char *const arguments[]) noexcept
{
    return execve(path, arguments, environ);
}
