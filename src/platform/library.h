#pragma once

#include <QLibrary>
#include <QStringList>

// A module of the suite or a vendor's library that is loaded by name and stays loaded as long as the object.
class loaded_library
{
public:
    // Loads the file and checks that it offers every function.
    explicit loaded_library(const QString &file, const QStringList &functions = {});
    ~loaded_library() { m_library.unload(); }

    bool is_complete() const { return m_error.isEmpty(); }
    QString error() const { return m_error; } // names the first function that is missing

    template <class Function> Function *function(const char *name)
    {
        return reinterpret_cast<Function *>(m_library.resolve(name));
    }

private:
    QLibrary m_library;
    QString m_error;
};
