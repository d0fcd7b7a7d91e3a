#include "kit/popup_browser.h"

#include "kit/colours.h"
#include "kit/host.h"
#include "kit/sharp_pictures.h"
#include "platform/clock.h"

#include <QAbstractTextDocumentLayout>
#include <QDesktopServices>
#include <QPainter>
#include <QPushButton>
#include <QTextBrowser>

namespace
{
class folding_header final : public QPushButton
{
public:
    explicit folding_header(QWidget *parent)
        : QPushButton(parent)
    {
        setCheckable(true);
        setAutoDefault(false);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::TabFocus);
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        const bool is_lit = underMouse() || hasFocus();
        const QPixmap sign(QString(":/graphics/common/%1_2/%2.png")
                               .arg(isChecked() ? "minus" : "plus", is_lit ? "over" : "normal"));
        const QSize size = get_shown_size(sign);
        const QRect place = rect().adjusted(size.width() + 18, 0, -size.width() - 18, 0);
        QPainter painter(this);
        painter.drawPixmap(9, (height() - size.height()) / 2, sign);
        painter.setPen(is_lit ? colour::title : colour::text);
        painter.drawText(
            place, Qt::AlignVCenter, fontMetrics().elidedText(text(), Qt::ElideRight, place.width()));
    }
};

// The texts come from the web: they get to see none of the user's files.
class foreign_text final : public QTextBrowser
{
public:
    explicit foreign_text(QWidget *parent)
        : QTextBrowser(parent)
    {
        setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        setFocusPolicy(Qt::NoFocus);
        setOpenLinks(false);
        setProperty("look", "text");
        document()->setDocumentMargin(10);
        connect(this, &QTextBrowser::anchorClicked, [](const QUrl &link) {
            if (QStringList{"http", "https", "mailto"}.contains(link.scheme()))
                QDesktopServices::openUrl(link);
        });
    }

    QVariant loadResource(int, const QUrl &) override { return QByteArray(); }
};
} // namespace

CPopup_Browser::CPopup_Browser(int header_height)
    : m_header(new folding_header(this))
    , m_panel(new QWidget(this))
    , m_browser(new foreign_text(this))
{
    setAttribute(Qt::WA_StyledBackground);
    setProperty("look", "fold");
    m_header->setFixedHeight(header_height);
    m_panel->setFixedHeight(0);
    setFixedHeight(header_height);
    m_header->setProperty("font_role", "EurostileHea 14");
    m_browser->setProperty("font_role", "EurostileMed 13");
    connect(m_header, &QPushButton::toggled, this, [this] { m_steps.start(real_ms(10)); });
    connect(&m_steps, &QTimer::timeout, this, &CPopup_Browser::step);
    connect(m_browser->document()->documentLayout(), &QAbstractTextDocumentLayout::documentSizeChanged, this,
        &CPopup_Browser::follow_text, Qt::QueuedConnection);
    attach_to_host(this);
}

void CPopup_Browser::set_line_offset(int height)
{
    m_panel->setFixedHeight(height);
    follow_text();
}

void CPopup_Browser::load_file(const QString &path)
{
    QFile file(path);
    if (file.open(QFile::ReadOnly | QFile::Text))
        m_browser->setText(QString::fromUtf8(file.readAll()).trimmed());
}

int CPopup_Browser::open_height() const
{
    const int text_height =
        m_browser->document()->isEmpty() ? 0 : int(m_browser->document()->size().height());
    return m_header->height() + m_panel->height() + text_height;
}

void CPopup_Browser::resizeEvent(QResizeEvent *)
{
    follow_text();
}

void CPopup_Browser::follow_text()
{
    const int text_top = m_header->height() + m_panel->height();
    m_header->resize(width(), m_header->height());
    m_panel->setGeometry(0, m_header->height(), width(), m_panel->height());
    m_browser->setGeometry(0, text_top, width(), open_height() - text_top);
    if (m_header->isChecked() && !m_steps.isActive())
        setFixedHeight(open_height());
}

void CPopup_Browser::step()
{
    constexpr int pixels = 20;
    const int goal = m_header->isChecked() ? open_height() : m_header->height();
    setFixedHeight(std::clamp(goal, height() - pixels, height() + pixels));
    if (height() == goal)
        m_steps.stop();
}
