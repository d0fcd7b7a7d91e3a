#include "foundation/form_base.h"

#include "foundation/fonts.h"
#include "foundation/ui_text.h"

#include <QAbstractButton>
#include <QAbstractSpinBox>
#include <QEvent>
#include <QLabel>
#include <QLineEdit>
#include <QVariant>

// The widget and everything in it that is not a form of its own.
template <class Action> static void visit_widgets(QWidget *widget, const Action &action)
{
    action(widget);
    for (QObject *child : widget->children())
        if (child->isWidgetType() && !dynamic_cast<form_base_c *>(child))
            visit_widgets(static_cast<QWidget *>(child), action);
}

static void show_text(QWidget *widget)
{
    const QVariant text_id = widget->property("text_id");
    if (QString text = text_id.isValid() ? get_ui_text(text_id.toInt()) : QString(); !text.isEmpty()) {
        for (const QString &argument : widget->property("text_arguments").toStringList())
            text = text.arg(argument);
        text += widget->property("text_suffix").toString();
        const bool has_text = widget->metaObject()->indexOfProperty("text") >= 0;
        widget->setProperty(has_text ? "text" : "title", text);
    }
    if (const QVariant id = widget->property("tip_id"); id.isValid())
        widget->setToolTip(get_ui_text(id.toInt()));
    if (const QVariant id = widget->property("placeholder_id"); id.isValid())
        widget->setProperty("placeholderText", get_ui_text(id.toInt()));
}

static constexpr auto text_tip = "text_tip"; // as it was shown last

static void show_text_tip(QWidget *widget)
{
    QString text = widget->property("text").toString();
    const auto *label = qobject_cast<QLabel *>(widget);
    if ((!label || label->textFormat() == Qt::PlainText) && Qt::mightBeRichText(text))
        text = "<p>" + text.toHtmlEscaped() + "</p>";
    widget->setToolTip(text);
    widget->setProperty(text_tip, text);
}

// Texts change after their form has got its language.
class text_tip_refresher final : public QObject
{
protected:
    bool eventFilter(QObject *object, QEvent *event) override
    {
        if (event->type() != QEvent::ToolTip)
            return false;
        auto *widget = static_cast<QWidget *>(object);
        if (widget->toolTip() == widget->property(text_tip).toString()) // or else it has one of its own
            show_text_tip(widget);
        return false;
    }
};

static void show_font(QWidget *widget, const font_role &role, int language)
{
    QFont font = get_font(role, language);
    if (widget->property("capitals").toBool())
        font.setCapitalization(QFont::AllUppercase);
    widget->setFont(font);
    // Under a style sheet Qt goes back to an older font when the widget gets another parent: to this one. And
    // what is typed into a number field would keep the first.
    widget->setProperty("_q_styleSheetWidgetFont", font);
    if (qobject_cast<QAbstractSpinBox *>(widget))
        widget->findChild<QLineEdit *>()->setFont(font);
    if (widget->property("tip_id").isValid())
        return;
    // A text that is cut short can be read in full.
    const bool has_text = qobject_cast<QLabel *>(widget) || qobject_cast<QAbstractButton *>(widget);
    if (!has_text || widget->property("text").toString().isEmpty())
        return;
    static text_tip_refresher refresher;
    widget->installEventFilter(&refresher);
    show_text_tip(widget);
}

form_base_c::~form_base_c()
{
    if (m_manager)
        m_manager->detach_listener(this);
}

void form_base_c::on_mgr_released(listener_mgr_i *manager)
{
    if (manager == m_manager)
        m_manager = nullptr;
}

void form_base_c::on_language_changed(language_listener_mgr_i *manager, int)
{
    if (manager)
        apply_language(manager->get_language());
}

void form_base_c::attach_host(interface_i *host)
{
    if (m_manager)
        m_manager->detach_listener(this);
    m_manager = query<listener_mgr_i>(host);
    if (!m_manager)
        return;
    m_manager->attach_listener(this);
    on_language_changed(query<language_listener_mgr_i>(m_manager), 0);
}

void form_base_c::apply_language(int language)
{
    auto *form = dynamic_cast<QWidget *>(this);
    if (m_retranslate_ui)
        m_retranslate_ui();
    if (form)
        visit_widgets(form, show_text);
    retranslate();

    if (form)
        visit_widgets(form, [language](QWidget *widget) {
            if (const QVariant role = widget->property("font_role"); role.isValid())
                show_font(widget, font_role::parse(role.toString()), language);
        });
    on_language_applied();
}

void set_ui_text(QWidget *widget, int text_id, const QStringList &arguments)
{
    widget->setProperty("text_id", text_id);
    widget->setProperty("text_arguments", arguments);
    show_text(widget);
}
