#pragma once

#include <map>

// The scale of a slider: a range of values, and marks that say where on the groove some of them lie.
// It is straight from mark to mark, and without marks from end to end.
class mark_scale
{
public:
    void set_range(int minimum, int maximum, int step); // a reversed range is turned round
    void set_mark(int value, double place) { m_marks[value] = place; }
    void clear_marks() { m_marks.clear(); }

    int minimum() const { return m_minimum; }
    int maximum() const { return m_maximum; }
    int step() const { return m_step; }
    int clamp(int value) const;
    int snap(int value) const; // to the nearest multiple of the step; from the middle downwards

    double place(int value) const; // 0 at the start of the groove, 1 at its end
    int value(double place) const; // the inverse: the nearest value

private:
    struct point {
        int value;
        double place;
    };
    struct stretch {
        point from, to;
    };
    template <class Condition> stretch first_stretch(Condition ends_at) const;

    std::map<int, double> m_marks;
    int m_minimum = 0;
    int m_maximum = 100;
    int m_step = 1;
};
