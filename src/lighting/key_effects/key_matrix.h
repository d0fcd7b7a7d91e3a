#pragma once

#include <QPoint>
#include <QVector>

#include <optional>

using key_rows = QVector<QVector<int>>; // LEDs as they lie on a keyboard, from the top; gaps are no_led

// Where the 119 LEDs of the Fenk keyboard lie, macro keys included.
class key_matrix
{
public:
    static constexpr int rows = 6;
    static constexpr int columns = 23;
    static constexpr int no_led = -1;

    struct cell {
        int usage = 0; // what the key types
        int led = no_led;
    };

    explicit key_matrix(int region = 0)
        : m_is_ansi(region == 0)
    {
    }

    cell at(int row, int column) const;
    key_rows leds() const;
    int led_for_usage(int usage) const;
    QVector<int> reading_order() const; // 110 places

private:
    bool m_is_ansi;
};

std::optional<QPoint> place_of_led(const key_rows &rows, int led);

// Another keyboard's rows, from its file; none when the file is missing or damaged, or lacks the region:
//
//     <REGION value="1" key_count="6"> <ROWCOULUMN value="0" key_count="19"> <KEY index="1"/> ...
key_rows read_key_rows(const QString &path, int region);
