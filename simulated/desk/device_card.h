#pragma once

#include <QFrame>
#include <QJsonObject>
#include <QMap>

class QAbstractSlider;
class QCheckBox;
class QLabel;
class device_view;

// One device that is plugged in, or one program that runs: its picture, its buttons and switches.
class device_card : public QFrame
{
    Q_OBJECT
public:
    explicit device_card(const QJsonObject &state);
    void update_state(const QJsonObject &state);

signals:
    void ordered(const QString &order);

private:
    void order(const QString &verb, const QString &rest) { emit ordered(verb + ' ' + m_name + ' ' + rest); }
    QLayout *make_head(const QString &title, bool is_device);
    QLayout *make_buttons(const QJsonObject &state);
    QWidget *make_slider(const QString &name, int maximum);

    const QString m_name;
    QLabel *m_note;
    device_view *m_view = nullptr;
    QMap<QString, QCheckBox *> m_switches;
    QMap<QString, QAbstractSlider *> m_sliders;
};
