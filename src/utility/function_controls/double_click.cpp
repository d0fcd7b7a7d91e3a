#include "kit/slider_spin.h"
#include "kit/sliders.h"
#include "utility/function_controls/control_panel.h"
#include "utility/function_controls/value_control.h"

#include <QMovie>
#include <QTimer>

namespace
{
// Two clicks on the icon of the box within the given time play a short film in its place.
class click_test : public QLabel
{
public:
    explicit click_test(ctrl_funcs_box_fm_c *box)
        : QLabel(box)
        , m_icon(box->findChild<QWidget *>("wg_icon"))
        , m_film("://graphics/controls/db_gif.gif")
    {
        setObjectName("lb_db_gif");
        setMovie(&m_film);
        hide();
        m_second_click.setSingleShot(true);
        m_second_click.setTimerType(Qt::PreciseTimer);
        connect(&m_film, &QMovie::finished, this, [this] { show_film(false); });
    }

    void click(int milliseconds)
    {
        if (!m_second_click.isActive())
            return m_second_click.start(milliseconds);
        m_second_click.stop();
        show_film(true);
        m_film.stop();
        m_film.start();
    }

private:
    void show_film(bool on)
    {
        setGeometry(m_icon->geometry());
        setVisible(on);
        m_icon->setVisible(!on);
    }

    QWidget *const m_icon;
    QMovie m_film;
    QTimer m_second_click;
};

// How fast two clicks must follow each other, and a place to try it.
class double_click_control final : public control_with<ctrl_funcs_box_fm_event_client_i, value_control>
{
    using control_with::control_with;

    void on_icon_clicked() override
    {
        if (m_test)
            m_test->click(get_interval());
    }

    int get_interval() // milliseconds
    {
        constexpr double slowest = 900, fastest = 200;
        const double step = (slowest - fastest) / std::max(1, get_max());
        return int(std::clamp(slowest - step * (get_value() - 1), fastest, slowest));
    }

    void build(control_panel &panel) override
    {
        panel.add(make_slider());
        m_test = new click_test(panel.box());

        auto *caption = make_widget<QLabel>("lb_test_area", 662);
        caption->setProperty("look", "title");
        caption->setProperty("font_role", "EurostileHea 12 scaled");
        caption->setParent(&panel);
        caption->setAlignment(Qt::AlignCenter);
        caption->setGeometry(0, 79, 79, 20); // below the icon
    }

    QPointer<click_test> m_test;
};
} // namespace

ctrl_funcs_c *make_double_click_control(const control_row &row)
{
    return new double_click_control(row);
}
