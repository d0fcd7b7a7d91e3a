#pragma once

#include <QLibrary>

class comp_creator_i;

// A module that the program loads by name. With a registry the module offers its components there as long
// as this object lives. Its code stays in memory: widgets that it made may still wait for their deletion.
class loaded_module
{
public:
    explicit loaded_module(const QString &path, comp_creator_i *registry = nullptr);
    ~loaded_module();
    Q_DISABLE_COPY(loaded_module)

    bool is_loaded() const { return m_library.isLoaded(); }
    QString path() const { return m_library.fileName(); }

    template <class Function> Function *function(const char *name) // null when there is none
    {
        return is_loaded() ? reinterpret_cast<Function *>(m_library.resolve(name)) : nullptr;
    }

private:
    QLibrary m_library;
};
