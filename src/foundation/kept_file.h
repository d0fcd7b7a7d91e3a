#pragma once

#include <QByteArray>
#include <QString>

// Keeps a file under a second name while it is being replaced, in case the new one is not whole. Other
// programs that save or open the file wait meanwhile. After a crash the next of them brings the old one back.
//
//     kept_file old(path);
//     ...
//     if (is_whole(path)) old.let_go();
class kept_file
{
public:
    explicit kept_file(const QString &path);
    ~kept_file(); // brings it back, or removes the new one when there was none, unless it was let go
    Q_DISABLE_COPY(kept_file)

    bool is_replaced() const;
    void let_go();

    static void settle(const QString &path); // whatever is under way, or was left by a crash

private:
    const QByteArray m_path;
    const QByteArray m_second_name;
    int m_file = -1; // locked
    bool m_is_new = false; // there was none
};
