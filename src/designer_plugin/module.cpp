// Offers the eliding widgets in Qt Designer's widget box:
//     QT_PLUGIN_PATH=build/plugins designer

#include "kit/eliding.h"

#include <QIcon>
#include <QtUiPlugin/QDesignerCustomWidgetCollectionInterface>

class elide_widget_plugin final : public QObject, public QDesignerCustomWidgetInterface
{
    Q_OBJECT
    Q_INTERFACES(QDesignerCustomWidgetInterface)
public:
    elide_widget_plugin(const QMetaObject &widget, QWidget *(*create)(QWidget *), QObject *parent)
        : QObject(parent)
        , m_name(widget.className())
        , m_create(create)
    {
    }

    QString name() const override { return m_name; }
    QString group() const override { return "ElideWidgets"; }
    QString toolTip() const override { return {}; }
    QString whatsThis() const override { return {}; }
    QString includeFile() const override { return "kit/eliding.h"; }
    QIcon icon() const override { return {}; }
    bool isContainer() const override { return false; }
    QWidget *createWidget(QWidget *parent) override { return m_create(parent); }
    bool isInitialized() const override { return m_is_initialized; }
    void initialize(QDesignerFormEditorInterface *) override { m_is_initialized = true; }
    QString domXml() const override
    {
        return QString("<widget class=\"%1\" name=\"%1\">\n</widget>\n").arg(m_name);
    }

private:
    const QString m_name;
    QWidget *(*const m_create)(QWidget *);
    bool m_is_initialized = false;
};

class elide_widgets_c final : public QObject, public QDesignerCustomWidgetCollectionInterface
{
    Q_OBJECT
    Q_PLUGIN_METADATA(IID "org.qt-project.Qt.QDesignerCustomWidgetCollectionInterface")
    Q_INTERFACES(QDesignerCustomWidgetCollectionInterface)
public:
    QList<QDesignerCustomWidgetInterface *> customWidgets() const override { return m_widgets; }

private:
    template <class Widget> QDesignerCustomWidgetInterface *offer()
    {
        return new elide_widget_plugin(
            Widget::staticMetaObject, [](QWidget *parent) -> QWidget * { return new Widget(parent); }, this);
    }

    const QList<QDesignerCustomWidgetInterface *> m_widgets = {offer<elide_push_button_c>(),
        offer<elide_label_c>(), offer<elide_radio_button_c>(), offer<elide_check_box_c>()};
};

#include "module.moc"
