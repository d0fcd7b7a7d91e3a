#pragma once

#include <QByteArray>

constexpr int dpi_stage_count = 5;

// Where the DPI stages stand in the settings record of a mouse, and how their values are counted.
struct dpi_layout {
    static constexpr int nowhere = -1; // a place that the record does not have

    int enabled_at = nowhere; // which stages are switched on, a bit for each; otherwise all are
    int current_at = 0; // the one in use
    int automatic_at = nowhere; // which of them adapt to the user; radio mice keep it in another record

    int at = 0; // the value of the first stage
    int y_at = nowhere; // the same for the other direction, when the mouse tells them apart
    int width = 1; // bytes, low byte first
    int unit = 50; // DPI = (value + offset) * unit
    int offset = 0;
    int highest = 0; // of the sensor
    int lowest = 0; // 0: one unit
    int step = 0; // between the values to choose from; 0: one unit
    int if_unknown = 0; // what a value stands for that the sensor does not have; 0: there is none
    const char *codes = nullptr; // the file with the sensor's own code for each DPI value

    int get(const QByteArray &record, int stage) const;
    int get_y(const QByteArray &record, int stage) const; // the same, as a rule
    void set(QByteArray &record, int stage, int dpi) const; // in both directions
    void set_x(QByteArray &record, int stage, int dpi) const;
    void set_y(QByteArray &record, int stage, int dpi) const; // where the mouse tells them apart
    void move(QByteArray &record, int stage, bool up) const; // by a step, in each direction by itself

    bool is_enabled(const QByteArray &record, int stage) const;
    bool is_automatic(const QByteArray &record, int stage) const;

    int least() const { return lowest ? lowest : (1 + offset) * unit; }
    int spacing() const { return step ? step : unit; }

private:
    int read(const QByteArray &record, int place) const;
    void write(QByteArray &record, int place, int dpi) const;
};
