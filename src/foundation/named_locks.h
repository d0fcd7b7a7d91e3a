#pragma once

#include <QFile>

// Locks that the user's programs take by name. One open file holds any number of them, and the system frees
// them when the program ends, however it ends.
class named_locks
{
public:
    named_locks();

    bool take(const QString &name); // false when another object has it
    void wait_for(const QString &name);
    void release(const QString &name);

private:
    bool change(const QString &name, short kind, int command);

    QFile m_file;
};
