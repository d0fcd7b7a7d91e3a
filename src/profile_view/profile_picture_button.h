#pragma once

#include "profile_view/shown_profile.h"

#include <QAbstractButton>

// The picture of a profile. A click lets the user choose another: in the image editor or, where the product
// shows its profiles by a light, among the colours.
class profile_picture_button final : public QAbstractButton
{
    Q_OBJECT
public:
    profile_picture_button(const QString &object_name, int size);

    void show_profile(const shown_profile &profile);

signals:
    void edited();
    void profile_left(); // a dialog about it has lost its point

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void choose_picture();
    void choose_color();

    shown_profile m_profile;
    QPixmap m_picture;
};
