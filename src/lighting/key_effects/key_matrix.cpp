#include "lighting/key_effects/key_matrix.h"

#include "foundation/log.h"

#include <QFile>
#include <QXmlStreamReader>

namespace
{
constexpr key_matrix::cell iso_cells[key_matrix::rows][key_matrix::columns] = {
    {{}, {41, 1}, {}, {58, 2}, {59, 14}, {60, 3}, {61, 15}, {62, 4}, {63, 16}, {64, 5}, {65, 17}, {}, {66, 6},
        {67, 7}, {68, 8}, {69, 20}, {70, 9}, {71, 21}, {72, 33}, {}, {}, {}, {}},
    {{170, 0}, {53, 12}, {30, 13}, {31, 25}, {32, 26}, {33, 27}, {34, 39}, {35, 28}, {36, 40}, {37, 29},
        {38, 41}, {39, 18}, {45, 30}, {46, 19}, {}, {42, 44}, {73, 45}, {74, 57}, {75, 69}, {83, 10},
        {84, 22}, {85, 11}, {86, 23}},
    {{171, 24}, {43, 36}, {20, 37}, {26, 49}, {8, 38}, {21, 50}, {23, 51}, {28, 52}, {24, 64}, {12, 53},
        {18, 42}, {19, 54}, {47, 31}, {48, 43}, {}, {}, {76, 81}, {77, 93}, {78, 105}, {95, 34}, {96, 46},
        {97, 35}, {87, 47}},
    {{172, 48}, {57, 60}, {4, 61}, {22, 73}, {7, 62}, {9, 74}, {10, 63}, {11, 75}, {13, 76}, {14, 65},
        {15, 66}, {51, 78}, {52, 55}, {50, 67}, {50, 67}, {40, 68}, {}, {}, {}, {92, 58}, {93, 70}, {94, 59},
        {}},
    {{173, 72}, {225, 84}, {100, 85}, {29, 97}, {27, 86}, {6, 98}, {25, 87}, {5, 99}, {17, 88}, {16, 77},
        {54, 89}, {55, 90}, {56, 79}, {229, 80}, {}, {}, {}, {82, 117}, {}, {89, 82}, {90, 94}, {91, 83},
        {88, 95}},
    {{174, 96}, {224, 108}, {227, 109}, {226, 110}, {139, 100}, {}, {145, 111}, {44, 112}, {144, 102},
        {138, 101}, {136, 113}, {230, 114}, {241, 115}, {101, 103}, {}, {228, 92}, {80, 104}, {81, 116},
        {79, 118}, {98, 106}, {}, {99, 107}, {}},
};

const QVector<int> iso_order = {1, 2, 14, 3, 15, 4, 16, 5, 17, 6, 7, 8, 20, 9, 21, 33, 0, 12, 13, 25, 26, 27,
    39, 28, 40, 29, 41, 18, 30, 19, 44, 45, 57, 69, 10, 22, 11, 23, 24, 36, 37, 49, 38, 50, 51, 52, 64, 53,
    42, 54, 31, 43, 68, 81, 93, 105, 34, 46, 35, 47, 48, 60, 61, 73, 62, 74, 63, 75, 76, 65, 66, 78, 55, 67,
    58, 70, 59, 72, 84, 85, 97, 86, 98, 87, 99, 88, 77, 89, 90, 79, 80, 117, 82, 94, 83, 95, 96, 108, 109,
    110, 112, 114, 115, 103, 92, 104, 116, 118, 106, 107};

QVector<int> read_row(QXmlStreamReader &xml)
{
    QVector<int> leds;
    for (const int count = xml.attributes().value("key_count").toInt(); xml.readNextStartElement();
         xml.skipCurrentElement()) {
        bool is_number = false;
        const int led = xml.attributes().value("index").toInt(&is_number);
        if (xml.name() == "KEY" && is_number && leds.size() < count)
            leds.append(led == 255 ? key_matrix::no_led : led);
    }
    return leds;
}

void read_region(QXmlStreamReader &xml, key_rows &rows)
{
    for (int left = xml.attributes().value("key_count").toInt(); left > 0 && xml.readNextStartElement();
         --left)
        if (xml.name() == "ROWCOULUMN" && xml.attributes().hasAttribute("value"))
            rows.append(read_row(xml));
        else
            xml.skipCurrentElement();
}
} // namespace

key_matrix::cell key_matrix::at(int row, int column) const
{
    if (row < 0 || row >= rows || column < 0 || column >= columns)
        return {};
    const cell iso = iso_cells[row][column];
    if (m_is_ansi && row == 2 && column == 15)
        return {0, 56};
    return m_is_ansi && (iso.led == 67 || iso.led == 85) ? cell() : iso;
}

key_rows key_matrix::leds() const
{
    key_rows all(rows);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
            all[row].append(at(row, column).led);
    return all;
}

int key_matrix::led_for_usage(int usage) const
{
    for (int i = 0; i < rows * columns; ++i)
        if (const cell key = at(i / columns, i % columns); key.usage == usage)
            return key.led;
    return no_led;
}

QVector<int> key_matrix::reading_order() const
{
    QVector<int> order = iso_order;
    if (m_is_ansi)
        for (const auto &[place, led] : {std::pair(52, 56), {73, 68}, {79, no_led}})
            order[place] = led;
    return order;
}

std::optional<QPoint> place_of_led(const key_rows &rows, int led)
{
    for (int row = 0; row < rows.size(); ++row)
        if (const int column = rows[row].indexOf(led); column >= 0)
            return QPoint(column, row);
    return {};
}

key_rows read_key_rows(const QString &path, int region)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {};
    key_rows rows;
    QXmlStreamReader xml(&file);
    while (!xml.atEnd())
        if (xml.readNext() == QXmlStreamReader::StartElement && xml.name() == "REGION"
            && xml.attributes().value("value") == QString::number(region))
            read_region(xml, rows);
    if (!xml.hasError())
        return rows;
    write_log(path + " is damaged");
    return {};
}
