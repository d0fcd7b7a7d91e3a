#pragma once

#include "products/headsets/qir_records.h"

#include <QTimer>

// Gathers the clicks of a Qir's dial: the first is told at once, those that follow every 50 ms.
class qir_dial
{
public:
    explicit qir_dial(std::function<void(int steps)> on_turn);

    void click(int direction); // 1 or -1

    static int turned_volume(int percent, int steps);
    // False when the knob is off or at its end.
    static bool turn(const qir::knob &knob, QByteArray &record, int steps);

private:
    void tell();

    const std::function<void(int steps)> m_on_turn;
    int m_steps = 0;
    QTimer m_rest;
};
