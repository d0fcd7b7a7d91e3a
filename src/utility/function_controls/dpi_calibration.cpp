#include "utility/function_controls/dpi_calibration.h"

#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/popup_frame.h"
#include "kit/sharp_pictures.h"
#include "platform/desktop.h"
#include "utility/function_controls/control_panel.h"

#include <QMouseEvent>
#include <QPainter>
#include <QPainterPath>
#include <QPushButton>
#include <QRandomGenerator>

static const QString pictures = ":/graphics/controls/dpi_calibration/";
static constexpr int target_size = 114;

// --- the explanation ---

namespace
{
class calibration_popup final : public popup_frame
{
public:
    calibration_popup(const dpi_range &range, int current, const QWidget *panel)
        : m_content(new QLabel(this))
    {
        connect(panel, &QObject::destroyed, this, &QDialog::reject);
        m_content->hide();
        m_content->setPixmap(QPixmap(pictures + "DPI-Calibration_Pop-Up_Stripes_BG.png"));
        m_content->setFixedSize(645, 391);

        auto *description = make_widget<QLabel>("lb_description", 831);
        description->setProperty("font_role", "EurostileHea 14");
        description->setWordWrap(true);
        description->setAlignment(Qt::AlignCenter);
        auto *target = new QLabel;
        target->setPixmap(QPixmap(pictures + "Target_cursor_view_step_01.png"));
        auto *start = make_widget<QPushButton>("btn_start", 581);
        start->setProperty("look", "action");
        start->setMinimumWidth(210);
        m_content->setFocusProxy(start);
        connect(start, &QPushButton::clicked, this, [=, this] {
            dpi_calibration_window window(range, current, this);
            connect(this, &QDialog::rejected, &window, &QDialog::reject);
            if (window.exec())
                m_accepted = window.proposed_dpi();
            reject();
        });

        auto *rows = new QVBoxLayout(m_content);
        rows->setContentsMargins(70, 36, 70, 36);
        rows->addWidget(description);
        rows->addWidget(target, 1, Qt::AlignCenter);
        rows->addWidget(start, 0, Qt::AlignCenter);
        attach_to_host(this);
    }

    std::optional<int> ask()
    {
        constexpr int title = 633, info = 830;
        set_info(get_ui_text(title), get_ui_text(info));
        run(m_content, get_ui_text(title));
        return m_accepted;
    }

private:
    QLabel *m_content;
    std::optional<int> m_accepted;
};
} // namespace

std::optional<int> calibrate_dpi(const dpi_range &range, int current, const QWidget *panel)
{
    return calibration_popup(range, current, panel).ask();
}

// --- the window ---

dpi_calibration_window::dpi_calibration_window(const dpi_range &range, int current, QWidget *parent)
    : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint)
    , m_range(range)
    , m_current(current)
    , m_proposed(current)
    , m_board(make_board())
    , m_accept(make_widget<QPushButton>("btn_accept", 839))
    , m_cancel(make_widget<QPushButton>("btn_cancel", 1))
{
    setObjectName("dpi_calibration_process_fm_c");
    setMouseTracking(true);
    m_limit.setTimerType(Qt::PreciseTimer);
    m_limit.setSingleShot(true);
    connect(&m_limit, &QTimer::timeout, this, [this] { start_again(); });

    m_accept->setProperty("look", "action");
    connect(m_accept, &QPushButton::clicked, this, &QDialog::accept);
    connect(m_cancel, &QPushButton::clicked, this, &QDialog::reject);
    for (QPushButton *button : {m_accept, m_cancel}) {
        button->setFocusPolicy(Qt::NoFocus);
        button->setAutoDefault(false);
        button->setFixedSize(210, 30);
    }
    m_board->hide();
    m_accept->hide();

    auto *rows = new QVBoxLayout(this);
    rows->setContentsMargins(8, 8, 8, 8);
    rows->setSpacing(12);
    rows->addWidget(make_header());
    rows->addStretch();
    for (QWidget *widget : {m_board, static_cast<QWidget *>(m_accept), static_cast<QWidget *>(m_cancel)})
        rows->addWidget(widget, 0, Qt::AlignHCenter);
    rows->addWidget(make_markers(), 0, Qt::AlignRight);
    attach_to_host(this);
}

