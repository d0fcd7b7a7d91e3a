#pragma once

#include <QByteArray>

// One chip's flash. A cell takes a value only once after it was erased; at first none is erased.
class flash_memory
{
public:
    static constexpr int capacity = 0x20000;

    void erase(qint64 first = 0, qint64 last = capacity - 1)
    {
        if (m_cells.isEmpty()) {
            m_cells.fill(0, capacity);
            m_is_erased.fill(false, capacity);
        }
        for (qint64 at = qMax<qint64>(first, 0); at <= qMin<qint64>(last, capacity - 1); ++at) {
            m_cells[int(at)] = char(0xFF);
            m_is_erased[int(at)] = true;
        }
        if (first <= 0)
            m_end = 0;
    }

    bool write(qint64 at, const QByteArray &bytes)
    {
        if (at < 0 || at + bytes.size() > m_cells.size()
            || m_is_erased.mid(int(at), bytes.size()).contains('\0'))
            return false;
        m_cells.replace(int(at), bytes.size(), bytes);
        m_is_erased.replace(int(at), bytes.size(), QByteArray(bytes.size(), false));
        m_end = qMax(m_end, int(at) + bytes.size());
        return true;
    }

    QByteArray read(qint64 at, int size) const
    {
        return m_cells.mid(int(at), size).leftJustified(size, char(0xFF));
    }
    QByteArray content() const { return m_cells.left(m_end); } // up to the last cell that was written
    int size() const { return m_end; }

private:
    QByteArray m_cells;
    QByteArray m_is_erased;
    int m_end = 0;
};
