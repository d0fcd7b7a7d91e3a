#pragma once

#include <QTimeLine>
#include <QTimer>
#include <QWidget>

// A small window in the bottom right corner of the screen, above all others, that takes no focus. It stays
// for a while and then fades; the pointer holds it. A click on the window itself lets it fade at once.
class fading_notice : public QWidget
{
public:
    static constexpr int until_clicked = -1;
    explicit fading_notice(int stay_ms = 5000, int fade_ms = 5000);

protected:
    void stay_anew(); // at full opacity, for the whole time
    virtual QPoint place_in(const QRect &free_area) const;
    void set_fade_step(int ms) { m_fader.setUpdateInterval(ms); }
    void give_shadow(QWidget *card) { m_card = card; } // to all that the window's layout holds

    void showEvent(QShowEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void hideEvent(QHideEvent *event) override;
    void enterEvent(QEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    void stay();
    void fade();
    void cast_shadow();
    void take_place();

    const int m_stay_ms;
    QTimer m_stay;
    QTimeLine m_fader;
    QWidget *m_card = nullptr;
};