QWidget *dpi_calibration_window::make_header()
{
    auto *title = make_widget<QLabel>("lb_title", 633);
    title->setProperty("look", "title");
    title->setProperty("font_role", "EurostileHea 14");
    title->setAlignment(Qt::AlignCenter);
    title->setMinimumHeight(31);
    title->setAttribute(Qt::WA_TransparentForMouseEvents);

    auto *close = new QPushButton(this);
    close->setObjectName("btn_close");
    close->setProperty("look", "close");
    close->setFocusPolicy(Qt::NoFocus);
    close->setAutoDefault(false);
    close->setFixedSize(21, 21);
    connect(close, &QPushButton::clicked, this, &QDialog::reject);
    return title;
}

QWidget *dpi_calibration_window::make_board()
{
    static constexpr struct {
        const char *name;
        int text;
    } results[] = {{"lb_used_dpi_setting", 833}, {"lb_calibration_time", 834}, {"lb_accuracy", 835},
        {"lb_precision", 836}, {"lb_proposed_dpi_setting", 838}};

    auto *board = new QWidget;
    board->setObjectName("wg_board");
    board->setProperty("look", "popup");
    board->setAttribute(Qt::WA_StyledBackground);
    auto *grid = new QGridLayout(board);
    grid->setContentsMargins(24, 16, 24, 20);
    grid->setHorizontalSpacing(52);
    grid->setVerticalSpacing(14);
    auto *heading = make_widget<QLabel>("lb_result", 832);
    heading->setProperty("look", "caption");
    heading->setProperty("font_role", "EurostileHea 15");
    grid->addWidget(heading, 0, 0, 1, 2);
    for (const auto &result : results) {
        auto *caption = make_widget<QLabel>(result.name, result.text, ":");
        auto *value = make_widget<QLabel>(QString(result.name) + "_result");
        value->setProperty("look", "title");
        for (QLabel *label : {caption, value})
            label->setProperty("font_role", "EurostileHea 14");
        m_results.append(value);
        grid->addWidget(caption, m_results.size(), 0);
        grid->addWidget(value, m_results.size(), 1);
    }
    return board;
}

QWidget *dpi_calibration_window::make_markers()
{
    auto *place = new QWidget;
    place->setAttribute(Qt::WA_TransparentForMouseEvents);
    auto *row = new QHBoxLayout(place);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);
    for (int target = 1; target <= 5; ++target) {
        auto *marker = new QLabel;
        marker->setObjectName(QString("wg_target_%1").arg(target));
        marker->setPixmap(QPixmap(pictures + "target_deactivate.png"));
        row->addWidget(marker);
        m_markers.append(marker);
    }
    return place;
}

void dpi_calibration_window::showEvent(QShowEvent *)
{
    setGeometry(get_free_screen_area(QCursor::pos()));
    findChild<QWidget *>("btn_close")->move(width() - 29, 8);
    start_countdown();
}

void dpi_calibration_window::start_countdown()
{
    constexpr int frames = 90, milliseconds = 33, size = 280;
    m_countdown = std::make_unique<animation_tool_c>();
    m_countdown->setObjectName("wg_countdown");
    m_countdown->setParent(this);
    m_countdown->setAttribute(Qt::WA_TransparentForMouseEvents);
    m_countdown->setGeometry((width() - size) / 2, (height() - size) / 2, size, size);
    m_countdown->set_frames(pictures + "countdown/Countdown_", "png", frames, 1, this);
    m_countdown->start(milliseconds);
    m_countdown->show();
    m_cancel->show();
    unsetCursor();
}

void dpi_calibration_window::on_animation_finished()
{
    m_countdown.reset();
    m_cancel->hide(); // it could lie over a target
    setCursor(QPixmap(pictures + "Crosshair.png"));
    m_now.path = {mapFromGlobal(QCursor::pos())};
    m_clock.start();
    place_target();
}

