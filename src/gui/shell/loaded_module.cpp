#include "gui/shell/loaded_module.h"

#include "foundation/log.h"

#include <QFile>

loaded_module::loaded_module(const QString &path, comp_creator_i *registry)
    : m_library(path)
{
    m_library.setLoadHints(QLibrary::PreventUnloadHint);
    if (!m_library.load()) {
        write_log(path + " load failed!");
        if (QFile::exists(path))
            write_log(m_library.errorString());
    } else if (auto *init_module = function<void(comp_creator_i *)>("init_module"); init_module && registry)
        init_module(registry);
}

loaded_module::~loaded_module()
{
    if (auto *exit_module = function<void()>("exit_module"))
        exit_module();
}
