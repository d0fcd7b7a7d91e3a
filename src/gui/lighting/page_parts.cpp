#include "gui/lighting/page_parts.h"

#include "foundation/language.h"
#include "foundation/ui_text.h"
#include "gui/lighting/feature_switches.h"
#include "kit/colours.h"
#include "kit/host.h"
#include "kit/popup_browser.h"
#include "kit/style.h"
#include "platform/clock.h"

#include <QCheckBox>
#include <QEvent>
#include <QGridLayout>
#include <QLabel>
#include <QPainter>
#include <QPushButton>
#include <QScrollArea>
#include <QScrollBar>

card_form::card_form(const char *name, int title)
    : m_rows(new QVBoxLayout)
{
    setObjectName(name);
    auto *card = new QWidget;
    card->setObjectName("wg_center");
    card->setAttribute(Qt::WA_StyledBackground);
    set_look(card, "panel");
    card->setLayout(m_rows);
    m_rows->setContentsMargins(16, 12, 16, 16);
    m_rows->setSpacing(14);
    m_rows->addWidget(make_text("lb_title", title, 16, "title"), 0, Qt::AlignHCenter);

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 20, 24, 24);
    page->addWidget(card);
    page->addStretch();
}

picture_ground::picture_ground(const char *name, const QList<picture> &pictures)
    : m_pictures(pictures)
{
    setObjectName(name);
}

void picture_ground::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.fillRect(rect(), Qt::black);
    for (const auto &[file, place, indent] : m_pictures)
        style()->drawItemPixmap(
            &painter, rect().adjusted(indent, 0, 0, 0), place, QPixmap(":/graphics/" + file));
}

namespace
{
// The page scrolls along while the list unfolds.
class growth_follower final : public QObject
{
public:
    explicit growth_follower(CPopup_Browser *list)
        : QObject(list)
    {
        list->installEventFilter(this);
    }

    bool eventFilter(QObject *watched, QEvent *event) override
    {
        auto *list = static_cast<CPopup_Browser *>(watched);
        if (event->type() == QEvent::Resize && list->header().isChecked())
            call_after(20, list, [list] { scroll_to_top(list); }); // once the page has grown
        return false;
    }

private:
    static void scroll_to_top(const QWidget *widget)
    {
        constexpr int margin = 40;
        for (QWidget *outer = widget->parentWidget(); outer; outer = outer->parentWidget())
            if (auto *area = qobject_cast<QScrollArea *>(outer))
                return area->verticalScrollBar()->setValue(widget->mapTo(area->widget(), {}).y() - margin);
    }
};
} // namespace

QWidget *make_product_list(int title, const QList<product_column> &columns)
{
    constexpr int row_height = 34;
    auto *list = new CPopup_Browser(row_height);
    list->setObjectName("wg_dropdown");
    list->header().setObjectName("btn_product_list");
    set_ui_text(&list->header(), title);
    new growth_follower(list);

    list->middle_panel().setObjectName("wg_product_list");
    auto *grid = new QGridLayout(&list->middle_panel());
    grid->setContentsMargins(34, 0, 16, 0);
    grid->setVerticalSpacing(0);
    for (int column = 0; column < columns.size(); ++column) {
        QList<QWidget *> lines = {make_text(columns[column].name, columns[column].heading, 14, "hint")};
        for (QWidget *product : columns[column].products) {
            product->setProperty("font_role", "EurostileHea 14");
            set_look(product, "title");
            lines.append(product);
        }
        grid->setColumnStretch(column, 1);
        for (int row = 0; row < lines.size(); ++row)
            grid->addWidget(lines[row], row, column, Qt::AlignLeft);
    }
    list->set_line_offset(grid->rowCount() * row_height);
    attach_to_host(list); // anew, for the texts and fonts of the lines
    return list;
}

QLabel *make_text(const char *name, int text, int font_size, const char *look)
{
    auto *label = new QLabel;
    label->setObjectName(name);
    if (text)
        label->setProperty("text_id", text);
    label->setProperty("tip_id", -1); // it is never cut short
    label->setProperty("font_role", QString("EurostileHea %1").arg(font_size));
    label->setOpenExternalLinks(true);
    set_look(label, look);
    return label;
}

QCheckBox *make_feature_switch(const char *name, int text, feature_switches &switches, int feature)
{
    auto *box = new QCheckBox;
    box->setObjectName(name);
    box->setProperty("text_id", text);
    box->setProperty("font_role", "EurostileBla 14");
    box->setStyleSheet(QString("QCheckBox { spacing: 15px; }"
                               "QCheckBox::indicator { width: 47px; height: 21px; border: none; background: "
                               "none; image: url(%1/inactive.png); }"
                               "QCheckBox::indicator:checked { image: url(%1/active.png); }")
                           .arg(":/graphics/header/setting/button/auto_synchronize"));
    const auto show = [box, &switches, feature] { box->setChecked(switches.is_on(feature)); };
    show();
    QObject::connect(&switches, &feature_switches::changed, box, show);
    QObject::connect(box, &QCheckBox::clicked, &switches,
        [&switches, feature](bool is_on) { switches.set(feature, is_on); });
    return box;
}

QString more_information(const QString &address)
{
    constexpr int text_more_information = 352;
    return QString("<a href=\"%1\" style=\"text-decoration:none; color:%2;\">%3</a>")
        .arg(address, colour::accent.name(), get_ui_text(text_more_information));
}

QString shop_address(const QString &path)
{
    return "https://" SHOP_HOST + path;
}

QString support_address(const QString &path)
{
    return "https://" SUPPORT_HOST + path;
}

QString sync_article()
{
    return support_address(get_host_language() == language::german
            ? "/s/article/parl-fx-verstehen?language=de"
            : "/s/article/understanding-parl-fx?language=en_US");
}