// Somewhere, but far from the targets before.
void dpi_calibration_window::place_target()
{
    constexpr int far_enough = 300, attempts = 200, margin = target_size / 2;
    const auto get_place = [](int length) {
        return margin + QRandomGenerator::global()->bounded(std::max(1, length - 2 * margin));
    };
    double best = -1;
    for (int attempt = 0; attempt < attempts && best < far_enough; ++attempt) {
        const QPoint place(get_place(width()), get_place(height()));
        double nearest = far_enough;
        for (const aimed_click &one : m_clicks)
            nearest = std::min(nearest, QLineF(one.target, place).length());
        if (nearest > best) {
            best = nearest;
            m_now.target = place;
        }
    }
    m_moves = 0;
    m_limit.start(1000);
    update();
}

void dpi_calibration_window::start_again()
{
    start_countdown();
    update();
}

void dpi_calibration_window::mouseMoveEvent(QMouseEvent *event)
{
    constexpr int kept = 50; // one point in so many makes a smooth path
    if (is_aiming() && m_moves++ % kept == 0)
        m_now.path.append(event->pos());
}

void dpi_calibration_window::mousePressEvent(QMouseEvent *event)
{
    if (!is_aiming() || event->button() != Qt::LeftButton)
        return;
    m_now.click = event->pos();
    m_now.path.append(event->pos());
    m_markers[m_clicks.size()]->setPixmap(QPixmap(pictures + "target_activate.png"));
    m_clicks.append(std::exchange(m_now, {}));
    if (is_aiming())
        place_target();
    else
        show_results();
}

void dpi_calibration_window::show_results()
{
    constexpr int pixel = 840;
    m_limit.stop();
    unsetCursor();
    m_proposed = propose_dpi(m_clicks, m_current, m_range);
    const QStringList texts = {QString::number(m_current),
        QString::number(m_clock.elapsed() / 1000.0, 'f', 1) + "S",
        QString("%1 %2").arg(get_accuracy(m_clicks)).arg(get_ui_text(pixel)),
        QString("%1 %2").arg(get_precision(m_clicks)).arg(get_ui_text(pixel)), QString::number(m_proposed)};
    for (int i = 0; i < texts.size(); ++i)
        m_results[i]->setText(texts[i]);
    for (QWidget *widget : {m_board, static_cast<QWidget *>(m_accept), static_cast<QWidget *>(m_cancel)})
        widget->show();
    update();
}

// Smooth, as long as there are enough points.
static QPainterPath get_curve(const QVector<QPoint> &points)
{
    QPainterPath curve(points.value(0));
    int next = 1;
    for (; next + 2 < points.size(); next += 3)
        curve.cubicTo(points[next], points[next + 1], points[next + 2]);
    for (; next < points.size(); ++next)
        curve.lineTo(points[next]);
    return curve;
}

void dpi_calibration_window::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.fillRect(rect(), QColor(9, 9, 9));
    draw_frame(painter, rect(), QColor(84, 84, 84));
    if (m_countdown)
        return;

    const auto draw = [&painter](const QPoint &middle, const char *file) {
        draw_around(painter, middle, QPixmap(pictures + file));
    };
    if (is_aiming())
        return draw(m_now.target, "Target_Fully_visible.png");

    painter.setRenderHint(QPainter::Antialiasing);
    painter.setBrush(Qt::NoBrush);
    for (const aimed_click &one : m_clicks) {
        draw(one.target, "Target_50_percent_results.png");
        draw(one.click, "Bullet_red.png");
        for (const auto &[colour, width] :
            {std::pair{QColor(255, 0, 0, 64), 6}, {QColor(255, 0, 0, 64), 4}, {QColor(255, 0, 0), 2}}) {
            painter.setPen(QPen(colour, width, Qt::SolidLine, Qt::RoundCap));
            painter.drawPath(get_curve(one.path));
        }
    }
}
