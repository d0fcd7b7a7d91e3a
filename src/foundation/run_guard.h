#pragma once

#include <QByteArray>

// Keeps a program from running twice for one user. The system lets go of the guard when the program ends,
// however it ends.
class RunGuard
{
public:
    explicit RunGuard(const QString &key);
    ~RunGuard() { release_instance(); }
    Q_DISABLE_COPY(RunGuard)

    bool another_instance_runs() const;
    bool acquire_instance(); // true: this instance may run
    void release_instance();

private:
    int open_file() const;

    QByteArray m_path;
    int m_file = -1; // locked
};
