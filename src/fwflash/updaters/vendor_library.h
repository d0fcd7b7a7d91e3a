#pragma once

#include "fwflash/updaters/firmware_failure.h"
#include "platform/library.h"
#include "platform/processes.h"

// A chip vendor's library with all the functions that an updater needs, or the update fails.
class vendor_library
{
public:
    // `tag` begins the log lines. The path is one below the application folder, with the vendor's file name.
    vendor_library(const QString &path, const QString &tag, const QByteArrayList &functions)
        : m_library(std::make_unique<loaded_library>(native_file_name(path)))
    {
        require(m_library->is_complete(),
            QString("%1 : load DLL failed: %2 %3 failed").arg(tag, path, m_library->error()));
        for (const QByteArray &name : functions)
            require(
                m_library->function<void()>(name), QString("%1 : can't find %2 function. ").arg(tag, name));
    }

    // The arguments must have exactly the types that the function takes.
    template <class Result = int, class... Arguments>
    Result call(const char *name, Arguments... arguments) const
    {
        return m_library->function<Result(Arguments...)>(name)(arguments...);
    }

    // For a library whose own thread does not come to an end: its code must stay.
    void abandon() { static_cast<void>(m_library.release()); }

private:
    std::unique_ptr<loaded_library> m_library;
};

// How long a vendor's library or program may show no sign of life.
constexpr int longest_silence = 5 * 60 * 1000;
