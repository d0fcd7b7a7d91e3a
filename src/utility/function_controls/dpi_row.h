#pragma once

#include <QCheckBox>
#include <QLabel>
#include <QVector>

class slider_ex_c;
class slider_spin;

// One DPI level.
struct dpi_slot_t {
    bool enabled = true;
    bool auto_dpi = false;
    int x = 200;
    int y = 200;
};

// How DPI values may be chosen.
struct dpi_range {
    int maximum = 12000;
    int minimum = 100;
    int step = 50;
    int critical_from = 0; // from there on steps are larger; 0: everywhere the same
    int critical_step = 50;

    // Marks of the scale, which bends at them.
    QVector<int> values;
    QVector<QString> labels;
    QVector<double> percents;

    int fit(int dpi) const; // to the nearest value that the sensor can take
};

// The row of a level: whether it takes part, one slider or two, and whether the calibration may set it.
class dpi_row final : public QWidget
{
    Q_OBJECT
public:
    dpi_row(int level, const dpi_range &range);

    void set_auto_option_visible(bool visible) { m_auto->setVisible(visible); }
    void set_switch_visible(bool visible) { m_enabled->setVisible(visible); }
    void show_level(const dpi_slot_t &level, bool in_use, bool xy_mode);

signals:
    void chosen(); // the user wants this level in use
    void enabled_edited(bool on);
    void auto_edited(bool on);
    void x_edited(int dpi);
    void y_edited(int dpi);

protected:
    void mousePressEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    slider_spin *make_axis(const QString &name, bool with_captions);
    void show_dpi(slider_spin *axis, int dpi);

    const dpi_range m_range;
    QCheckBox *m_enabled;
    QCheckBox *m_auto;
    QVector<QLabel *> m_axis_names; // while both directions are apart
    slider_spin *m_x;
    slider_spin *m_y;
    bool m_is_in_use = false;
};
