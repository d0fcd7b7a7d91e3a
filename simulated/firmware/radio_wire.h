#pragma once

#include <QByteArrayList>
#include <QVector>

// What the radio library says to mice and receivers is its maker's secret. Its stand-in and the twins use
// lines of text, with all that a function was given as numbers:
//
//     feature report 5B    "SetDpiLevel 0 2"; read after a question, it holds the numbers of the answer
//     input report 6       what has happened, then eight bytes
namespace radio_wire
{
constexpr char report_id = 0x5B;
constexpr char event_id = 6;
constexpr int event_size = 30;
enum event : char { function = 'F', reset_done = 'R', calibration_done = 'C' };

struct line {
    QByteArray name;
    QVector<int> numbers;

    QByteArray text() const
    {
        QByteArray text = name;
        for (const int number : numbers)
            text += ' ' + QByteArray::number(number);
        return text;
    }
    QByteArray report() const { return report_id + text() + '\0'; }

    static line of(const QByteArray &report)
    {
        QByteArrayList words = QByteArray(report.mid(1).constData()).split(' ');
        line read{words.takeFirst(), {}};
        for (const QByteArray &word : words)
            read.numbers.append(word.toInt());
        return read;
    }
};
} // namespace radio_wire
