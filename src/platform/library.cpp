#include "platform/library.h"

loaded_library::loaded_library(const QString &file, const QStringList &functions)
    : m_library(file)
{
    if (!m_library.load())
        m_error = m_library.errorString();
    for (const QString &name : functions)
        if (m_error.isEmpty() && !m_library.resolve(name.toLatin1()))
            m_error = file + " offers no " + name;
}
