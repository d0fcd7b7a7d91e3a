#include "kit/progress.h"

#include "kit/sharp_pictures.h"

CProgress::CProgress(QWidget *parent)
    : QWidget(parent)
    , m_bar(this)
    , m_animation(this)
{
    setAttribute(Qt::WA_StyledBackground);
    setStyleSheet("background-color: rgb(34, 34, 34); border: 2px;");
    m_bar.setAttribute(Qt::WA_StyledBackground);
    m_bar.setStyleSheet("background-color: #2699d6;");
    QStringList frames;
    for (int i = 0; i <= 10; ++i)
        frames << QString(":/graphics/common/progress/%1.png").arg(i);
    set_frames(frames);
    connect(&m_tick, &QTimer::timeout, [this] { show_next_frame(); });
    show_progress();
}

void CProgress::set_total(quint64 total)
{
    m_total = total;
    show_progress();
}

void CProgress::set_progress(quint64 current)
{
    m_current = std::min(current, m_total);
    show_progress();
}

void CProgress::set_frames(const QStringList &pictures)
{
    m_frames = pictures;
    if (!pictures.isEmpty())
        m_animation.resize(get_shown_size(QPixmap(pictures.first())));
}

QString CProgress::percent_text()
{
    return QString("%1%").arg(m_total ? quint64(100.0L * shown_amount() / m_total) : 0);
}

void CProgress::show_progress()
{
    const int end = m_total ? int(double(shown_amount()) / m_total * width()) : 0;
    m_bar.setGeometry(0, 0, end, height());
    m_bar.setVisible(m_current);

    const bool working = m_current && m_current < m_total && !m_frames.isEmpty();
    m_animation.move(end, 0);
    m_animation.setVisible(working);
    if (!working)
        m_tick.stop();
    else if (!m_tick.isActive()) {
        show_next_frame();
        m_tick.start(100);
    }
}

void CProgress::show_next_frame()
{
    if (m_frames.isEmpty())
        return;
    m_frame = (m_frame + 1) % m_frames.size();
    m_animation.setPixmap(QPixmap(m_frames[m_frame]));
}

animation_tool_c::animation_tool_c()
{
    m_tick.setTimerType(Qt::PreciseTimer);
    connect(&m_tick, &QTimer::timeout, [this] { tick(); });
}

void animation_tool_c::set_frames(
    const QString &prefix, const QString &extension, int count, int loops, animation_tool_client_i *client)
{
    for (int i = 0; i < count; ++i)
        m_frames << prefix + QString::number(i) + "." + extension;
    m_cycles = 0;
    m_loops = loops ? loops : 1;
    m_client = client;
}

void animation_tool_c::start(int interval)
{
    m_cycles = 0;
    m_tick.start(interval);
}

void animation_tool_c::tick()
{
    if (m_cycles == m_loops) {
        m_tick.stop();
        if (m_client)
            m_client->on_animation_finished(); // may have released this animation
        return;
    }
    if (m_next == m_frames.size()) {
        m_next = 0;
        const int before = m_cycles++;
        if (m_client)
            m_client->on_animation_cycle(before);
    }
    if (m_next < m_frames.size())
        setPixmap(QPixmap(m_frames[m_next++]));
}
